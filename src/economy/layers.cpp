#include "economy/layers.h"

#include "engine/base/register.h"

COMPONENT(game::OpenChestLayer)
COMPONENT(game::OpenEggPetLayer)
COMPONENT(game::PopupStatGemLayer)
COMPONENT(game::DropRateLayer)
COMPONENT(game::StarterPackLayer)
COMPONENT(game::NoForceAdsOfferLayer)

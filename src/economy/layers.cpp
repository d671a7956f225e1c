#include "economy/layers.h"

#include "engine/base/register.h"

COMPONENT(game::PopupStatGemLayer)
COMPONENT(game::DropRateLayer)
COMPONENT(game::StarterPackLayer)
COMPONENT(game::NoForceAdsOfferLayer)

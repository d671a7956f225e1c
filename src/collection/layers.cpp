#include "collection/layers.h"

#include "engine/base/register.h"

COMPONENT(game::PetLayer)
COMPONENT(game::PetInfoLayer)
COMPONENT(game::PetSummonRateLayer)
COMPONENT(game::RelicLayer)
COMPONENT(game::RelicInfoLayer)
COMPONENT(game::RelicDiggingRateLayer)

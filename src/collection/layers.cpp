#include "collection/layers.h"

#include "engine/base/register.h"

COMPONENT(game::RelicLayer)
COMPONENT(game::RelicInfoLayer)
COMPONENT(game::RelicDiggingRateLayer)

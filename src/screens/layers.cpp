#include "screens/layers.h"

#include "engine/base/register.h"

COMPONENT(game::MergeEquipmentLayer)
COMPONENT(game::MergeEquipmentResultLayer)
COMPONENT(game::ForgeLayer)

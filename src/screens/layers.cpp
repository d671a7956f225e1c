#include "screens/layers.h"

#include "engine/base/register.h"

COMPONENT(game::InventoryLayer)
COMPONENT(game::InventoryEquipmentLayer)
COMPONENT(game::MergeEquipmentLayer)
COMPONENT(game::MergeEquipmentResultLayer)
COMPONENT(game::EquipmentInfoLayer)
COMPONENT(game::ProfileLayer)
COMPONENT(game::ForgeLayer)
COMPONENT(game::LoadoutLayer)

#pragma once
#include <string>
#include <vector>

#include "save/records/loadout_equipment_data.h"

namespace game {

struct LoadoutData {
  std::string Name;
  std::vector<LoadoutEquipmentData> Equipment;  // at most one item for a slot
  DESCRIBE(LoadoutData, Name, Equipment)
};

struct LoadoutCollectionData {
  int Version = 1;
  int ActiveLoadoutIndex = 0;  // what the character wears now
  std::vector<LoadoutData> Loadouts;
  DESCRIBE(LoadoutCollectionData, Version, ActiveLoadoutIndex, Loadouts)
};

}  // namespace game

// The orders in which lists show equipment. Items that are alike stay in the order in which the player got them.
#pragma once
#include <vector>

#include "engine/base/describe.h"
#include "playerdata/equipment/data_manager_equipment.h"

namespace game {

enum class EquipmentSortMode { None = 0, MergeByType = 1, MergeById = 2, RarityDescending = 3 };
DESCRIBE_ENUM(EquipmentSortMode, None, MergeByType, MergeById, RarityDescending)

class EquipmentSortHelper {
 public:
  // Without the absent ones, unless the mode is None.
  static std::vector<OwnedItem> Sort(std::vector<OwnedItem> items, EquipmentSortMode mode);
  // The best first; of one rarity weapons before armours, and those by what they deal: magic, strike, pierce, slash.
  static std::vector<OwnedItem> SortByRarityDescending(std::vector<OwnedItem> items) {
    return Sort(std::move(items), EquipmentSortMode::RarityDescending);
  }
};

}  // namespace game

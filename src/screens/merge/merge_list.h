// What can be merged, how much of it the player wants to see, and in which order.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "kinds/damage_type.h"
#include "playerdata/equipment/data_manager_equipment.h"

namespace game {

class MergeEquipmentSelectionState;

// Weapons by what they deal, armours by where they are worn. All kinds are chosen at first, and a touch takes one away or
// brings it back.
struct MergeTypeFilter {
  std::set<DamageType> DamageTypes{DamageType::Strike, DamageType::Pierce, DamageType::Slash, DamageType::Magic};
  std::set<ArmorType> ArmorTypes{ArmorType::Helmet, ArmorType::Chestplate};

  bool IsAllSelected() const { return *this == MergeTypeFilter(); }
  void ToggleAll();  // all of them, or none when all are chosen
  void Toggle(DamageType type);
  void Toggle(ArmorType type);
  bool Shows(const OwnedEquipmentData& item) const;  // with nothing chosen it shows everything
  bool operator==(const MergeTypeFilter&) const = default;
};

struct MergeList {
  using InstanceIds = std::vector<std::string>;

  static bool IsMergeable(const OwnedEquipmentData& item);  // there is something that it can become
  static std::vector<OwnedItem> Mergeable(const std::vector<OwnedItem>& items);

  struct Entry {
    OwnedItem Item;
    bool HasCompleteGroup = false;  // the list has enough of its kind to merge them
  };
  // Of mergeable items: what goes with the picked ones comes first, then what can be merged at once, then the rarest.
  static std::vector<Entry> Order(const std::vector<OwnedItem>& items, const MergeEquipmentSelectionState& selection);

  // All that can be merged at once, each with as many as it takes. What is left over stays out.
  static std::vector<InstanceIds> CompleteGroups(const std::vector<OwnedItem>& items);
};

}  // namespace game

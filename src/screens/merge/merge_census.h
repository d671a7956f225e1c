// What analytics learns about merging: how many items of each rarity and kind of damage went in, and what came out.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "save/records/equipment.h"

namespace game {

class MergeCensus {
 public:
  using RarityValues = std::array<std::string, 6>;  // by rarity: "1:strike, 0:pierce, 0:slash, 2:magic"
  static RarityValues Count(const std::vector<OwnedEquipmentData>& items, EquipmentType type);

  void AddUsed(const std::vector<OwnedEquipmentData>& items) { used_.insert(used_.end(), items.begin(), items.end()); }
  void AddMade(const OwnedEquipmentData& item) { made_.push_back(item); }
  void Send(bool isAutoMerge) const;  // a report for each type of which something was made

 private:
  std::vector<OwnedEquipmentData> used_, made_;
};

}  // namespace game

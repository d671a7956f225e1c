// Fills a bag: all that the next openings of a chest hold, in the order in which the player gets it. So luck is kept
// within bounds: each bag has its rare and epic items, and none of them comes again before all others have come.
#pragma once
#include <array>
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"

namespace game {

struct ChestRollConfig;
struct ChestRollResult;

// An item that can be in a bag.
struct EquipmentPoolEntry {
  int Id = 0;
  game::RewardType RewardType{};
  int ToHistoryKey() const { return static_cast<int>(RewardType) * 100'000 + Id; }
};
using EquipmentPool = std::vector<EquipmentPoolEntry>;

struct ChestRollGenerator {
  // The histories belong to the chest: they know the rare and epic items that earlier bags have had.
  static std::vector<ChestRollResult> GeneratePool(const ChestRollConfig& config, const EquipmentPool& commonIds,
                                                   const EquipmentPool& uncommonIds, const EquipmentPool& rareIds,
                                                   const EquipmentPool& epicIds, std::vector<int>& rareHistory,
                                                   std::vector<int>& epicHistory, bool isEpic);

  // How much of such bags each rarity is, from common to epic. The rest are stones.
  static std::array<float, 4> SharesOf(const ChestRollConfig& config, const std::array<EquipmentPool, 4>& ids,
                                       bool isEpic);
};

}  // namespace game

// The boss raid: as much damage to the season's boss as the time allows.
#pragma once
#include "config/records/reward_item.h"

namespace game {

class BossRaidMode {
 public:
  // Adds up rewards of the same thing, in the order of their first appearance.
  static RewardItems CombineRewards(const RewardItems& rewards);
};

}  // namespace game

// The chests of the boss raid, as its screens show them. They open by the best match of the season.
#pragma once
#include "modes/match/reward_milestone.h"

namespace game {

class MilestoneStrip;
struct BossRaidRewardMilestoneConfig;

class RaidChests {
 public:
  static MilestoneChest ChestOf(const BossRaidRewardMilestoneConfig& milestone, bool isReached = false);
  static void ShowAll(MilestoneStrip& strip);  // on the page of the last that was reached
};

}  // namespace game

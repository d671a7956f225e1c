// What the essence hunt is played by, for its run and its screens.
#pragma once
#include <vector>

#include "config/records/essence_hunt.h"
#include "modes/match/reward_milestone.h"

namespace game::EssenceHunt {

const EssenceHuntSystemConfig& Rules();                              // the defaults where nothing is configured
const EssenceHuntDifficultyConfig* Find(GameDifficulty difficulty);  // none: nobody has configured it

// Of the first milestones of a difficulty, in whole pieces. All of them by default.
RewardItems RewardsOf(const EssenceHuntDifficultyConfig& difficulty, int milestones = 1 << 30);

MilestoneChest ChestOf(const EssenceHuntRewardMilestoneConfig& milestone, bool isReached = false);
// Those that have something in them.
std::vector<MilestoneChest> ChestsOf(const EssenceHuntDifficultyConfig& difficulty, int score = -1);

}  // namespace game::EssenceHunt

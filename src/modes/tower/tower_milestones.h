// Rewards for those who have climbed past a floor: once, whenever they like.
#pragma once

namespace game {

struct TowerMilestoneRewardConfig;

namespace Tower {

enum class MilestoneState { Locked, Claimable, Claimed };
MilestoneState StateOfMilestone(int milestoneFloor);

// Marks it, pays it and shows what it brought. Nothing when it is not claimable.
void ClaimMilestone(const TowerMilestoneRewardConfig& milestone);

}  // namespace Tower
}  // namespace game

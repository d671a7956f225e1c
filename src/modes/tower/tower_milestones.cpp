/*
 * Derives a milestone's state from the saved claims and the player's floor counter, and pays only
 * from the claimable state.
 */
#include "modes/tower/tower_milestones.h"

#include "config/records/tower.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "ui/layer_manager.h"

namespace game::Tower {

MilestoneState StateOfMilestone(int milestoneFloor) {
  if (DataManager::IsTowerMilestoneRewardClaimed(milestoneFloor)) return MilestoneState::Claimed;
  // The floor itself must be behind the player: milestone 10 opens when the counter reaches 11.
  return milestoneFloor < DataManager::GetTowerCurrentFloor() ? MilestoneState::Claimable : MilestoneState::Locked;
}

void ClaimMilestone(const TowerMilestoneRewardConfig& milestone) {
  if (StateOfMilestone(milestone.MilestoneFloor) != MilestoneState::Claimable) return;
  // Marked before it is paid, so that a further call finds it claimed and stops above.
  DataManager::ClaimTowerMilestoneReward(milestone.MilestoneFloor);
  DataManager::ClaimRewards(milestone.Rewards, "TowerMilestone");
  LayerManager::Instance()->ShowRewardLayer(milestone.Rewards);
}

}  // namespace game::Tower

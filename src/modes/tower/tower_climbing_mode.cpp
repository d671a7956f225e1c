#include "modes/tower/tower_climbing_mode.h"

#include "engine/base/register.h"
#include "modes/tower/tower_climbing_spawner.h"

COMPONENT(game::TowerClimbingSpawner)
COMPONENT(game::TowerClimbingMode)

namespace game {

void TowerClimbingMode::ReviveAndContinue(float) {}
void TowerClimbingMode::SetReviveType(const std::string&) {}
int TowerClimbingMode::GetReviveGemCost() const { return 10; }
bool TowerClimbingMode::ContinueToNextFloor() { return false; }
void TowerClimbingMode::RequestExitAndClaimRewards() { OnModeFinished(); }
void TowerClimbingMode::TrackingStageEndLose() {}
void TowerClimbingMode::AbandonAndExit() { OnModeFinished(); }
RewardItems TowerClimbingMode::BuildRewardsWithBonus(const RewardItems& rewards) { return rewards; }
bool TowerClimbingMode::CanApplyRewardBonus(RewardType) { return false; }
void TowerClimbingMode::OnModeEnter() {}
void TowerClimbingMode::OnModeUpdate() {}
void TowerClimbingMode::OnPlayerDied() {}
void TowerClimbingMode::OnModeExit() {}

}  // namespace game

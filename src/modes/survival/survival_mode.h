// Survival: enemies keep coming from all sides, the later the stronger, until the hero falls. All that counts is how long
// he stood, and some moments of it pay. It costs no ticket, and nobody keeps a list.
//
//   GameModeManager::Instance()->EnterMode(GameModeType::Survival);
//
// The HUD follows the run by its events.
#pragma once
#include <vector>

#include "config/records/reward_item.h"
#include "modes/match/match_mode.h"

namespace game {

class SurvivalSpawner;
struct SkillModifierData;

enum class SurvivalState { WaitingToStart = 0, Active = 1, GameOver = 2 };

class SurvivalMode final : public MatchMode<SurvivalMode> {
 public:
  void RequestExitAndClaimRewards() { OnModeFinished(); }  // whatever he has reached is paid already

  // ---- how it stands, until the next run begins ----
  SurvivalState CurrentState() const { return state_; }
  float TimeSurvived() const { return timeSurvived_; }
  const RewardItems& AccumulatedRewards() const { return rewards_; }
  const std::vector<SkillModifierData>& GetCurrentScalingModifiers();  // of those who come now

  Event<> OnGameStarted;
  Event<> OnGameOver;
  Event<const RewardItem&> OnRewardAccumulated;

  GameModeType ModeType() const override { return GameModeType::Survival; }
  void OnModeEnter() override;
  void OnModeUpdate() override;
  void OnPlayerDied() override;
  void OnModeExit() override;

 private:
  Task<> Begin(CancelToken run);
  void ReachMilestones();

  Ref<SurvivalSpawner> spawner;
  Ref<SceneObject> arenaCenter;
  float startDelay = 2;
  DESCRIBE(SurvivalMode, spawner, arenaCenter, startDelay)

  SurvivalState state_ = SurvivalState::WaitingToStart;
  float timeSurvived_ = 0;
  std::vector<float> reached_;  // milestones, by their seconds: of two at the same time one counts
  RewardItems rewards_;
  std::vector<SkillModifierData> scaling_;  // as it was asked for last
};

}  // namespace game

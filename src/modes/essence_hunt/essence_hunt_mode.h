// An essence hunt: whoever falls brings points, points open chests and call stronger packs, and the clock runs. Some chests
// are guarded by a boss: until it has fallen nobody else comes, and no points lead past it. The last chest ends the hunt.
//
//   if (EnterForTicket(GameModeType::EssenceHunt, ticket, &DataManager::ConsumeEssenceHuntTickets, GameDifficulty::Hard)) ...
//
// The context is the difficulty. The HUD and the end screen follow the hunt by its events.
#pragma once
#include <optional>

#include "config/records/essence_hunt.h"
#include "modes/match/timed_mode.h"

namespace game {

class EssenceHuntSpawner;

enum class EssenceHuntState { WaitingToStart, InProgress, BossFight, WaitingForPlayerDecision, Finished };
enum class EssenceHuntEndReason { PlayerDied = 0, TimeUp = 1, ReachedFinalStage = 2 };

class EssenceHuntMode : public TimedMode<EssenceHuntMode, EssenceHuntEndReason> {
 public:
  void SetDifficulty(GameDifficulty difficulty);
  void RequestExitAndClaimRewards() { OnModeFinished(); }  // it is paid since its end
  void AbandonAndExit();                                   // before that, for nothing

  // ---- how it stands, until the next one begins ----
  EssenceHuntState CurrentState() const { return IsAsked() ? EssenceHuntState::WaitingForPlayerDecision : state_; }
  const EssenceHuntDifficultyConfig* CurrentDifficultyConfig() const { return difficulty_ ? &*difficulty_ : nullptr; }
  int CurrentScore() const { return score_; }
  const EssenceHuntRewardMilestoneConfig* CurrentMilestoneConfig() const;  // the next chest with something in it
  int NextStageScore() const;                                              // that it takes; as many as there are: none
  RewardItems GetAccumulatedRewards() const;                               // of all chests so far
  Ref<EssenceHuntSpawner> Spawner() const { return spawner; }

  Event<> OnGameInitializing;
  Event<int> OnGameStartCountdown;  // seconds left
  Event<> OnGameStarted;
  Event<> OnScoreChanged;
  Event<float> OnBossWarning;  // seconds until it comes
  Event<> OnStageChanged;      // a chest was reached
  Event<EssenceHuntEndReason> OnGameEnded;

  GameModeType ModeType() const override { return GameModeType::EssenceHunt; }
  void TakeContext(const std::any& context) override;
  void OnModeEnter() override;
  void OnModeUpdate() override;
  void OnPlayerDied() override;
  void OnModeExit() override;

  void OnInstanceCreated() override;
  void OnAppPaused(bool isPaused) override;

 private:
  void Forget();
  Task<> CountDown(CancelToken run);
  void AddScore(int enemyId);
  void CheckForSpawnPhaseTransition();
  void CheckForRewardMilestoneTransition();
  void ClaimUnguardedChests();
  void CountLastBlow();
  void StartSpawnPhase();
  void CallBoss(const EssenceHuntRewardMilestoneConfig& milestone);
  void OnBossDefeated();
  void ClaimMilestone();
  void RunOut(EssenceHuntEndReason reason);
  void EndGame(EssenceHuntEndReason reason) override;
  void PayChests();
  void PauseEnemies(bool isPaused) override;

  const EssenceHuntRewardMilestoneConfig* NextMilestone() const;
  float Strength() const { return difficulty_ ? difficulty_->StatsScale : 1; }

  Ref<EssenceHuntSpawner> spawner;
  Ref<SceneObject> arenaCenter;
  DESCRIBE_MORE(EssenceHuntMode, TimedMode, spawner, arenaCenter)

  std::optional<EssenceHuntDifficultyConfig> difficulty_;
  EssenceHuntState state_ = EssenceHuntState::WaitingToStart;
  int score_ = 0;
  size_t milestones_ = 0;  // that were reached
  size_t paid_ = 0;        // of them
  size_t phases_ = 0;      // that were reached; the last of them goes on
};

}  // namespace game

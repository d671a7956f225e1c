// A visit to the tower: a floor is fought wave by wave, then paid; a ticket more leads to the next one.
//
// Its HUD and its end screen follow it by its events, and lead it by the operations.
#pragma once
#include <optional>
#include <vector>

#include "config/records/stat_bonus.h"
#include "config/records/tower.h"
#include "core/mono_singleton.h"
#include "modes/game_mode_manager.h"

namespace game {

class TowerClimbingSpawner;

enum class TowerClimbingState {
  WaitingToStart = 0,
  FloorTransition = 1,
  WaveTransition = 2,
  WaveInProgress = 3,
  WaveCleared = 4,
  FloorCleared = 5,
  Victory = 6,
  GameOver = 7,
};

class TowerClimbingMode : public MonoSingleton<TowerClimbingMode>, public IGameMode {
 public:
  // ---- what the player does ----
  void ReviveAndContinue(float healthPercent);  // 1: whole; only after a defeat
  void SetReviveType(const std::string& type);  // how he paid for it: "gem" or "ad"
  int GetReviveGemCost() const;
  bool ContinueToNextFloor();  // takes a ticket; false without one, and the purchase of tickets opens
  void RequestExitAndClaimRewards();
  void TrackingStageEndLose();  // he leaves after a defeat
  void AbandonAndExit();        // he gives up

  // ---- how it stands ----
  TowerClimbingState CurrentState() const { return state_; }
  int CurrentFloorNumber() const { return 0; }         // the player's counter
  int CurrentRealFloor() const { return 0; }           // the configured floor that is played for it
  const FloorData* CurrentFloorData() const { return nullptr; }  // with the rewards as they are paid; none outside of a floor
  int CurrentWaveIndex() const { return 0; }           // from 0; the next one during its countdown
  float CurrentWaveTimeElapsed() const { return 0; }   // stands still once the time is over
  bool IsWaveTimeout() const { return false; }
  Ref<TowerClimbingSpawner> Spawner() const { return spawner; }

  static RewardItems BuildRewardsWithBonus(const RewardItems& rewards);
  static bool CanApplyRewardBonus(RewardType rewardType);

  Event<> OnGameStarted;
  Event<int, float> OnFloorTransition;   // the player's counter; seconds until the first countdown
  Event<int, int> OnWaveCountdown;       // the coming wave, from 0; seconds left
  Event<int, int, bool> OnWaveStarted;   // the configured floor, the wave, whether a boss comes
  Event<int, int> OnWaveCleared;         // the same two
  Event<int> OnFloorCleared;             // the configured floor; the player's progress is kept already
  Event<> OnVictory;                     // right after it
  Event<> OnGameOver;                    // he died
  Event<> OnGameResumed;                 // and was revived

  GameModeType ModeType() const override { return GameModeType::TowerClimbing; }
  void OnModeEnter() override;
  void OnModeUpdate() override;
  void OnPlayerDied() override;
  void OnModeExit() override;

 private:
  Ref<TowerClimbingSpawner> spawner;
  Ref<SceneObject> arenaCenter;  // where the player stands at first
  DESCRIBE(TowerClimbingMode, spawner, arenaCenter)

  TowerClimbingState state_ = TowerClimbingState::WaitingToStart;
};

}  // namespace game

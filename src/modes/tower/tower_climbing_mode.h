// A visit to the tower: a floor is fought wave by wave, then paid; a ticket more leads to the next one.
//
// Its HUD and its end screen follow it by its events, and lead it by the operations.
// Nothing in the game calls CurrentFloorNumber and CurrentRealFloor yet.
#pragma once
#include <optional>
#include <string>

#include "config/records/stat_bonus.h"
#include "config/records/tower.h"
#include "modes/match/match_mode.h"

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

class TowerClimbingMode : public MatchMode<TowerClimbingMode> {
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
  int CurrentFloorNumber() const { return floorNumber_; }  // the player's counter
  int CurrentRealFloor() const { return realFloor_; }      // the configured floor that is played for it
  const FloorData* CurrentFloorData() const { return floor_ ? &*floor_ : nullptr; }  // paid so; none outside of a floor
  int CurrentWaveIndex() const { return wave_; }                 // from 0; the next one during its countdown
  float CurrentWaveTimeElapsed() const { return waveSeconds_; }  // stands still once the time is over
  bool IsWaveTimeout() const { return isWaveTimeout_; }
  Ref<TowerClimbingSpawner> Spawner() const { return spawner; }

  static RewardItems BuildRewardsWithBonus(const RewardItems& rewards);
  static bool CanApplyRewardBonus(RewardType rewardType);

  Event<> OnGameStarted;
  Event<int, float> OnFloorTransition;  // the player's counter; seconds until the first countdown
  Event<int, int> OnWaveCountdown;      // the coming wave, from 0; seconds left
  Event<int, int, bool> OnWaveStarted;  // the configured floor, the wave, whether a boss comes
  Event<int, int> OnWaveCleared;        // the same two
  Event<int> OnFloorCleared;            // the configured floor; the player's progress is kept already
  Event<> OnVictory;                    // right after it
  Event<> OnGameOver;                   // he died
  Event<> OnGameResumed;                // and was revived

  GameModeType ModeType() const override { return GameModeType::TowerClimbing; }
  void OnModeEnter() override;
  void OnModeUpdate() override;
  void OnPlayerDied() override;
  void OnModeExit() override;

 private:
  Task<> Climb(std::string playType, float delay, CancelToken run);
  bool BeginFloor();
  Task<> CountDown(int wave, CancelToken run);
  Task<> Fight(int wave, CancelToken run);
  void WinFloor(CancelToken run);
  bool HasWon() const;
  void CheckTimeLimit();
  void ShowSky() const;
  void Forget();
  void TrackEnd(const std::string& result, const std::string& reason) const;

  Ref<TowerClimbingSpawner> spawner;
  Ref<SceneObject> arenaCenter;         // where the player stands at first
  std::vector<Ref<SceneObject>> skies;  // the light and the weather, from the lowest floors on
  int floorsBelowASky = 25;
  DESCRIBE(TowerClimbingMode, spawner, arenaCenter, skies, floorsBelowASky)

  TowerClimbingState state_ = TowerClimbingState::WaitingToStart;
  TowerClimbingState stateAtDeath_ = TowerClimbingState::WaitingToStart;  // where a revive leads back to
  std::optional<FloorData> floor_;
  int floorNumber_ = 0, realFloor_ = 0, wave_ = 0;
  float floorSeconds_ = 0, waveSeconds_ = 0;
  bool isWaveTimeout_ = false;
  bool isLossCounted_ = false;
  std::string playType_, reviveType_;  // for analytics
};

}  // namespace game

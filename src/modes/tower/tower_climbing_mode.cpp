/*
 * Runs the tower as one coroutine: Climb() goes through the floor transition, the countdowns and
 * the fights to the victory, and raises events that the screens follow. Its waits carry a
 * CancelToken from clock_, so that a finished run stops. state_ tells the frame update and the
 * death handling where the run stands, and floor_ is the mode's own copy of the floor. A death
 * holds the clock and a revival lets the same coroutine go on, while the next floor gets a new run
 * after Forget() has cleared the old one.
 */
#include "modes/tower/tower_climbing_mode.h"

#include <algorithm>
#include <cmath>

#include "analytics/tracking_service.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/enemies.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "modes/tower/tower_floors.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "ui/layer_manager.h"

COMPONENT(game::TowerClimbingMode)

namespace game {

using enum TowerClimbingState;
using Tower::Rules;

namespace {

std::vector<EquipmentStatBonus> StatBonuses() {
  const BonusMultiplierConfigSO* const gifts = Config().BonusMultiplierConfigSO.Get();
  // The config holds a factor and the modifier takes the growth: 1.2 becomes 0.2. A factor of 1 or
  // less gives no bonuses at all.
  const float growth = gifts ? gifts->TowerStatBonus - 1 : 0;
  if (growth <= 0) return {};
  std::vector<EquipmentStatBonus> bonuses;
  for (const StatType stat :
       {StatType::MaxHealth, StatType::HealthRegen, StatType::StrikeAttack, StatType::PierceAttack,
        StatType::SlashAttack, StatType::MagicAttack, StatType::StrikeDefense, StatType::PierceDefense,
        StatType::SlashDefense, StatType::MagicDefense})
    bonuses.push_back({stat, StatModifierType::PercentMultiply, growth});
  return bonuses;
}

bool HasBoss(const WaveData& wave) {
  return std::ranges::any_of(wave.Enemies, [](const WaveEnemyEntry& entry) {
    const EnemyData* const enemy = Config().GetConfig(entry.EnemyId);
    return enemy && IsBoss(enemy->EnemyType);
  });
}

constexpr const char *FromHome = "home", *FromTower = "next";  // where he was before the floor

// How many times in a row the player has begun that floor.
int CountPlay(int floor) {
  // Only an unbroken row counts: playing floors 7, 7, 8, 7 gives 1, 2, 1, 1.
  const bool isAgain = Preferences::GetInt(GameConstant::TowerLastPlayedFloorKey) == floor;
  const int plays = isAgain ? Preferences::GetInt(GameConstant::TowerFloorPlayCountKey) + 1 : 1;
  Preferences::SetInt(GameConstant::TowerLastPlayedFloorKey, floor);
  Preferences::SetInt(GameConstant::TowerFloorPlayCountKey, plays);
  Preferences::Flush();
  return plays;
}

}  // namespace

// ---- it comes and goes with its hall ----

void TowerClimbingMode::OnModeEnter() {
  const CancelToken run = clock_.Begin();
  Forget();
  ShowSky();
  hero_.Enter(arenaCenter, StatBonuses());
  Preferences::SetInt(GameConstant::TowerModeOpenCountKey,
                      Preferences::GetInt(GameConstant::TowerModeOpenCountKey) + 1);
  Preferences::Flush();
  Start(Climb(FromHome, Rules().StartDelay, run));
}

void TowerClimbingMode::OnModeExit() {
  clock_.End();
  Forget();
  hero_.Leave();
}

void TowerClimbingMode::Forget() {
  // Spawning stops first, so that nothing new appears while the old enemies are taken away.
  spawner->StopAllSpawning();
  spawner->DespawnAllActiveEnemies();
  // floor_ and state_ are reset together: in WaitingToStart, OnModeUpdate() returns before it
  // reaches code that reads the empty floor_.
  floor_.reset();
  state_ = WaitingToStart;
  wave_ = 0, waveSeconds_ = 0;
  isWaveTimeout_ = isLossCounted_ = false;
}

// The new one first, so that one changes into the other.
void TowerClimbingMode::ShowSky() const {
  if (skies.empty() || floorsBelowASky < 1) return;
  // With 20 floors below a sky and 3 skies, floors 1 to 20 get the first, 21 to 40 the second, and
  // all from 41 on the third.
  const int height = (std::max(Tower::RealFloorToClimb(), 1) - 1) / floorsBelowASky;
  const Ref<SceneObject>& now = skies[std::min(static_cast<size_t>(height), skies.size() - 1)];
  now->SetActive(true);
  for (const Ref<SceneObject>& sky : skies)
    if (sky != now) sky->SetActive(false);
}

// ---- a floor ----

Task<> TowerClimbingMode::Climb(std::string playType, float delay, CancelToken run) {
  playType_ = std::move(playType);
  co_await clock_.Pass(delay, run);
  if (playType_ == FromHome) OnGameStarted();
  // A listener of the event may have ended the run, so the token is asked again before the floor
  // begins.
  run.ThrowIfCancelled();
  if (!BeginFloor()) co_return OnModeFinished();
  co_await clock_.Pass(Rules().FloorTransitionDelay, run);
  const int waves = static_cast<int>(floor_->Waves.size());
  co_await CountDown(0, run);
  for (int wave = 0; wave < waves; ++wave) {
    if (wave > 0) co_await CountDown(wave, run);
    co_await Fight(wave, run);
  }
  WinFloor(run);
}

bool TowerClimbingMode::BeginFloor() {
  GameEvents::OnTowerPlayed();
  // Both numbers are kept for the whole floor, because WinFloor() moves the saved progress on
  // before TrackEnd() reports the floor just played.
  floorNumber_ = Tower::FloorToClimb(), realFloor_ = Tower::RealFloorToClimb();
  const FloorData* const floor = Config().GetFloorData(realFloor_);
  if (!floor) return false;
  // The rewards are raised in this copy, so the configured record keeps its plain values and the
  // bonus is not applied twice on a replay.
  floor_ = *floor;
  floor_->Rewards = BuildRewardsWithBonus(floor->Rewards);
  floorSeconds_ = 0, reviveType_ = "null";
  TrackingService::TrackTowerAscensionStageStart(playType_, floorNumber_, CountPlay(floorNumber_), realFloor_);
  state_ = FloorTransition;
  OnFloorTransition(floorNumber_, Rules().FloorTransitionDelay);
  return true;
}

Task<> TowerClimbingMode::CountDown(int wave, CancelToken run) {
  state_ = WaveTransition, wave_ = wave;
  // A delay of 2.5 counts 3, 2, 1, one second each. Even a delay of 0 shows one second.
  for (int left = std::max(RoundUp(Rules().WaveTransitionDelay), 1); left > 0; --left) {
    OnWaveCountdown(wave, left);
    co_await clock_.Pass(1, run);
  }
}

Task<> TowerClimbingMode::Fight(int wave, CancelToken run) {
  state_ = WaveInProgress, waveSeconds_ = 0, isWaveTimeout_ = false;
  spawner->StartWave(floor_->Waves[static_cast<size_t>(wave)], floorNumber_);
  OnWaveStarted(floor_->FloorNumber, wave, HasBoss(floor_->Waves[static_cast<size_t>(wave)]));
  // While the player lies dead the clock is held, so a wave whose last enemy falls then is cleared
  // only after a revival.
  co_await Until([this] { return !clock_.IsHeld() && spawner->AllEnemiesDefeated(); }, run);
  state_ = WaveCleared;
  OnWaveCleared(floor_->FloorNumber, wave);
  run.ThrowIfCancelled();
}

// The progress is kept and the floor is paid in one turn, so that no save has one without the other.
void TowerClimbingMode::WinFloor(CancelToken run) {
  state_ = FloorCleared;
  hero_.Protect();
  // No co_await may come between here and OnVictory(), since the end screen claims the rewards in
  // its handler for that event.
  DataManager::AdvanceTowerMaxRealFloorPlayed(floor_->FloorNumber);
  DataManager::SetTowerCurrentFloor(std::max(DataManager::GetTowerCurrentFloor(), 1));  // new players stand below it
  DataManager::AdvanceTowerFloor();
  OnFloorCleared(floor_->FloorNumber);
  run.ThrowIfCancelled();
  state_ = Victory;
  TrackEnd("win", "null");
  OnVictory();
}

void TowerClimbingMode::OnModeUpdate() {
  // The floor's time stands still after a death, so the tracked duration leaves out the wait for a
  // revival.
  if (state_ == WaitingToStart || state_ == Victory || state_ == GameOver) return;
  floorSeconds_ += Time::Delta();
  if (state_ != WaveInProgress) return;
  // Once the last wave has fallen, neither the time limit nor the spawner goes on, and the hero is
  // protected until the coroutine clears the wave.
  if (HasWon()) return hero_.Protect();
  CheckTimeLimit();
  spawner->Advance(Time::Delta());
}

void TowerClimbingMode::CheckTimeLimit() {
  const float limit = floor_->Waves[static_cast<size_t>(wave_)].TimeLimit;
  // The flag makes the buff come once a wave, and waveSeconds_ stops at the value that reached the
  // limit.
  if (limit <= 0 || isWaveTimeout_) return;
  waveSeconds_ += Time::Delta();
  isWaveTimeout_ = waveSeconds_ >= limit;
  if (isWaveTimeout_) spawner->ApplyWaveTimeoutBuff();
}

// ---- death, and life again ----

// As soon as the last enemy has no life left, though it is still seen to fall.
bool TowerClimbingMode::HasWon() const {
  if (state_ != WaveInProgress) return state_ == FloorCleared || state_ == Victory;
  // Only the last wave wins the floor: with 3 waves, wave_ must be 2.
  return wave_ + 1 == std::ssize(floor_->Waves) && spawner->AllEnemiesFell();
}

// What the last enemy left behind takes nothing back from who has won.
void TowerClimbingMode::OnPlayerDied() {
  if (state_ == GameOver || HasWon()) return;
  // A death can also come during a transition or a countdown, so the state is remembered for the
  // revival instead of assuming a fight.
  stateAtDeath_ = std::exchange(state_, GameOver);
  clock_.Hold();
  OnGameOver();
}

void TowerClimbingMode::ReviveAndContinue(float healthPercent) {
  if (state_ != GameOver) return;
  // State and clock are back before OnGameResumed() is raised, because the HUD reads the state in
  // its handler.
  state_ = stateAtDeath_;
  clock_.GoOn();
  hero_.Revive(healthPercent);
  GameEvents::OnReviveInEventGameMode();
  OnGameResumed();
}

void TowerClimbingMode::SetReviveType(const std::string& type) { reviveType_ = type; }
int TowerClimbingMode::GetReviveGemCost() const { return Rules().TicketConfig.GemCostPerRevive; }

// ---- onwards, or out ----

bool TowerClimbingMode::ContinueToNextFloor() {
  if (state_ != Victory) return false;
  // The ticket is taken before anything is cleared. A refusal leaves the state at Victory, so the
  // player can try again after buying one.
  if (!DataManager::ConsumeTowerTicket(1)) {
    if (const auto layers = LayerManager::Instance()) layers->ShowBuyTicketLayer(RewardType::TowerTicket);
    return false;
  }
  const CancelToken run = clock_.Begin();
  Forget();
  ShowSky();
  hero_.Refresh();
  Start(Climb(FromTower, 0, run));
  return true;
}

// Claims nothing itself: the end screen has already paid a won floor when OnVictory was raised.
void TowerClimbingMode::RequestExitAndClaimRewards() { OnModeFinished(); }

void TowerClimbingMode::TrackingStageEndLose() {
  // The loss is counted once, until Forget() clears the flag for the next run.
  if (!std::exchange(isLossCounted_, true)) DataManager::IncrementTowerLossCount();
  // The wave is reported from 1: a wave_ of 2 gives lose_by_wave_3.
  TrackEnd("lose", Format("lose_by_wave_{0}", wave_ + 1));
}

// Who was asked whether he wants to give up, and won meanwhile, has won.
void TowerClimbingMode::AbandonAndExit() {
  // During the start delay floor_ is still empty and no start has been reported, so no end is
  // either.
  if (state_ != Victory && floor_) TrackEnd("quit", "quit_setting");
  OnModeFinished();
}

void TowerClimbingMode::TrackEnd(const std::string& result, const std::string& reason) const {
  // The duration goes out in milliseconds: 12.5 seconds become 12500.
  TrackingService::TrackTowerAscensionStageEnd(playType_, floorNumber_,
                                               Preferences::GetInt(GameConstant::TowerFloorPlayCountKey), realFloor_,
                                               result, reason, reviveType_, static_cast<int64_t>(floorSeconds_ * 1000));
}

// ---- rewards ----

static bool IsStat(RewardType reward) { return reward >= RewardType::MaxHealth; }

bool TowerClimbingMode::CanApplyRewardBonus(RewardType rewardType) {
  // IsStat() goes by the order of the enum: a type placed after MaxHealth gets the bonus, whether
  // it is a stat or not.
  return rewardType == RewardType::Gem || rewardType == RewardType::UpgradeStone || IsStat(rewardType);
}

RewardItems TowerClimbingMode::BuildRewardsWithBonus(const RewardItems& rewards) {
  const BonusMultiplierConfigSO* const gifts = Config().BonusMultiplierConfigSO.Get();
  const float bonus = gifts ? gifts->TowerRewardBonus : 1;
  RewardItems raised = rewards;
  // The bonus can only raise: a factor of 1 or less returns the rewards unchanged.
  if (bonus <= 1) return raised;
  for (RewardItem& reward : raised) {
    if (!CanApplyRewardBonus(reward.RewardType)) continue;
    reward.Quantity *= bonus;
    // Gems and stones stay whole: 15 at 1.5 make 22.5, which the default rounding to even turns
    // into 22. Stats keep their fraction, so 0.5 becomes 0.75.
    if (!IsStat(reward.RewardType)) reward.Quantity = std::nearbyint(reward.Quantity);
  }
  return raised;
}

}  // namespace game

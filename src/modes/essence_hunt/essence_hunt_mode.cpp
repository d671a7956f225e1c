#include "modes/essence_hunt/essence_hunt_mode.h"

#include <algorithm>

#include "config/game_constant.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "modes/essence_hunt/essence_hunt_rules.h"
#include "modes/essence_hunt/essence_hunt_spawner.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/wallet/data_manager_rewards.h"

COMPONENT(game::EssenceHuntMode)

namespace game {

using enum EssenceHuntState;
using EssenceHunt::Rules;

// ---- it comes and goes with its hall ----

void EssenceHuntMode::OnInstanceCreated() {
  spawner->OnQuarryTaken.Add(this, &EssenceHuntMode::AddScore);
  spawner->OnBossGone.Add(this, &EssenceHuntMode::OnBossDefeated);
  MatchMode::OnInstanceCreated();
}

void EssenceHuntMode::TakeContext(const std::any& context) {
  if (const auto* const difficulty = std::any_cast<GameDifficulty>(&context)) SetDifficulty(*difficulty);
}

void EssenceHuntMode::SetDifficulty(GameDifficulty difficulty) {
  const EssenceHuntDifficultyConfig* found = EssenceHunt::Find(difficulty);
  if (!found) found = EssenceHunt::Find(GameDifficulty::Normal);
  difficulty_ = found ? std::optional(*found) : std::nullopt;
}

void EssenceHuntMode::OnModeEnter() {
  constexpr float UsualTime = 300;
  const CancelToken run = clock_.Begin();
  if (!difficulty_) SetDifficulty(GameDifficulty::Normal);
  Forget();
  BeginTime(difficulty_ ? static_cast<float>(difficulty_->TimeLimit) : UsualTime);
  hero_.Enter(arenaCenter, {});
  GameEvents::OnPlayPetEvent();
  Start(CountDown(run));
}

void EssenceHuntMode::OnModeExit() {
  clock_.End();
  EndQuestion();
  spawner->StopAndClear();
  hero_.Leave();
}

void EssenceHuntMode::Forget() {
  spawner->StopAndClear();
  state_ = WaitingToStart;
  timeLeft_ = 0;
  score_ = 0, milestones_ = 0, paid_ = 0, phases_ = 0;
}

// ---- the hunt ----

Task<> EssenceHuntMode::CountDown(CancelToken run) {
  co_await clock_.Pass(0.2f, run);
  OnGameInitializing();
  co_await clock_.Pass(2, run);
  for (int left = RoundUp(Rules().InitialWaitTime); left > 0; --left) {
    OnGameStartCountdown(left);
    co_await clock_.Pass(1, run);
  }
  state_ = InProgress;
  spawner->Begin();
  OnGameStarted();
}

// Who has defeated a boss runs out of time no more before that counts.
void EssenceHuntMode::OnModeUpdate() {
  if ((state_ != InProgress && state_ != BossFight) || IsAsked() || spawner->IsBossFalling()) return;
  timeLeft_ -= Time::Delta();
  if (timeLeft_ <= 0) return RunOut(EssenceHuntEndReason::TimeUp);
  CheckForSpawnPhaseTransition();
  CheckForRewardMilestoneTransition();
}

void EssenceHuntMode::OnPlayerDied() {
  if (!spawner->IsBossFalling()) RunOut(EssenceHuntEndReason::PlayerDied);
}

void EssenceHuntMode::AddScore(int enemyId) {
  const auto& points = Rules().EnemyPoints;
  const auto worth = std::ranges::find(points, enemyId, &EnemyPoint::Id);
  if (worth == points.end() || state_ == Finished) return;
  score_ += worth->Point;
  // Only the boss itself leads past the chest that it guards.
  if (state_ == BossFight && enemyId != NextMilestone()->BossSpawnId)
    score_ = std::min(score_, std::max(NextMilestone()->ScoreThreshold - 1, 0));
  OnScoreChanged();
}

// ---- packs, each stronger than the last ----

void EssenceHuntMode::CheckForSpawnPhaseTransition() {
  if (state_ != InProgress || !difficulty_) return;
  const auto& phases = difficulty_->SpawnPhases;
  const size_t before = phases_;
  while (phases_ < phases.size() && score_ >= phases[phases_].ScoreThreshold) ++phases_;
  if (phases_ > before) StartSpawnPhase();
}

void EssenceHuntMode::StartSpawnPhase() {
  if (phases_ > 0) spawner->StartSpawningForStage(difficulty_->SpawnPhases[phases_ - 1], Strength());
}

// ---- chests ----

const EssenceHuntRewardMilestoneConfig* EssenceHuntMode::NextMilestone() const {
  return difficulty_ && milestones_ < difficulty_->RewardMilestones.size() ? &difficulty_->RewardMilestones[milestones_]
                                                                           : nullptr;
}

void EssenceHuntMode::CheckForRewardMilestoneTransition() {
  ClaimUnguardedChests();
  const EssenceHuntRewardMilestoneConfig* const next = NextMilestone();
  if (state_ == InProgress && next && score_ >= next->ScoreThreshold) CallBoss(*next);
}

void EssenceHuntMode::ClaimUnguardedChests() {
  const auto isReached = [this] {
    const EssenceHuntRewardMilestoneConfig* const next = NextMilestone();
    return next && score_ >= next->ScoreThreshold && next->BossSpawnId <= 0;
  };
  while (state_ == InProgress && isReached()) ClaimMilestone();
}

// No boss comes any more to who has fallen or run out of time: his chest stays a point away.
void EssenceHuntMode::CountLastBlow() {
  ClaimUnguardedChests();
  if (const EssenceHuntRewardMilestoneConfig* const next = NextMilestone(); state_ == InProgress && next)
    score_ = std::min(score_, std::max(next->ScoreThreshold - 1, 0));
}

void EssenceHuntMode::CallBoss(const EssenceHuntRewardMilestoneConfig& milestone) {
  state_ = BossFight;
  score_ = std::max(milestone.ScoreThreshold - 1, 0);
  OnScoreChanged();
  spawner->SpawnBoss(milestone.BossSpawnId, Rules().BossSpawnWaitTime, Strength());
  OnBossWarning(Rules().BossSpawnWaitTime);
}

// Its points may reach the next chest at once, and that may have a boss, too.
void EssenceHuntMode::OnBossDefeated() {
  if (state_ != BossFight) return;
  state_ = InProgress;
  ClaimMilestone();
  CheckForRewardMilestoneTransition();
  if (state_ != InProgress) return;
  const size_t phase = phases_;
  CheckForSpawnPhaseTransition();
  if (phases_ == phase) StartSpawnPhase();  // it goes on
}

void EssenceHuntMode::ClaimMilestone() {
  ++milestones_;
  OnStageChanged();
  if (!NextMilestone()) EndGame(EssenceHuntEndReason::ReachedFinalStage);
}

// ---- the end ----

// He may go on when there is something left to reach. What he has reached is his already: the app may be closed before he
// has decided.
void EssenceHuntMode::RunOut(EssenceHuntEndReason reason) {
  if (state_ == Finished || IsAsked()) return;
  CountLastBlow();
  if (state_ == Finished) return;
  if (!NextMilestone() || !HasChance(reason)) return EndGame(reason);
  PayChests();
  Ask(reason);
}

// All that it brings comes in one turn: a save holds it whole, also when the app is closed over the end screen.
void EssenceHuntMode::EndGame(EssenceHuntEndReason reason) {
  if (reason != EssenceHuntEndReason::ReachedFinalStage) CountLastBlow();
  if (state_ == Finished) return;
  state_ = Finished;
  EndQuestion();
  clock_.End();
  if (reason == EssenceHuntEndReason::PlayerDied)
    spawner->LetStay();
  else
    spawner->StopAndClear(), hero_.Protect();
  if (reason == EssenceHuntEndReason::ReachedFinalStage)
    DataManager::MarkEssenceHuntDifficultyCompleted(difficulty_->Type);
  PayChests();
  OnGameEnded(reason);
}

void EssenceHuntMode::PayChests() {
  if (paid_ == milestones_) return;
  RewardItems rewards = GetAccumulatedRewards();
  const size_t paidBefore =
      EssenceHunt::RewardsOf(*difficulty_, static_cast<int>(std::exchange(paid_, milestones_))).size();
  rewards.erase(rewards.begin(), rewards.begin() + static_cast<std::ptrdiff_t>(paidBefore));
  if (!rewards.empty()) DataManager::ClaimRewards(rewards, GameConstant::essencehunt_mode_reward);
}

// Phones end what nobody looks at.
void EssenceHuntMode::OnAppPaused(bool isPaused) {
  if (isPaused) PayChests();
}

void EssenceHuntMode::PauseEnemies(bool isPaused) { spawner->Pause(isPaused); }

// Who was asked whether he wants to leave for nothing, and reached the end meanwhile, keeps what he has; and so does who
// was paid when he could have given up.
void EssenceHuntMode::AbandonAndExit() {
  const size_t paid = paid_;
  if (state_ != Finished) Forget();
  milestones_ = paid_ = paid;
  OnModeFinished();
}

RewardItems EssenceHuntMode::GetAccumulatedRewards() const {
  return difficulty_ ? EssenceHunt::RewardsOf(*difficulty_, static_cast<int>(milestones_)) : RewardItems();
}

const EssenceHuntRewardMilestoneConfig* EssenceHuntMode::CurrentMilestoneConfig() const {
  if (!difficulty_) return nullptr;
  const auto& all = difficulty_->RewardMilestones;
  const auto next = std::find_if(all.begin() + static_cast<std::ptrdiff_t>(milestones_), all.end(),
                                 [](const auto& milestone) { return !milestone.Rewards.empty(); });
  return next == all.end() ? nullptr : &*next;
}

int EssenceHuntMode::NextStageScore() const {
  const EssenceHuntRewardMilestoneConfig* const next = CurrentMilestoneConfig();
  return next ? next->ScoreThreshold : score_;
}

}  // namespace game

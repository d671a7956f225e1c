/*
 * Runs one survival match through its states: waiting, active, over. Entering resets the run and
 * starts Begin, which waits for the delay, announces the start and sets the spawner going. While
 * active, each update adds to the time and pays the milestones reached. Death ends the run but
 * leaves the enemies standing; leaving the mode removes them.
 */
#include "modes/survival/survival_mode.h"

#include <algorithm>

#include "config/assets/survival_config.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/skills.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "modes/survival/survival_spawner.h"
#include "playerdata/wallet/data_manager_rewards.h"

COMPONENT(game::SurvivalMode)

namespace game {

using enum SurvivalState;

void SurvivalMode::OnModeEnter() {
  // The token belongs to this run: clock_.End() cancels it, so a Begin that is still waiting
  // cannot start a run that was left.
  const CancelToken run = clock_.Begin();
  state_ = WaitingToStart;
  timeSurvived_ = 0;
  reached_.clear(), rewards_.clear();
  hero_.Enter(arenaCenter, {});
  Start(Begin(run));
}

Task<> SurvivalMode::Begin(CancelToken run) {
  co_await clock_.Pass(startDelay, run);
  state_ = Active;
  OnGameStarted();
  // A listener of OnGameStarted may have ended the run, and then the spawner must not start.
  run.ThrowIfCancelled();
  spawner->StartContinuousSpawning();
}

void SurvivalMode::OnModeUpdate() {
  if (state_ != Active) return;
  timeSurvived_ += Time::Delta();
  ReachMilestones();
}

// The player has what he is told that he found, also when the app ends before the run.
void SurvivalMode::ReachMilestones() {
  for (const TimeMilestoneReward& milestone : Config().SurvivalConfig->TimeRewards) {
    // The list needs no order, as all of it is checked. The exact comparison of floats works
    // because reached_ holds copies of the same config values.
    if (milestone.MilestoneSeconds > timeSurvived_ || std::ranges::count(reached_, milestone.MilestoneSeconds))
      continue;
    reached_.push_back(milestone.MilestoneSeconds);
    DataManager::ClaimRewards(milestone.Rewards, GameConstant::survival_mode_reward);
    for (const RewardItem& reward : milestone.Rewards) {
      rewards_.push_back(reward);
      OnRewardAccumulated(reward);
    }
  }
}

// Those who brought him down stay, and the clock shows what he has reached.
void SurvivalMode::OnPlayerDied() {
  // A second death in the same run must not raise OnGameOver again.
  if (state_ == GameOver) return;
  state_ = GameOver;
  clock_.End();
  spawner->StopAllSpawning();
  OnGameOver();
}

void SurvivalMode::OnModeExit() {
  clock_.End();
  spawner->StopAllSpawning();
  spawner->DespawnAllActiveEnemies();
  hero_.Leave();
}

const std::vector<SkillModifierData>& SurvivalMode::GetCurrentScalingModifiers() {
  // The result refers to this one list, which the next call overwrites.
  scaling_.clear();
  for (const StatScalingRule& rule : Config().SurvivalConfig->ScalingRules) {
    // With a period of 30 and 95 seconds survived, 3 periods count, so an increase of 0.1 becomes
    // 0.3. A period of 0 or less adds nothing.
    const float periods = rule.PeriodSeconds > 0 ? std::floor(timeSurvived_ / rule.PeriodSeconds) : 0;
    if (periods >= 1) scaling_.push_back({rule.StatType, rule.ModifierType, rule.ValueIncrease * periods});
  }
  return scaling_;
}

}  // namespace game

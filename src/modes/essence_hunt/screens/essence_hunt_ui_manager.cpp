/*
 * Translates the events of the running mode into the HUD and its banners. Score and next chest are
 * redrawn only when an event calls for it, while the clock is read from the mode on every update.
 * Both requests for a decision end in the same waiting state, which OnGameResumed leaves through
 * BeginRun(). Leaving by choice goes through a question first.
 */
#include "modes/essence_hunt/screens/essence_hunt_ui_manager.h"

#include <algorithm>

#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "modes/essence_hunt/essence_hunt_rules.h"
#include "ui/text_utility.h"

COMPONENT(game::EssenceHuntUIManager)

namespace game {

void EssenceHuntUIManager::Follow() {
  using Mode = EssenceHuntMode;
  using Hud = EssenceHuntUIManager;
  Hear(&Mode::OnGameInitializing, &Hud::HandleGameInitializing);
  Hear(&Mode::OnGameStartCountdown, &Hud::HandleGameStartCountdown);
  Hear(&Mode::OnGameStarted, &Hud::HandleGameStarted);
  Hear(&Mode::OnScoreChanged, &Hud::UpdateScoreHUD);
  Hear(&Mode::OnStageChanged, &Hud::HandleStageChanged);
  Hear(&Mode::OnBossWarning, &Hud::HandleBossWarning);
  Hear(&Mode::OnPlayerDiedRequestRevive, &Hud::AwaitDecision);
  Hear(&Mode::OnTimeUpRequestExtendTime, &Hud::AwaitDecision);
  Hear(&Mode::OnGameResumed, &Hud::BeginRun);
  Hear(&Mode::OnGameEnded, &Hud::HandleGameEnded);
}

// ---- the panel ----

void EssenceHuntUIManager::OnUpdate() {
  // Until the hunt has started the clock text is left alone.
  if (GetMode() && GetMode()->CurrentState() != EssenceHuntState::WaitingToStart)
    ShowTimeLeft(timeText, GetMode()->TimeRemaining());
}

void EssenceHuntUIManager::UpdateScoreHUD() {
  const int score = GetMode()->CurrentScore(), next = GetMode()->NextStageScore();
  scoreText->SetText(std::to_string(score));
  // 120 points on the way to 480 fill a quarter. A next score below 1 shows a full bar, which also
  // keeps the division from meeting zero.
  scoreSlider->SetValue(next < 1 ? 1 : std::clamp(static_cast<float>(score) / static_cast<float>(next), 0.0f, 1.0f));
}

void EssenceHuntUIManager::UpdateRewardMilestoneUI() {
  const EssenceHuntRewardMilestoneConfig* const next = GetMode()->CurrentMilestoneConfig();
  _essenceHuntRewardMilestone->Owner().SetActive(next != nullptr);
  // The chest is drawn as not yet reached, which is the default of ChestOf(). When no milestone is
  // left the whole widget is hidden instead.
  if (next) _essenceHuntRewardMilestone->SetData(EssenceHunt::ChestOf(*next));
}

// ---- what happens ----

void EssenceHuntUIManager::HandleGameInitializing() {
  banner->ShowFadingNotification(TextUtility::InCapitals("ui_essence_hunt_name"), 2);
}
void EssenceHuntUIManager::HandleGameStartCountdown(int secondsLeft) {
  banner->ShowCountdownNotification(std::to_string(secondsLeft));
}
void EssenceHuntUIManager::HandleGameStarted() {
  UpdateScoreHUD();
  UpdateRewardMilestoneUI();
  OnUpdate();  // the clock, too
  // Shown only after score, chest and clock are filled, so that values of an earlier hunt do not
  // flash up.
  ShowInfo(true);
  banner->ShowNotification(TextUtility::InCapitals("ui_play_essence_hunt"), 2);
}
void EssenceHuntUIManager::HandleBossWarning(float) { banner->ShowWaveStartNotification("", true); }
void EssenceHuntUIManager::HandleStageChanged() {
  SoundManager::Play(chestSound);
  UpdateScoreHUD();
  // Refreshed before the entrance below, so it is the next chest that jumps in and not the one
  // just reached.
  UpdateRewardMilestoneUI();
  const auto chest = RectTransform::Of(_essenceHuntRewardMilestone->Owner());
  nextChest_.Play({{.seconds = 0.45f, .overshoot = 2.5f, .parts = {{chest, {0, 60}, 0.3f}}}});
}

// ---- the way out ----

Task<> EssenceHuntUIManager::GiveUp() {
  const bool isSure = co_await AskToLeave(TextUtility::InCapitals("ui_exit_without_receiving_rewards"));
  // The mode is checked again because it may have ended while the question was open.
  if (isSure && GetMode()) GetMode()->AbandonAndExit();
}

}  // namespace game

/*
 * Shows a survival run from its start to the panel at its end. Follow subscribes to the mode's
 * events for the start, the rewards and the end, while the clock is polled in OnUpdate. The exit
 * button and a confirmed GiveUp take the same way out, through the mode's
 * RequestExitAndClaimRewards.
 */
#include "modes/survival/screens/survival_ui_manager.h"

#include <algorithm>

#include "core/sound_manager.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::SurvivalUIManager)

namespace game {

// "- 15x Gems": a line for each kind, in the order in which they came.
static std::string ListOf(const RewardItems& rewards) {
  if (rewards.empty()) return TextUtility::GetI2("No rewards collected.");
  std::vector<std::pair<RewardType, int>> sums;
  for (const RewardItem& reward : rewards) {
    // Rewards are merged by type alone, so different items of one type share a line. Gems 5, gold
    // 3, gems 10 become gems 15, then gold 3.
    auto sum = std::ranges::find(sums, reward.RewardType, &std::pair<RewardType, int>::first);
    // Inserting may move the storage, so the iterator is taken anew from the result.
    if (sum == sums.end()) sum = sums.insert(sum, {reward.RewardType, 0});
    // Each quantity is cut to a whole number before it is added: 1.5 and 1.5 give 2. A sum too
    // large for an int stays at the limit instead of wrapping.
    sum->second = SaturatingAdd(sum->second, Truncate(reward.Quantity));
  }
  std::string list = TextUtility::GetI2("Rewards:");
  for (const auto& [type, sum] : sums) list += Format("\n- {0}x {1}", sum, RewardName(type));
  return list;
}

void SurvivalUIManager::OnCreated() {
  MatchHud::OnCreated();
  exitButton->onClick.Add(this, &SurvivalUIManager::OnExitButtonClicked);
}

void SurvivalUIManager::Enter() {
  ReplaceHud();
  timeText->SetText(ClockText(shownTime_ = 0));
}
void SurvivalUIManager::Leave() {
  RestoreHud();
  // The reveal is stopped before its panel is hidden, so that it does not run on into the next
  // screen.
  reveal_.Stop();
  UI_Utility::Switch(gameOverPanel, false);
  if (const auto layers = LayerManager::Instance()) layers->ShowGameModeLayer();
}
void SurvivalUIManager::Follow() {
  Hear(&SurvivalMode::OnGameStarted, &SurvivalUIManager::HandleGameStarted);
  Hear(&SurvivalMode::OnRewardAccumulated, &SurvivalUIManager::HandleRewardAccumulated);
  Hear(&SurvivalMode::OnGameOver, &SurvivalUIManager::HandleGameOver);
}

// ---- the run ----

void SurvivalUIManager::OnUpdate() {
  if (!GetMode() || GetMode()->CurrentState() != SurvivalState::Active) return;
  const int now = Truncate(GetMode()->TimeSurvived());
  // The exchange stores the new second and returns the old one, so the text is built once a
  // second: 61.2 and 61.9 are both 61.
  if (std::exchange(shownTime_, now) != now) timeText->SetText(ClockText(now));
}

void SurvivalUIManager::HandleGameStarted() {
  ShowInfo(true);
  banner->ShowNotification(TextUtility::GetI2("SURVIVE!"), notificationDuration);
}
void SurvivalUIManager::HandleRewardAccumulated(const RewardItem& reward) {
  banner->ShowNotification(TextUtility::GetI2Format("Found {0}x Item!", reward.Quantity), notificationDuration);
}

// ---- its end ----

void SurvivalUIManager::HandleGameOver() {
  EndRun();
  // The panel waits until the hero lies on the ground; EndRun has already been called by then.
  OnceHeLies([this] { ShowEnd(); });
}

void SurvivalUIManager::ShowEnd() {
  SoundManager::Play(defeatSound);
  UI_Utility::Switch(gameOverPanel, true);
  gameOverStatsText->SetText(
      TextUtility::GetI2Format("Time Survived: {0}", ClockText(Truncate(GetMode()->TimeSurvived()))));
  // The mode keeps its time and rewards after the hero's death and clears them only when a new run
  // begins.
  rewardsListText->SetText(ListOf(GetMode()->AccumulatedRewards()));
  reveal_.Play({{0.2f, panelGroup}, {0.25f, listGroup}, {0.25f, exitGroup}}, 0.3f);
}

Task<> SurvivalUIManager::GiveUp() {
  // The run is left only on a yes; otherwise this task ends without a change.
  const bool isSure = co_await AskToLeave(TextUtility::InCapitals("ui_exit"));
  if (isSure) OnExitButtonClicked();
}
void SurvivalUIManager::OnExitButtonClicked() {
  if (GetMode()) GetMode()->RequestExitAndClaimRewards();
}

}  // namespace game

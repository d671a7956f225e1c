/*
 * Shows the result when a match of the boss raid ends, and leads back to the raid's page
 * afterwards. Follow hooks onto the mode's OnGameEnded, TellEnd gets ShowEnd as what to show, and
 * the exit button asks the mode to leave. Leave then closes the panel and opens the next layers.
 */
#include "modes/boss_raid/screens/boss_raid_end_game_ui.h"

#include "core/number_texts.h"
#include "engine/base/register.h"
#include "modes/boss_raid/raid_chests.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::BossRaidEndGameUI)

namespace game {

static const char* ReasonText(BossRaidEndReason reason) {
  switch (reason) {
    case BossRaidEndReason::PlayerDied: return "ui_boss_raid_reason_died";
    case BossRaidEndReason::TimeUp: return "ui_boss_raid_reason_timeup";
    case BossRaidEndReason::BossDefeated: return "ui_boss_raid_reason_boss_defeated";
  }
  // Reached only by a value outside the enum.
  return "";
}

void BossRaidEndGameUI::OnCreated() {
  TimedEndScreen::OnCreated();
  exitButton->onClick.Add(this, &BossRaidEndGameUI::OnExitButtonClicked);
}

void BossRaidEndGameUI::OnEnabled() {
  // Panel and questions of an earlier match are put away before the base class begins its own
  // work.
  Hide();
  TimedEndScreen::OnEnabled();
}

void BossRaidEndGameUI::Follow() {
  TimedEndScreen::Follow();
  Hear(&BossRaidMode::OnGameEnded, &BossRaidEndGameUI::HandleGameEnded);
}

void BossRaidEndGameUI::Hide() {
  HideQuestions();
  UI_Utility::Switch(endGamePanel, false);
}

void BossRaidEndGameUI::HandleGameEnded(BossRaidEndReason reason) {
  TellEnd([this, reason] { ShowEnd(reason); });
}

void BossRaidEndGameUI::ShowEnd(BossRaidEndReason reason) {
  if (const auto layers = LayerManager::Instance()) layers->HideTopBarLayer();
  endGameTitleText->SetText(TextUtility::InCapitals("ui_end_game_boss_raid"));
  reasonText->SetText(TextUtility::GetI2(ReasonText(reason)));
  sessionDamageText->SetText(InfinityHelper::FormatValue(GetMode()->SessionDamage()));
  // The chests go by the best match of the season, not by the damage shown above them, so more may
  // be open than this match alone has reached.
  RaidChests::ShowAll(*milestones);
  // Time running out counts as a success here: only death keeps the fanfare off and plays the
  // sound of defeat.
  for (const Ref<SceneObject>& trumpets : fanfare) trumpets->SetActive(reason != BossRaidEndReason::PlayerDied);
  UI_Utility::Switch(endGamePanel, true);
  PlayEnd(reason == BossRaidEndReason::PlayerDied ? defeatSound : endSound);
}

void BossRaidEndGameUI::OnExitButtonClicked() {
  if (GetMode()) GetMode()->RequestExitAndClaimRewards();
}

void BossRaidEndGameUI::Leave() {
  Hide();
  // Copied, because the mode clears its list when the next match is entered. Settle fills it, so
  // it holds this match's rewards only after the payment.
  const RewardItems rewards = GetMode()->LastClaimedRewards();
  const auto layers = LayerManager::Instance();
  if (!layers) return;
  layers->ShowTopbarLayer();
  layers->ShowBossRaidLayer();  // or between two seasons when the next one begins
  // Opened after the raid's page, and left out when the match has brought nothing.
  if (!rewards.empty()) layers->ShowRewardLayer(rewards);
}

}  // namespace game

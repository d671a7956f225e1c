/*
 * Drives the display during a raid from the events of the mode. Follow ties each event to a
 * handler: initializing and countdown show the banner and a warning, the start fills in damage,
 * chest and clock, and damage and buffs update them until the end clears up. Opening the buff list
 * or the exit question pauses the mode, and closing either resumes it unless the player leaves.
 * GetMode() can be null outside a match, so code that may run then tests it first.
 */
#include "modes/boss_raid/screens/boss_raid_ui_manager.h"

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/number_texts.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "modes/boss_raid/raid_chests.h"
#include "modes/boss_raid/screens/buff_texts.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"
#include "world/biomes/appearance.h"

COMPONENT(game::BossRaidUIManager)

namespace game {
namespace {

// Of the way to the next chest.
float Progress(const BossRaidMode& raid) {
  // 250 damage towards a threshold of 1000 gives 0.25. With no chest left, or a threshold of zero,
  // the bar is full, which also avoids dividing by zero.
  const BossRaidRewardMilestoneConfig* const next = raid.CurrentRewardMilestoneConfig();
  return next && next->DamageThreshold > 0 ? std::min(raid.SessionDamage() / next->DamageThreshold, 1.0f) : 1;
}

}  // namespace

// ---- it comes and goes ----

void BossRaidUIManager::OnCreated() {
  MatchHud::OnCreated();
  showBuffsButton->onClick.Add(this, &BossRaidUIManager::HandleShowReceivedBuffs);
  continueButton->onClick.Add(this, &BossRaidUIManager::HandleHideReceivedBuffs);
}

void BossRaidUIManager::Follow() {
  using Mode = BossRaidMode;
  using Hud = BossRaidUIManager;
  Hear(&Mode::OnGameInitializing, &Hud::HandleGameInitializing);
  Hear(&Mode::OnGameStartCountdown, &Hud::HandleGameStartCountdown);
  Hear(&Mode::OnGameStarted, &Hud::HandleGameStarted);
  Hear(&Mode::OnDamageChanged, &Hud::HandleDamageChanged);
  Hear(&Mode::OnEnemyStatScaleChanged, &Hud::HandleBossRages);
  Hear(&Mode::OnBuffReceived, &Hud::HandleBuffReceived);
  // Being dead and being out of time are both handled as waiting for the player's decision;
  // OnGameResumed starts the run display again.
  Hear(&Mode::OnPlayerDiedRequestRevive, &Hud::AwaitDecision);
  Hear(&Mode::OnTimeUpRequestExtendTime, &Hud::AwaitDecision);
  Hear(&Mode::OnGameResumed, &Hud::BeginRun);
  Hear(&Mode::OnGameEnded, &Hud::HandleGameEnded);
}

void BossRaidUIManager::Enter() {
  ReplaceHud();
  CloseBuffs();
  UI_Utility::Switch(warningUI, false);
  const BossRaidSystemConfig* const rules = Config().GetBossRaidSystemConfig();
  _warningText->SetText(TextUtility::GetI2Format("ui_boss_raid_des", rules ? rules->MatchDuration : 0));
}

void BossRaidUIManager::Leave() {
  // Leaving can happen before the match has ended, so the same clearing up is done here. The
  // reason is not read, hence the empty value.
  HandleGameEnded({});
  RestoreHud();
}

void BossRaidUIManager::HandleGameEnded(BossRaidEndReason) {
  // Cancelled before the warning is switched off, so that a fade still running doesn't go on
  // changing it.
  warning_.Cancel();
  UI_Utility::Switch(warningUI, false);
  CloseBuffs();
  EndRun();
}

// ---- it begins ----

void BossRaidUIManager::HandleGameInitializing() {
  banner->ShowFadingNotification(TextUtility::InCapitals("ui_boss_raid"), 2);
  isWarned_ = false;
}

void BossRaidUIManager::HandleGameStartCountdown(int secondsLeft) {
  banner->ShowCountdownNotification(Format("{0}", secondsLeft));
  // The exchange returns the old value, so in a countdown of 3, 2, 1 the warning is started at 3
  // alone. HandleGameInitializing resets the flag for the next match.
  if (!std::exchange(isWarned_, true)) ShowWarning();
}

void BossRaidUIManager::ShowWarning() {
  UI_Utility::Switch(warningUI, true);
  Start(Appearance().Play(
      [self = Ref<BossRaidUIManager>(this)](float alpha) {
        if (self) self->warningCanvasGroup->SetAlpha(alpha);
      },
      warning_.Renew()));
}

void BossRaidUIManager::HandleGameStarted() {
  banner->HideNotification();
  // Called directly because HandleDamageChanged skips it when the chest equals shownChest_. That
  // would be so when both are null, and the widget would never be hidden.
  ShowNextChest();
  HandleDamageChanged();
  buffCountText->SetText("0");
  OnUpdate();  // the clock, too
  ShowInfo(true);
}

// ---- the fight ----

void BossRaidUIManager::OnUpdate() {
  // Before the match starts the clock is left alone.
  if (GetMode() && GetMode()->CurrentState() != BossRaidState::WaitingToStart)
    ShowTimeLeft(timeText, GetMode()->TimeRemaining());
}

void BossRaidUIManager::HandleDamageChanged() {
  damageText->SetText(InfinityHelper::FormatValue(GetMode()->SessionDamage()));
  damageSlider->SetNormalizedValue(Progress(*GetMode()));
  // Compares addresses of config records, so the chest is redrawn only when the next one changes
  // and not at every hit.
  if (GetMode()->CurrentRewardMilestoneConfig() != shownChest_) ShowNextChest();
}

void BossRaidUIManager::ShowNextChest() {
  shownChest_ = GetMode()->CurrentRewardMilestoneConfig();
  // After the last chest there is no record, and a record may have no rewards; in both cases the
  // widget is hidden.
  const bool hasRewards = shownChest_ && !shownChest_->Rewards.empty();
  _bossRaidRewardMilestone->Owner().SetActive(hasRewards);
  if (hasRewards) _bossRaidRewardMilestone->SetData(RaidChests::ChestOf(*shownChest_));
}

void BossRaidUIManager::HandleBossRages(float) { SoundManager::Play(rageSound); }

void BossRaidUIManager::HandleBuffReceived(const BuffConfig& buff) {
  buffCountText->SetText(Format("{0}", GetMode()->ReceivedBuffs.size()));
  banner->ShowNotification(TextUtility::GetI2(buff.BuffName), 1.5f);
  SoundManager::Play(blessingSound);
}

// ---- blessings ----

void BossRaidUIManager::HandleShowReceivedBuffs() {
  if (!GetMode()) return;
  GetMode()->PauseGame();
  const std::vector<BuffConfig>& buffs = GetMode()->ReceivedBuffs;
  // Rows are added but never removed. After a match with 5 buffs, one with 2 reuses the first two
  // rows, and the loop below hides the other three.
  while (rows_.size() < buffs.size()) {
    rows_.push_back(Instantiate(buffRow));
    rows_.back()->Owner().SetParent(buffContainer, Keep::Local);
  }
  for (size_t i = 0; i < rows_.size(); ++i) {
    rows_[i]->Owner().SetActive(i < buffs.size());
    if (i < buffs.size()) rows_[i]->SetData(buffs[i]);
  }
  BuffTexts::ShowTotal(buffs, _bonusUIs);
  UI_Utility::Switch(buffPanel, true);
}

void BossRaidUIManager::HandleHideReceivedBuffs() {
  CloseBuffs();
  // Resuming belongs here and not in CloseBuffs, which also runs on entry and at the end, when the
  // match must not be set going.
  if (GetMode()) GetMode()->ResumeGame();
}

void BossRaidUIManager::CloseBuffs() { UI_Utility::Switch(buffPanel, false); }

// ---- the way out: what he has done so far is paid ----

Task<> BossRaidUIManager::GiveUp() {
  // With no damage done there is nothing to be paid, so the question warns of that.
  const bool hasDoneNothing = GetMode()->SessionDamage() <= 0;
  GetMode()->PauseGame();
  const bool isSure =
      co_await AskToLeave(TextUtility::GetI2(hasDoneNothing ? "ui_exit_without_receiving_rewards" : "ui_exit"));
  // The mode may have gone while the question was open, so it is fetched again before use.
  if (!GetMode()) co_return;
  if (isSure)
    GetMode()->RequestExitAndClaimRewards();
  else
    GetMode()->ResumeGame();
}

}  // namespace game

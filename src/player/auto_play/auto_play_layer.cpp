/*
 * Shows how much automatic play is left today and lets the player start or end it. The layer keeps
 * no count of its own: Refresh reads everything from AutoPlayManager and DataManager, and runs on
 * opening, every second and after the start and end buttons. The toggle's choice goes straight to
 * the manager's preference.
 */
#include "player/auto_play/auto_play_layer.h"

#include "config/game_constant.h"
#include "engine/base/register.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/data_manager_auto_play.h"
#include "playerdata/data_manager_stats.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::AutoPlayLayer)

namespace game {

std::string AutoPlayLayer::FormatTime(int seconds) {
  // 5025 seconds give 01:23:45. Hours don't wrap into days, so 90000 gives 25:00:00.
  return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

void AutoPlayLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(_startButton, &AutoPlayLayer::OnStartClicked);
  OnClick(_endButton, &AutoPlayLayer::OnEndClicked);
  for (const Ref<Button>& button : _closeButtons) OnClick(button, &AutoPlayLayer::Close);
  if (targetingBossToggle) targetingBossToggle->onValueChanged.Add(this, &AutoPlayLayer::OnTargetingChanged);
}

// A new day may have begun unnoticed while the phone was offline.
void AutoPlayLayer::InitLayer() {
  // A running session is left alone, since refreshing would replace its count with the stored one,
  // which may lag some seconds behind.
  if (const auto autoPlay = AutoPlayManager::Instance(); autoPlay && !autoPlay->IsAutoPlaying())
    autoPlay->RefreshAutoPlayState();
  Refresh();
}

void AutoPlayLayer::Refresh() {
  const auto autoPlay = AutoPlayManager::Instance();
  // Without a manager nothing is left, and the start button can't be pressed.
  const int remaining = autoPlay ? autoPlay->RemainingSeconds() : 0, allowance = DataManager::GetDailyAutoPlaySeconds();
  const bool plays = autoPlay && autoPlay->IsAutoPlaying();
  if (_fillImage)
    _fillImage->SetFillAmount(allowance > 0 ? static_cast<float>(remaining) / static_cast<float>(allowance) : 0);
  if (_remainText) _remainText->SetText(" " + FormatTime(remaining));
  if (_startButton) _startButton->Owner().SetActive(!plays), _startButton->SetInteractable(remaining > 0);
  if (_endButton) _endButton->Owner().SetActive(plays);
  // Set without notice, or each repaint would call OnTargetingChanged and write the preference
  // again.
  if (targetingBossToggle) targetingBossToggle->SetIsOnWithoutNotify(AutoPlayManager::IsTargetingBoss());
  ShowRenewal(remaining < 1);
}

void AutoPlayLayer::ShowRenewal(bool isUsedUp) {
  if (!_timeResetText) return;
  _timeResetText->Owner().SetActive(isUsedUp);
  int64_t seconds = 0;
  // The time is asked for only when the allowance is used up. If it is unknown or already 0, the
  // text stays empty.
  const bool isKnown = isUsedUp && DataManager::GetFreeStatResetRemainingSeconds(seconds) && seconds > 0;
  _timeResetText->SetText(isKnown ? Format("{0} {1}", TextUtility::GetI2(GameConstant::ui_expires_in),
                                           FormatTime(static_cast<int>(seconds)))
                                  : "");
}

void AutoPlayLayer::OnStartClicked() {
  if (const auto autoPlay = AutoPlayManager::Instance())
    autoPlay->StartAutoPlay(targetingBossToggle && targetingBossToggle->IsOn());
  // The manager may have refused to start, so the buttons follow its state and not the click.
  Refresh();
}

void AutoPlayLayer::OnEndClicked() {
  if (const auto autoPlay = AutoPlayManager::Instance()) autoPlay->StopAutoPlay("manual_stop");
  Refresh();
}

// Kept at once, even if no session is started afterwards.
void AutoPlayLayer::OnTargetingChanged(bool targetsBosses) { AutoPlayManager::SetTargetingBoss(targetsBosses); }

void LayerManager::ShowAutoPlayLayer() { Open<AutoPlayLayer>(LayerType::AutoPlay); }

}  // namespace game

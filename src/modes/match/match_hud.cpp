/*
 * Swaps the regular HUD for that of a fight and switches the controls as the run goes on. BeginRun
 * turns steering on; AwaitDecision turns it off but leaves the info panel; EndRun does the same
 * and hides the panel as well. ReplaceHud and RestoreHud put the regular HUD's own switching
 * around these.
 */
#include "modes/match/match_hud.h"

#include <algorithm>

#include "engine/base/format.h"
#include "ui/ask.h"
#include "ui/layer_manager.h"
#include "ui/ui_utility.h"

namespace game {

void MatchHud::OnCreated() {
  if (settingButton) settingButton->onClick.Add(this, &MatchHud::HandleGameSetting);
}

void MatchHud::ReplaceHud() {
  UI_Utility::Switch(hudPanel, false);
  BeginRun();
}
void MatchHud::RestoreHud() {
  EndRun();
  // After EndRun, which has just switched the joystick off.
  UI_Utility::Switch(joystick, true);
  UI_Utility::Switch(hudPanel, true);
}

void MatchHud::BeginRun() {
  if (const auto layers = LayerManager::Instance()) layers->HideTopBarLayer();  // nobody shops while he fights
  SwitchSteering(true);
}
void MatchHud::AwaitDecision() {
  // Closes an open question about leaving, since the run it asks about has come to a halt.
  question_.Cancel();
  banner->HideNotification();
  SwitchSteering(false);
}
void MatchHud::EndRun() {
  AwaitDecision();
  ShowInfo(false);
}
void MatchHud::SwitchSteering(bool isOn) {
  const auto layers = LayerManager::Instance();
  // The button for auto play goes away below, so its open layer must not stay behind.
  if (layers && !isOn && layers->IsLayerActive(LayerType::AutoPlay)) layers->HideLayer(LayerType::AutoPlay);
  UI_Utility::Switch(joystick, isOn);
  UI_Utility::Switch(autoPlay, isOn);
  if (settingButton) settingButton->Owner().SetActive(isOn);
}
void MatchHud::ShowInfo(bool isShown) { UI_Utility::Switch(infoGameModePanel, isShown); }

// Minutes aren't wrapped into hours: 3600 gives "60:00".
std::string MatchHud::ClockText(int seconds) { return Format("{0:00}:{1:00}", seconds / 60, seconds % 60); }

void MatchHud::ShowTimeLeft(const Ref<Text>& label, std::optional<float> seconds) {
  constexpr Color Running{1, 1, 1, 1}, Over{1, 0, 0, 1};
  constexpr int IsOver = -1, Endless = -3;
  // Fractions are cut: 5.9 shows as 5, and 0.4 as a white "00:00" that turns red only at zero. The
  // marks are negative to differ from real seconds, and from the -2 at the start, so the first
  // call writes.
  const int now = !seconds ? Endless : *seconds > 0 ? static_cast<int>(*seconds) : IsOver;
  if (!label || now == shownSeconds_) return;
  shownSeconds_ = now;
  label->SetText(now == Endless ? "∞" : ClockText(std::max(now, 0)));
  label->SetColor(now == IsOver ? Over : Running);
}

Task<bool> MatchHud::AskToLeave(std::string question) { return Ask(std::move(question), question_.Renew()); }

}  // namespace game

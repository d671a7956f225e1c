/*
 * Runs the tool's panel: its making, its password, its toggles and a few aids for testing.
 * AccountToolDoor makes the tool from a template, and OnCreated registers it and connects the
 * controls. Opening the panel brings the toggles up to date and asks for the password unless the
 * player's save is marked native. Results pass through SetStatus to whoever listens to
 * OnStatusChanged.
 */
#include "devtools/account/runtime_account_tool.h"

#include "core/game_config.h"
#include "devtools/account/debug_overlay.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/scene.h"
#include "engine/content/templates.h"
#include "engine/device/device.h"
#include "engine/screen/button.h"
#include "engine/screen/input_field.h"
#include "engine/screen/toggle.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

COMPONENT(game::AccountToolDoor)
COMPONENT(game::RuntimeAccountTool)

namespace game {
namespace {

PerRun<Ref<RuntimeAccountTool>> instance;
// Kept apart from instance, because it must stay true after the tool is destroyed; otherwise the
// door would make a new one after a wrong password.
PerRun<bool> wasMade;

std::string Password() { return Deployment::Get("DeveloperPassword"); }
// Without a player the answer is false, so the password is asked for then too.
bool IsNative() { return DataManager::PlayerData && DataManager::PlayerData->IsNative; }
void Show(const Ref<SceneObject>& panel, bool shown) {
  if (panel) panel->SetActive(shown);
}

}  // namespace

void AccountToolDoor::Open() {
  if (*wasMade || Password().empty()) return;
  *wasMade = true;
  Instantiate(Templates::Get<RuntimeAccountTool>(tool));
}

// ---- the panel ----

Ref<RuntimeAccountTool> RuntimeAccountTool::Instance() { return *instance; }

void RuntimeAccountTool::OnCreated() {
  // A second copy removes itself before it connects anything, and the first stays the one that
  // Instance returns.
  if (*instance) return Destroy(Ref<SceneObject>(Owner()));
  *instance = this;
  KeepAcrossScenes(Owner());
  OffToolPanel();
  Show(_passwordPanel, false);
  // The toggles get their first state before the handlers are added, and without notice. Otherwise
  // merely showing a state would count as a tester's change and, for IsNative, write to the save.
  if (const auto overlay = DebugOverlay::Instance(); _debugOverlayToggle)
    _debugOverlayToggle->SetIsOnWithoutNotify(overlay && overlay->IsPanelShown());
  SyncIsNativeToggle();
  SyncAutoPlayToggle();
  if (_debugOverlayToggle)
    _debugOverlayToggle->onValueChanged.Add(this, &RuntimeAccountTool::OnDebugOverlayToggleChanged);
  if (_isNativeToggle) _isNativeToggle->onValueChanged.Add(this, &RuntimeAccountTool::OnIsNativeToggleChanged);
  if (_autoPlayToggle) _autoPlayToggle->onValueChanged.Add(this, &RuntimeAccountTool::OnAutoPlayToggleChanged);
  if (_confirmPasswordButton) _confirmPasswordButton->onClick.Add(this, &RuntimeAccountTool::ConfirmPassword);
  if (_resetArenaClaimRewardButton)
    _resetArenaClaimRewardButton->onClick.Add(this, &RuntimeAccountTool::ResetArenaClaimReward);
}

void RuntimeAccountTool::ToggleToolPanel() {
  if (!_toolPanel) return;
  const bool opens = !_toolPanel->IsActive();
  _toolPanel->SetActive(opens);
  // Closing needs no more. The state may have changed while the panel was closed, so the toggles
  // are read anew at each opening.
  if (!opens) return;
  SyncIsNativeToggle();
  SyncAutoPlayToggle();
  CheckPasswordProtection();
}

void RuntimeAccountTool::OffToolPanel() { Show(_toolPanel, false); }

void RuntimeAccountTool::SyncIsNativeToggle() {
  if (_isNativeToggle) _isNativeToggle->SetIsOnWithoutNotify(IsNative());
}
void RuntimeAccountTool::SyncAutoPlayToggle() {
  const auto autoPlay = AutoPlayManager::Instance();
  if (_autoPlayToggle) _autoPlayToggle->SetIsOnWithoutNotify(autoPlay && autoPlay->IsAutoPlaying());
}

void RuntimeAccountTool::CheckPasswordProtection() {
  Show(_passwordPanel, !IsNative());
  // What was typed at an earlier opening is wiped, so the password has to be entered again.
  if (!IsNative() && _passwordInputField) _passwordInputField->SetText("");
}

void RuntimeAccountTool::ConfirmPassword() {
  // An empty field is ignored and does not count as a wrong password, which would cost the tool.
  if (!_passwordPanel || !_passwordInputField || _passwordInputField->GetText().empty()) return;
  if (_passwordInputField->GetText() != Password()) {
    // Told before the tool is destroyed, while it can still raise its event.
    Fail("Incorrect password. Tool self-destructing...");
    return Destroy(Ref<SceneObject>(Owner()));
  }
  Show(_passwordPanel, false);
  _passwordInputField->SetText("");
  Tell("Password correct. Access granted.");
}

void RuntimeAccountTool::SetStatus(const std::string& message, bool isError) { OnStatusChanged(message, isError); }

void RuntimeAccountTool::RequestConfirmation(const std::string& title, const std::string& message,
                                             const Answer& answer) {
  // With nobody there to ask, the answer is yes at once. The callback may therefore run inside
  // this call, before RequestConfirmation returns.
  if (OnConfirmRequired.IsEmpty()) return answer(true);
  OnConfirmRequired(title, message, answer);
}

bool RuntimeAccountTool::ValidateRuntime() {
  if (!DataManager::PlayerData) Fail("PlayerData chua duoc khoi tao.");
  return static_cast<bool>(DataManager::PlayerData);
}

// ---- aids ----

void RuntimeAccountTool::ToggleRespawnCooldownOverride() {
  const auto monitor = EnemiesMonitor::Instance();
  if (!monitor) return Fail("EnemiesMonitor chua duoc khoi tao.");
  monitor->SetRespawnDelayOverride(!monitor->IsRespawnDelayOverridden());
  // The state is asked for again after the switch, so the message tells what the monitor now
  // reports.
  Tell(monitor->IsRespawnDelayOverridden() ? "Respawn 3s + Culling 70 (ON)" : "Respawn + Culling: Original (OFF)");
}

void RuntimeAccountTool::CopyDeviceID() {
  Device::SetClipboard(GameConfig::DeviceId());
  Tell("Copied DeviceID: {0}", GameConfig::DeviceId());
}

void RuntimeAccountTool::OnIsNativeToggleChanged(bool on) {
  if (!ValidateRuntime()) return;
  // CheckPasswordProtection reads this same flag, so the choice also decides whether the next
  // opening shows the password panel.
  DataManager::PlayerData->IsNative = on;
  DataManager::SavePlayerDataByCooldown();
  Tell("IsNative: {0}", on);
}

void RuntimeAccountTool::OnAutoPlayToggleChanged(bool on) {
  const auto autoPlay = AutoPlayManager::Instance();
  if (!autoPlay) {
    // The toggle has already moved, so it is put back. Without notice, because a notice would call
    // this handler again and report the failure twice.
    if (_autoPlayToggle) _autoPlayToggle->SetIsOnWithoutNotify(false);
    return Fail("AutoPlayManager chua duoc khoi tao.");
  }
  autoPlay->OnAutoPlayChanged(on, true);
  Tell("AutoPlay (Event Only): {0}", on ? "ON" : "OFF");
}

void RuntimeAccountTool::ToggleDebugOverlay() {
  // The exchange returns the old value and leaves true, so StartOverlay is called only the first
  // time. The overlay is then looked up each time, since it may be absent.
  if (!std::exchange(isOverlayStarted_, true)) DebugOverlay::StartOverlay();
  const auto overlay = DebugOverlay::Instance();
  if (!overlay) return Fail("{0} khong the khoi tao.", DebugOverlay::Name);
  // The panel's state decides, not the trigger's. If the panel was closed by its own button, the
  // next call shows it again; trigger and panel are then switched together.
  const bool shows = !overlay->IsPanelShown();
  overlay->SetTriggerEnabled(shows);
  shows ? overlay->ShowPanel() : overlay->HidePanel();
  Tell("{0}: {1}", DebugOverlay::Name, shows ? "ON" : "OFF");
}

void RuntimeAccountTool::OnDebugOverlayToggleChanged(bool on) {
  const auto overlay = DebugOverlay::Instance();
  // Switching off when there is no overlay, or when its panel is already closed, does nothing;
  // toggling then would open the panel.
  if (on || (overlay && overlay->IsPanelShown())) ToggleDebugOverlay();
}

}  // namespace game

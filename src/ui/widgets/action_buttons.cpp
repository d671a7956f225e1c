/*
 * Binds buttons to their actions. ButtonBase takes the button beside it if none is set and
 * subscribes the virtual OnButtonClicked on creation, so a subclass only says what a click does.
 * HideLayerButton runs WayOut's sound and haptic before it closes anything, and the store button
 * hides the topmost screen after it has tried its addresses.
 */
#include "ui/widgets/action_buttons.h"

#include "config/assets/economy_assets.h"
#include "core/sound_manager.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "ui/layer_manager.h"
#include "ui/vibration_service.h"

COMPONENT(game::WayOut)
COMPONENT(game::HideLayerButton)
COMPONENT(game::CloseLastGroupLayerButton)
COMPONENT(game::GoToStoreButton)

namespace game {

void ButtonBase::OnChecked() {
  if (!button) button = Get<Button>();
}
void ButtonBase::OnCreated() {
  if (button) button->onClick.Add(this, &ButtonBase::OnButtonClicked);
}

static bool IsBackground(const Ref<Button>& button) { return button && button->Look() == StateLook::None; }

void WayOut::OnButtonClicked() {
  if (!IsBackground(button)) return;  // others have senses of their own
  SoundManager::Play(AudioClipName::ButtonClose);
  VibrationService::Haptic(HapticType::LightImpact);
}

void HideLayerButton::OnButtonClicked() {
  const auto layers = LayerManager::Instance();
  const Ref<LayerBase> own = Owner().GetInParents<LayerBase>();
  // A thumb that steered lands on what came up by itself.
  if (IsBackground(button) && own && !own->HasHadTimeToSee()) return;
  WayOut::OnButtonClicked();
  // A set layerType wins over the screen around the button. With None, or without a layer manager,
  // the button closes its own screen; outside of any screen nothing closes.
  if (layers && layerType != LayerType::None)
    layers->HideLayer(layerType);
  else if (own)
    own->Close();
}

void CloseLastGroupLayerButton::OnButtonClicked() {
  if (const auto layers = LayerManager::Instance()) layers->HideLastLayer();
}

// Turns an exception into a logged false, so that GotoStore can go on to the web address.
static bool TryOpen(const std::string& address) {
  try {
    Device::OpenAddress(address);
    return true;
  } catch (const std::exception& error) {
    Log::Warning("[GoToStoreButton] {0}", error.what());
    return false;
  }
}

void GoToStoreButton::GotoStore() {
  const std::string package = Device::PackageName();
  if (TryOpen("market://details?id=" + package)) return;
  const std::string web = Deployment::Get("StoreAddress");  // where the device has no store
  if (!web.empty()) TryOpen(web + "/store/apps/details?id=" + package);
}

void GoToStoreButton::OnButtonClicked() {
  // The topmost screen is hidden even if neither address opened.
  GotoStore();
  if (const auto layers = LayerManager::Instance()) layers->HideLastLayer();
}

}  // namespace game

#include "ui/widgets/button_senses.h"

#include "core/sound_manager.h"
#include "engine/base/register.h"

COMPONENT(game::SoundUIElement)
COMPONENT(game::ButtonVibration)

namespace game {

void SoundUIElement::OnPointerUp(Touch&) {
  if (const auto sounds = SoundManager::Instance()) sounds->PlayOneShot(ClipName);
}

void ButtonVibration::OnChecked() {
  if (!Button) Button = Get<engine::Button>();
}
void ButtonVibration::OnEnabled() {
  if (Button) Button->onClick.Add(this, &ButtonVibration::OnClick);
}
void ButtonVibration::OnDisabled() {
  if (Button) Button->onClick.Remove(this, &ButtonVibration::OnClick);
}
void ButtonVibration::OnClick() {
  VibrationService::Haptic(OverridePresetVibration ? hapticType : HapticType::LightImpact);
}

}  // namespace game

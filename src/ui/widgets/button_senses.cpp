/*
 * Answers clicks with a sound or a vibration. With a Button, ClickSense listens to its onClick
 * from OnEnabled to OnDisabled; without one it relies on the pointer's click.
 */
#include "ui/widgets/button_senses.h"

#include "core/sound_manager.h"
#include "engine/base/register.h"

COMPONENT(game::SoundUIElement)
COMPONENT(game::ButtonVibration)

namespace game {

void ClickSense::OnChecked() {
  if (!Button) Button = Get<engine::Button>();
}
void ClickSense::OnEnabled() {
  if (Button) Button->onClick.Add(this, &ClickSense::OnClick);
}
void ClickSense::OnDisabled() {
  if (Button) Button->onClick.Remove(this, &ClickSense::OnClick);
}
void ClickSense::OnPointerClick(Touch&) {
  const Ref<Selectable> element = Get<Selectable>();
  // With a Button, onClick already leads to OnClick, and answering here too would play it twice.
  if (!Button && (!element || element->IsUsable())) OnClick();
}

void SoundUIElement::OnClick() { SoundManager::Play(ClipName); }
void ButtonVibration::OnClick() {
  VibrationService::Haptic(OverridePresetVibration ? hapticType : HapticType::LightImpact);
}

}  // namespace game

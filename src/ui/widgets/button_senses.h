// Buttons that are heard and felt.
#pragma once
#include "config/assets/economy_assets.h"
#include "core/prelude.h"
#include "engine/screen/button.h"
#include "ui/vibration_service.h"

namespace game {

// Sounds when the finger is lifted.
class SoundUIElement : public Component, public ReleaseHandler {
 public:
  void OnPointerUp(Touch&) override;

 private:
  AudioClipName ClipName{};
  DESCRIBE(SoundUIElement, ClipName)
};

class ButtonVibration : public Component {
 public:
  void OnChecked() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnClick();
  Ref<engine::Button> Button;
  bool OverridePresetVibration = false;  // else it is a light tap
  HapticType hapticType = HapticType::LightImpact;
  DESCRIBE(ButtonVibration, Button, OverridePresetVibration, hapticType)
};

}  // namespace game

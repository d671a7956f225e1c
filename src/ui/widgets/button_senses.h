// Buttons that are heard and felt.
#pragma once
#include "config/assets/economy_assets.h"
#include "core/prelude.h"
#include "engine/screen/button.h"
#include "ui/vibration_service.h"

namespace game {

// Answers a click on the element beside it, when that can be used. A finger that only scrolls a list clicks nothing.
class ClickSense : public Component, public ClickHandler {
 public:
  void OnChecked() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(Touch&) override;

 protected:
  virtual void OnClick() = 0;
  Ref<engine::Button> Button;  // none for a tab or a switch
  DESCRIBE(ClickSense, Button)
};

class SoundUIElement : public ClickSense {
  void OnClick() override;
  AudioClipName ClipName{};
  DESCRIBE_MORE(SoundUIElement, ClickSense, ClipName)
};

class ButtonVibration : public ClickSense {
  void OnClick() override;
  bool OverridePresetVibration = false;  // else it is a light tap
  HapticType hapticType = HapticType::LightImpact;
  DESCRIBE_MORE(ButtonVibration, ClickSense, OverridePresetVibration, hapticType)
};

}  // namespace game

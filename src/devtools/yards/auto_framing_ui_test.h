// A button that lets the character play by itself without counting the time. For developers: see the training yard.
#pragma once
#include "core/prelude.h"
#include "engine/screen/button.h"

namespace game {

class PlayerIdleFarmController;

class AutoFramingUITest final : public Component {
 public:
  void OnStarted() override;

 private:
  void Toggle();
  void ShowToggled(bool isOn, bool) { Show(isOn); }
  void Show(bool isOn);

  Ref<PlayerIdleFarmController> idleFarmController;  // none: the first in the scene
  Ref<Button> autoButton;
  Ref<SceneObject> NormalModeUI, AutoModeUI;  // seen while it is off, and on
  DESCRIBE(AutoFramingUITest, idleFarmController, autoButton, NormalModeUI, AutoModeUI)
};

}  // namespace game

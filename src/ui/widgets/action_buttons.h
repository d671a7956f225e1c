// Buttons that do one thing.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/screen/button.h"
#include "ui/layer_type.h"

namespace game {

class ButtonBase : public Component {
 public:
  virtual void OnButtonClicked() = 0;
  void OnChecked() override;
  void OnCreated() override;

 protected:
  Ref<Button> button;  // the one beside it by default
  DESCRIBE(ButtonBase, button)
};

// Leads out of its screen: the phone's back key presses it. By itself it leaves to the screen what it does. A mere ground
// sounds as a cross does.
class WayOut : public ButtonBase {
 public:
  void OnButtonClicked() override;
};

// Closes the screen that it stands on, or another one.
class HideLayerButton : public WayOut {
 public:
  void OnButtonClicked() override;

 private:
  game::LayerType layerType = game::LayerType::None;
  DESCRIBE_MORE(HideLayerButton, WayOut, layerType)
};

// Closes the topmost screen. Not for screens below the top bar, which would go instead. Nothing in the game uses it
// yet.
class CloseLastGroupLayerButton : public ButtonBase {
 public:
  void OnButtonClicked() override;
};

// Opens the game's page in the device's store, and closes the topmost screen.
class GoToStoreButton : public ButtonBase {
 public:
  void OnButtonClicked() override;
  static void GotoStore();
};

}  // namespace game

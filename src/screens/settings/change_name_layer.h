// Another name for the player. The first changes may be free; each makes the next one dearer.
#pragma once
#include <string>

#include "engine/screen/input_field.h"
#include "ui/layer_base.h"

namespace game {

class ChangeNameLayer : public LayerBase {
 public:
  void InitLayer();
  void OnCreated() override;
  static bool IsAllowed(std::string_view name);

 private:
  void OnYesClicked();
  void ExecuteRename(const std::string& name);

  Ref<InputField> nameInput;
  Ref<Text> costText;
  Ref<SceneObject> costIcon;  // while it costs gems
  Ref<Button> yesButton;
  DESCRIBE_MORE(ChangeNameLayer, LayerBase, nameInput, costText, costIcon, yesButton)
  int cost_ = 0;  // in gems, as it was shown
};

}  // namespace game

// Another name for the player. The first changes may be free; each makes the next one dearer.
#pragma once
#include <string>

#include "engine/screen/input_field.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class ChangeNameLayer : public LayerBase {
 public:
  void InitLayer();
  void OnCreated() override;

 private:
  void OnYesClicked(int price);
  void ExecuteRename(const std::string& name, int price);

  Ref<InputField> nameInput;
  Ref<PriceButton> yesButton;
  DESCRIBE_MORE(ChangeNameLayer, LayerBase, nameInput, yesButton)
};

}  // namespace game

// The one question of the whole game: yes or no, or only an answer that it was read.
#pragma once
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"
#include "ui/layer_data.h"

namespace game {

class ConfirmationLayer : public LayerBase {
 public:
  void InitLayer(const ConfirmationLayerData& data);
  void HideLayer() override;
  Ref<RectTransform> YesButtonRect() const;  // for tutorials to point at

  void OnYesButtonClicked() { HandleAction(question_.OnYes); }
  void OnNoButtonClicked() { HandleAction(question_.OnNo); }
  // Closing is the harmless answer.
  void OnCloseButtonClicked() {
    HandleAction(question_.Mode == ConfirmationLayerMode::OK ? question_.OnYes : question_.OnNo);
  }
  void OnCreated() override;

 private:
  void HandleAction(std::function<void()> action);
  Ref<Button> yesButton, noButton, closeButton;
  Ref<Text> contentText;
  Ref<SceneObject> yesLabel, okLabel;  // on the yes button: an answer, or only that it was read
  DESCRIBE_MORE(ConfirmationLayer, LayerBase, yesButton, noButton, closeButton, contentText, yesLabel, okLabel)
  ConfirmationLayerData question_;
  double shownAt_ = 0;
};

}  // namespace game

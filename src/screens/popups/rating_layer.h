// Asks for a rating in the device's store.
#pragma once
#include "ui/layer_base.h"

namespace game {

class RatingLayer : public LayerBase {
 public:
  void InitLayer() {}
  void OnCreated() override;

 private:
  void OnRateClicked();
  Ref<Button> button;
  DESCRIBE_MORE(RatingLayer, LayerBase, button)
};

}  // namespace game

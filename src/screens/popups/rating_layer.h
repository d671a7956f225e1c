// Asks for a rating in the device's store.
#pragma once
#include "ui/layer_base.h"

namespace game {

class RatingLayer : public LayerBase {
 public:
  static constexpr const char* ShownKey = "Rating_Shown";  // 1: the player went there, and is not asked again

  void InitLayer() {}
  void OnCreated() override;

 private:
  void OnRateClicked();
  Ref<Button> button;
  DESCRIBE_MORE(RatingLayer, LayerBase, button)
};

}  // namespace game

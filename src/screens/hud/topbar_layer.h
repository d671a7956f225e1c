// What the player can spend, above the other screens. So far the gems.
#pragma once
#include "engine/screen/text.h"
#include "ui/layer_base.h"

namespace game {

class TopbarLayer : public LayerBase {
 public:
  void InitLayer() { RefreshGems(); }
  void RegisterEvents() override;
  void UnRegisterEvents() override;

 private:
  void RefreshGems();
  Ref<Text> gemText;
  DESCRIBE_MORE(TopbarLayer, LayerBase, gemText)
};

}  // namespace game

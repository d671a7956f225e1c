// What the player can spend, above the other screens. So far the gems.
#pragma once
#include "core/game_events.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"

namespace game {

class TopbarLayer : public LayerBase {
 public:
  void InitLayer() { RefreshGems(); }
  void RegisterEvents() override { Listen(GameEvents::OnGemChange, &TopbarLayer::RefreshGems); }

 private:
  void RefreshGems();
  Ref<Text> gemText;
  DESCRIBE_MORE(TopbarLayer, LayerBase, gemText)
};

}  // namespace game

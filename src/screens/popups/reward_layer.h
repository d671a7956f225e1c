// "You got": what the player has just been given. Granting it is the work of whoever opens it.
#pragma once
#include "engine/screen/layout.h"
#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"

namespace game {

class RewardLayer : public LayerBase {
 public:
  void InitLayer(const std::vector<RewardItem>& rewards);  // while it is open: instead of what it shows
  void HideLayer() override;

 private:
  void FitRoom();
  Ref<RewardGroupUI> runtimeRewardGroup;
  Ref<LayoutElement> room;  // through which they are seen
  float largestRoom = 1200;
  DESCRIBE_MORE(RewardLayer, LayerBase, runtimeRewardGroup, room, largestRoom)
};

}  // namespace game

// "You got": what the player has just been given. Granting it is the work of whoever opens it. Who is given more meanwhile
// sees that next.
#pragma once
#include <deque>

#include "engine/screen/layout.h"
#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"

namespace game {

class RewardLayer : public LayerBase {
 public:
  void InitLayer(const std::vector<RewardItem>& rewards);
  void ShowNext(const std::vector<RewardItem>& rewards) { waiting_.push_back(rewards); }  // while it is open
  void HideLayer() override;

 private:
  void FitRoom();
  void GoOn();
  Ref<RewardGroupUI> runtimeRewardGroup;
  Ref<LayoutElement> room;  // through which they are seen
  float largestRoom = 1200;
  DESCRIBE_MORE(RewardLayer, LayerBase, runtimeRewardGroup, room, largestRoom)
  std::deque<std::vector<RewardItem>> waiting_;
};

}  // namespace game

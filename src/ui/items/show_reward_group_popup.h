// A bubble that tells what a chest would bring.
#pragma once
#include "ui/items/reward_group_ui.h"

namespace game {

class ShowRewardGroupPopup : public Component {
 public:
  void Show(const std::vector<RewardItem>& rewards) {
    if (rewards.empty()) return;
    Owner().SetActive(true);
    _rewardGroupUI->SetRewards(rewards);
  }
  void Hide() { Owner().SetActive(false); }

 private:
  Ref<RewardGroupUI> _rewardGroupUI;
  DESCRIBE(ShowRewardGroupPopup, _rewardGroupUI)
};

}  // namespace game

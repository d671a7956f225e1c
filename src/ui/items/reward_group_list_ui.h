// Lists of rewards below each other, as many as the template has rows:
//
//   list->SetRewardGroups({firstPlace, secondPlace});
#pragma once
#include "ui/items/reward_group_ui.h"

namespace game {

class RewardGroupListUI : public Component {
 public:
  void SetRewardGroups(const std::vector<std::vector<RewardItem>>& groups);
  void Clear() { SetRewardGroups({}); }

 private:
  std::vector<Ref<RewardGroupUI>> rewardGroups;
  bool hideRootWhenEmpty = false;
  DESCRIBE(RewardGroupListUI, rewardGroups, hideRootWhenEmpty)
};

}  // namespace game

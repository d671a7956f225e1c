// The lobby's strip of milestones: the lowest that can be claimed, or the floor of the next one; and the way to all.
#pragma once
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"

namespace game {

struct TowerMilestoneRewardConfig;

class MileStoneTowerClimbing : public Component {
 public:
  void Setup() { RefreshUI(); }

  void OnCreated() override;

 private:
  void RefreshUI();
  void OnClaimClicked();
  void ShowMilestone();

  Ref<RewardGroupUI> _rewardGroupUI;
  Ref<Button> _claimButton;
  Ref<Button> _milestoneButton;  // opens the list
  Ref<Text> nextFloor;           // while there is nothing to claim
  DESCRIBE(MileStoneTowerClimbing, _rewardGroupUI, _claimButton, _milestoneButton, nextFloor)
};

}  // namespace game

// A chest that a game mode pays once its player has got so far. A touch tells what is in it.
//
//   chest->SetData({.Picture = ..., .Points = "1.5K", .Rewards = milestone.Rewards, .IsReady = isReached && !isClaimed});
#pragma once
#include <string>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/items/show_reward_group_popup.h"

namespace game {

struct MilestoneChest {
  Ref<Sprite> Picture;  // absent: as it was
  std::string Points;   // that it takes
  RewardItems Rewards;
  bool IsReady = false;  // it glows and shakes
};

class RewardMilestone : public Component {
 public:
  void SetData(const MilestoneChest& chest);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnMilestoneButtonClicked();
  void HideReward();
  Task<> ShakeRoutine();

  Ref<Button> _milestoneButton;
  Ref<Image> _chestImage, _glowImage;
  Ref<Text> _pointText;
  Ref<ShowRewardGroupPopup> _rewardContainer;
  DESCRIBE(RewardMilestone, _milestoneButton, _chestImage, _glowImage, _pointText, _rewardContainer)
  RewardItems rewards_;
  bool isReady_ = false;
  Routine shake_;
};

}  // namespace game

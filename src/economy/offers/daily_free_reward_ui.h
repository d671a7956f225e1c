// The gift of the day: what is in it, and a button, or how long it is until the next one.
#pragma once
#include "engine/base/task.h"
#include "ui/items/reward_group_ui.h"

namespace game {

class DailyFreeRewardUI : public Component {
 public:
  void OnCreated() override { claimButton->onClick.Add(this, &DailyFreeRewardUI::OnClaimClicked); }
  void OnEnabled() override;

 private:
  Task<> KeepFresh();  // days change while one looks
  void RefreshUI();
  void OnClaimClicked();

  std::vector<RewardItem> rewards;
  Ref<RewardGroupUI> rewardGroupUI;
  Ref<Button> claimButton;
  Ref<SceneObject> claimedGo;
  Ref<Text> timerText;
  DESCRIBE(DailyFreeRewardUI, rewards, rewardGroupUI, claimButton, claimedGo, timerText)
};

}  // namespace game

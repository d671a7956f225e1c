// A row or grid of rewards:
//
//   rewards->SetRewards(mail.Rewards);     // again at any time: the last list counts
//
// The template places one cell or more; a longer list gets copies of the first. They pop in one after another.
#pragma once
#include <vector>

#include "engine/base/tween.h"
#include "ui/items/reward_item_ui.h"

namespace game {

class RewardGroupUI : public Component {
 public:
  void SetRewards(const std::vector<RewardItem>& rewards);
  void Clear() { SetRewards({}); }
  void FlyToTheirPlaces() const;  // those that can be seen: as they leave the player's eyes he sees where they go

  void OnEnabled() override;
  void OnDestroyed() override { StopMotions(); }

 private:
  void MakeCells(size_t count);
  void ShowAtOnce();
  Task<> AppearInTurn();
  void PopIn(const Ref<RewardItemUI>& cell);
  void StopMotions();

  std::vector<Ref<RewardItemUI>> rewardItems;
  bool hideGroupWhenEmpty = true;
  bool useAnimation = true;
  float initialDelay = 0, delayBetweenRewards = 0.1f, popInDuration = 0.5f;
  float flashDuration = 0.5f, flashMaxAlpha = 1;
  DESCRIBE(RewardGroupUI, rewardItems, hideGroupWhenEmpty, useAnimation, initialDelay, delayBetweenRewards,
           popInDuration, flashDuration, flashMaxAlpha)

  size_t count_ = 0;          // of the rewards it shows
  bool isAppearing_ = false;  // not all of them are there yet
  Routine appearing_;
  std::vector<TweenHandle> popIns_;
};

}  // namespace game

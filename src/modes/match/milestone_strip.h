// The chests of a game mode side by side, three to a page, for its lobby and its end screen.
//
//   strip->ShowMilestones(chests, lastReached);     on the page where that one is
//   strip->ShowMilestones(others);                  on the same page, if there are as many
#pragma once
#include <vector>

#include "modes/match/reward_milestone.h"

namespace game {

class MilestoneStrip : public Component {
 public:
  void ShowMilestones(std::vector<MilestoneChest> milestones);
  void ShowMilestones(std::vector<MilestoneChest> milestones, size_t inView);

  void OnCreated() override;

 private:
  void UpdateMilestoneDisplay();
  void OnMilestoneLeftButtonClicked();
  void OnMilestoneRightButtonClicked();
  size_t PageCount() const { return (milestones_.size() + _milestones.size() - 1) / _milestones.size(); }

  std::vector<Ref<RewardMilestone>> _milestones;  // a page
  Ref<Button> _milestoneLeftButton, _milestoneRightButton;
  DESCRIBE(MilestoneStrip, _milestones, _milestoneLeftButton, _milestoneRightButton)
  std::vector<MilestoneChest> milestones_;
  size_t page_ = 0;
};

}  // namespace game

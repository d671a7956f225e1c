/*
 * Shows a long list of chests through a fixed row of widgets, one page at a time. New data and
 * both arrows end in UpdateMilestoneDisplay, which works out everything visible from milestones_
 * and page_. The row must hold at least one widget, since its size is the divisor for pages.
 */
#include "modes/match/milestone_strip.h"

#include <algorithm>

#include "engine/base/register.h"

COMPONENT(game::MilestoneStrip)

namespace game {

void MilestoneStrip::OnCreated() {
  _milestoneLeftButton->onClick.Add(this, &MilestoneStrip::OnMilestoneLeftButtonClicked);
  _milestoneRightButton->onClick.Add(this, &MilestoneStrip::OnMilestoneRightButtonClicked);
}

void MilestoneStrip::ShowMilestones(std::vector<MilestoneChest> milestones, size_t inView) {
  // With three widgets, index 7 gives page 2.
  page_ = inView / _milestones.size();
  ShowMilestones(std::move(milestones));
}

void MilestoneStrip::ShowMilestones(std::vector<MilestoneChest> milestones) {
  milestones_ = std::move(milestones);
  UpdateMilestoneDisplay();
}

void MilestoneStrip::UpdateMilestoneDisplay() {
  const size_t pages = PageCount();
  // An empty list has no pages; counting it as one keeps the unsigned subtraction from wrapping.
  page_ = std::min(page_, std::max(pages, size_t{1}) - 1);
  for (size_t place = 0; place < _milestones.size(); ++place) {
    const size_t number = page_ * _milestones.size() + place;
    _milestones[place]->Owner().SetActive(number < milestones_.size());
    if (number < milestones_.size()) _milestones[place]->SetData(milestones_[number]);
  }
  _milestoneLeftButton->Owner().SetActive(page_ > 0);
  _milestoneRightButton->Owner().SetActive(page_ + 1 < pages);
}

void MilestoneStrip::OnMilestoneLeftButtonClicked() {
  // Page 0 hides this button, which keeps the unsigned page_ from wrapping.
  --page_;
  UpdateMilestoneDisplay();
}
void MilestoneStrip::OnMilestoneRightButtonClicked() {
  ++page_;
  UpdateMilestoneDisplay();
}

}  // namespace game

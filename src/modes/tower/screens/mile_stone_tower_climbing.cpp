/*
 * Keeps the lobby's milestone strip in step with the tower's progress. RefreshUI works out
 * everything from the current milestone states, so it is run again after a claim and when the full
 * list closes.
 */
#include "modes/tower/screens/mile_stone_tower_climbing.h"

#include "config/records/tower.h"
#include "engine/base/register.h"
#include "modes/tower/tower_floors.h"
#include "modes/tower/tower_milestones.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::MileStoneTowerClimbing)

namespace game {
namespace {

// The rewards may come in any order. For floors 30, 10 and 20 with only 10 claimed and the others
// claimable, 30 is taken, 10 is skipped for its state, and 20 replaces 30. The result is null when
// no milestone has the state.
const TowerMilestoneRewardConfig* Lowest(Tower::MilestoneState state) {
  const TowerMilestoneRewardConfig* lowest = nullptr;
  for (const TowerMilestoneRewardConfig& milestone : Tower::Rules().MilestoneRewards) {
    const bool isLower = !lowest || milestone.MilestoneFloor < lowest->MilestoneFloor;
    if (isLower && Tower::StateOfMilestone(milestone.MilestoneFloor) == state) lowest = &milestone;
  }
  return lowest;
}

}  // namespace

void MileStoneTowerClimbing::OnCreated() {
  if (_claimButton) _claimButton->onClick.Add(this, &MileStoneTowerClimbing::OnClaimClicked);
  if (_milestoneButton) _milestoneButton->onClick.Add(this, &MileStoneTowerClimbing::ShowMilestone);
}

void MileStoneTowerClimbing::RefreshUI() {
  const TowerMilestoneRewardConfig* const ready = Lowest(Tower::MilestoneState::Claimable);
  // When all are claimed, both pointers are null, and the rewards, the button and the floor text
  // are all empty or hidden.
  const TowerMilestoneRewardConfig* const next = ready ? nullptr : Lowest(Tower::MilestoneState::Locked);
  _rewardGroupUI->SetRewards(ready ? ready->Rewards : RewardItems());
  _claimButton->Owner().SetActive(ready != nullptr);
  nextFloor->Owner().SetActive(next != nullptr);
  if (next) nextFloor->SetText(TextUtility::GetI2Format("ui_floor", next->MilestoneFloor));
}

void MileStoneTowerClimbing::OnClaimClicked() {
  // The milestone is looked up again at the click and not remembered from the last refresh.
  if (const TowerMilestoneRewardConfig* const ready = Lowest(Tower::MilestoneState::Claimable))
    Tower::ClaimMilestone(*ready);
  RefreshUI();
}

void MileStoneTowerClimbing::ShowMilestone() {
  // The strip may be gone by the time the list closes, so the callback holds a Ref and tests it.
  const Ref<MileStoneTowerClimbing> self = this;
  LayerManager::Instance()->ShowMileStoneLayer([self] {
    if (self) self->RefreshUI();
  });
}

}  // namespace game

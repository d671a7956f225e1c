/*
 * Lists the tower's milestones and lets the player claim them row by row. InitLayer makes one
 * record per configured milestone, holding its floor, and the scroll list hands the records to
 * MileStoneElement cells. A cell looks up rewards and state by that floor whenever it is drawn or
 * clicked, so the records never go stale after a claim.
 */
#include "modes/tower/screens/mile_stone_tower_layer.h"

#include "config/config_holder.h"
#include "config/records/tower.h"
#include "engine/base/register.h"
#include "modes/tower/tower_milestones.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"

COMPONENT(game::MileStoneTowerLayer)
COMPONENT(game::MileStoneElement)

namespace game {

void MileStoneTowerLayer::InitLayer(std::function<void()> onHideLayer) {
  // The callback is registered before the rows are built; the lobby's strip uses it to refresh
  // itself.
  CallOnceHidden(std::move(onHideLayer));
  const float height = _recyclerScroll->GetHeightData(CellType::MileStoneElement);
  std::vector<RecyclerRow> rows;
  for (const TowerMilestoneRewardConfig& milestone : Config().GetAllTowerMilestoneRewardConfigs())
    rows.push_back(std::make_shared<MileStoneElementData>(milestone.MilestoneFloor, height));
  _recyclerScroll->Initialize(std::move(rows));
  _recyclerScroll->JumpToIndex(0);
}

void LayerManager::ShowMileStoneLayer(Callback onHideLayer) {
  Open<MileStoneTowerLayer>(LayerType::MileStoneTower, std::move(onHideLayer));
}

// ---- a row ----

void MileStoneElement::OnCreated() { _claimButton->onClick.Add(this, &MileStoneElement::ClaimMilestone); }

void MileStoneElement::SetData(const IRecyclerData& row) {
  // The row must be a MileStoneElementData, as the cast is not checked; its Id is the milestone's
  // floor. The click handler reads this field too, so it follows the cell to a new row.
  milestoneFloor_ = static_cast<const MileStoneElementData&>(row).Id;
  SetupUI();
}

void MileStoneElement::SetupUI() {
  const TowerMilestoneRewardConfig* const milestone = Config().GetTowerMilestoneRewardConfig(milestoneFloor_);
  const Tower::MilestoneState state = Tower::StateOfMilestone(milestoneFloor_);
  _floorText->SetText(TextUtility::GetI2Format("ui_floor", milestoneFloor_));
  if (milestone) _rewardGroupUI->SetRewards(milestone->Rewards);
  // The state's number is the index of the picture; a state beyond the end of the list leaves the
  // picture as it is.
  if (const auto look = static_cast<size_t>(state); look < _sprites.size()) _image->SetSprite(_sprites[look]);
  // The button stays visible in the other states and only stops reacting.
  _claimButton->SetInteractable(state == Tower::MilestoneState::Claimable);
  claimedObject->SetActive(state == Tower::MilestoneState::Claimed);
}

void MileStoneElement::ClaimMilestone() {
  if (const TowerMilestoneRewardConfig* const milestone = Config().GetTowerMilestoneRewardConfig(milestoneFloor_))
    Tower::ClaimMilestone(*milestone);
  // The state is read again after the claim, which changes the picture, the button and the claimed
  // mark together.
  SetupUI();
}

}  // namespace game

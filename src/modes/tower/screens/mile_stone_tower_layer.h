// All milestones of the tower, and what each of them brings.
#pragma once
#include <functional>
#include <vector>

#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

// The screen holds no milestone state itself; it only fills the scroll list each time it is
// opened.
class MileStoneTowerLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer);

 private:
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  DESCRIBE_MORE(MileStoneTowerLayer, LayerBase, _recyclerScroll)
};

// One cell of the list, which can be given another row at any time, so all it shows is derived
// from milestoneFloor_.
class MileStoneElement : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;
  void OnCreated() override;

 private:
  void SetupUI();
  void ClaimMilestone();

  Ref<Text> _floorText;
  Ref<RewardGroupUI> _rewardGroupUI;
  Ref<Image> _image;
  // The order must match the values of Tower::MilestoneState.
  std::vector<Ref<Sprite>> _sprites;  // locked, claimable, claimed
  Ref<Button> _claimButton;
  Ref<SceneObject> claimedObject;
  DESCRIBE(MileStoneElement, _floorText, _rewardGroupUI, _image, _sprites, _claimButton, claimedObject)
  int milestoneFloor_ = 0;
};

}  // namespace game

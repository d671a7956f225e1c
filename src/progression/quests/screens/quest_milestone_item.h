// A chest on the bar of activity points. While it is touched it tells what it holds; once it is reached it shakes until
// it is claimed.
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/button.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/items/show_reward_group_popup.h"

namespace game {

class RepeatedQuests;
struct MilestoneChestVisual;
struct MilestoneRewardData;

class QuestMilestoneItemUI : public Component {
 public:
  void Setup(int index, bool isDaily);
  void RefreshState(float visualPoints);  // the points that the bar shows

  void OnCreated() override;
  void OnEnabled() override;

 private:
  enum class State { Locked, Claimable, Claimed };
  const MilestoneRewardData* Milestone() const;
  void ShowChest(State state) const;
  void Shake(bool shakes);
  Task<> ShakeTask();
  void OnClaimClicked();
  void OnButtonSelected();
  void OnButtonDeselected() { _rewardPopup->Hide(); }

  Ref<Text> _pointsText;
  Ref<Image> _chestIcon;
  Ref<SceneObject> _glowVFX;
  Ref<Button> _claimBtn;
  Ref<ShowRewardGroupPopup> _rewardPopup;
  DESCRIBE(QuestMilestoneItemUI, _pointsText, _chestIcon, _glowVFX, _claimBtn, _rewardPopup)
  int milestoneIndex_ = -1;
  bool isDaily_ = true, isShaking_ = false;
  Routine shake_;
};

}  // namespace game

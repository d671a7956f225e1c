// What one can do in the boss raid in a season, and what it brings.
#pragma once
#include <functional>
#include <vector>

#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

struct BossRaidMissionConfig;

class BossRaidMissionLayer : public LayerBase {
 public:
  // Builds the list anew on each opening; onHideLayer runs once the page is hidden.
  void InitLayer(std::function<void()> onHideLayer);
  // Static, so that the lobby can ask for its mark without this page being open.
  static bool HasClaimableMission();

 private:
  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  DESCRIBE_MORE(BossRaidMissionLayer, LayerBase, _recyclerScroll)
};

// One row of the list. SetData can give the same cell another mission, so SetupUI sets everything
// from missionId_.
class MissionElement : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;
  void OnCreated() override;

 private:
  void SetupUI();
  void ClaimReward();

  Ref<RewardGroupUI> _rewardGroup;
  Ref<Button> _claimButton;
  Ref<Image> _buttonImage;
  Ref<Text> _claimText, _progressText, _nameText;
  DESCRIBE(MissionElement, _rewardGroup, _claimButton, _buttonImage, _claimText, _progressText, _nameText)
  int missionId_ = 0;
};

}  // namespace game

// The reward track of the battle pass: a row for each level, with its free and its elite rewards beside the line that
// fills with the player's experience.
#pragma once
#include "core/prelude.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

enum class BattlePassRewardState { Locked, Closed, Claimable, Claimed };  // closed: its level is still ahead

struct RewardRowData {
  int Level = 0;
  BattlePassRewardState FreeState{}, EliteState{};
  RewardItems FreeRewards, EliteRewards;
};

// The signs on the cell of a reward.
class BattlePassRewardItem : public Component {
 public:
  void SetState(BattlePassRewardState state);

 private:
  Ref<SceneObject> lockObject, claimedObject;
  DESCRIBE(BattlePassRewardItem, lockObject, claimedObject)
};

class RewardRowUI : public Component, public IGridItem<RewardRowData> {
 public:
  void SetData(const RewardRowData& row) override;
  void OnCreated() override;

 private:
  void OnFreeClaimClicked() { Claim(false); }
  void OnEliteClaimClicked() { Claim(true); }
  void Claim(bool isElite);

  Ref<RewardGroupUI> freeGroup, eliteGroup;
  Ref<SceneObject> freeClaimableBG, eliteClaimableBG;
  Ref<Button> freeClaimButton, eliteClaimButton;
  Ref<Text> levelText;
  Ref<SceneObject> nodeClosed, nodeClaimable, nodeClaimed;  // on the line, by the state of the free rewards
  DESCRIBE(RewardRowUI, freeGroup, eliteGroup, freeClaimableBG, eliteClaimableBG, freeClaimButton, eliteClaimButton,
           levelText, nodeClosed, nodeClaimable, nodeClaimed)
  RewardRowData row_;
};

class BattlePassVirtualGridScroll : public VirtualGridScroll<RewardRowData, RewardRowUI> {
 public:
  float RowHeight() const { return CellHeight(); }  // with the room below it
  float PaddingTop() const { return paddingTop; }
  Ref<SceneObject> Content() const { return Ref<SceneObject>(content->Owner()); }

 protected:
  int FirstIndexAt(int firstRow) const override { return columns * std::max(firstRow - 1, 0); }  // the one above, too
};

}  // namespace game

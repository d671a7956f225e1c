// Sweeps of the tower: every tenth floor that lies behind the player pays again, for a ticket.
#pragma once
#include "config/records/reward_item.h"
#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class TowerRepeatSweepLayer : public LayerBase {
 public:
  void InitLayer();

  static int GetHighestSweepFloor();  // 0: none yet
  static RewardItems GetSweepRewards(const RewardItems& rewards);
  static bool CanMultiplySweepReward(RewardType rewardType);

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void RefreshUI();
  void RefreshRemainingSweepText();
  void SelectPreviousFloor();
  void SelectNextFloor();
  void SweepSelectedFloor();
  RewardItems RewardsOfSelection() const;

  Ref<Text> _floorText, _remainingSweepText;
  Ref<RewardGroupUI> _rewardGroupUI;
  Ref<Button> _leftButton, _rightButton;
  Ref<PriceButton> _sweepButton;
  DESCRIBE_MORE(TowerRepeatSweepLayer, LayerBase, _floorText, _remainingSweepText, _rewardGroupUI, _leftButton,
                _rightButton, _sweepButton)
  int floor_ = 0, highest_ = 0;
};

}  // namespace game

/*
 * Lets the player choose among the tenth floors behind him and take the rewards of one again for a
 * ticket. InitLayer() starts at the highest, the arrows move floor_ by Step, and RefreshUI()
 * redraws the choice. RewardsOfSelection() feeds the display, the price and the payment, so the
 * three agree. While nothing can be swept floor_ is 0, which gives no rewards and no sale.
 */
#include "modes/tower/screens/tower_repeat_sweep_layer.h"

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/tower.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "modes/match/ticket_deals.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_floors.h"
#include "playerdata/modes/data_manager_tower.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::TowerRepeatSweepLayer)

namespace game {

constexpr int Step = 10;  // floors between two that can be swept

// ---- what it pays ----

int TowerRepeatSweepLayer::GetHighestSweepFloor() { return (Tower::FloorToClimb() - 1) / Step * Step; }

bool TowerRepeatSweepLayer::CanMultiplySweepReward(RewardType rewardType) {
  return TowerClimbingMode::CanApplyRewardBonus(rewardType);
}

RewardItems TowerRepeatSweepLayer::GetSweepRewards(const RewardItems& rewards) {
  const auto& bonuses = Config().BonusMultiplierConfigSO;
  // Without a config, or with a factor of 0, the rewards stay as they are: a quantity of 40
  // becomes 60 at 1.5, but stays 40 at 0.
  const float factor = bonuses ? bonuses->TowerFastSweep : 0;
  RewardItems swept = rewards;
  if (factor > 0)
    for (RewardItem& reward : swept)
      if (CanMultiplySweepReward(reward.RewardType)) reward.Quantity *= factor;
  return swept;
}

RewardItems TowerRepeatSweepLayer::RewardsOfSelection() const {
  // floor_ is the number the player reads, so it is turned into the configured floor before the
  // lookup.
  const FloorData* const floor = floor_ > 0 ? Config().GetFloorData(Tower::RealFloor(floor_)) : nullptr;
  // These are the record's plain rewards: only the sweep factor applies, not the bonus of
  // BuildRewardsWithBonus().
  return floor ? GetSweepRewards(floor->Rewards) : RewardItems();
}

// ---- the screen ----

void TowerRepeatSweepLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(_leftButton, &TowerRepeatSweepLayer::SelectPreviousFloor);
  OnClick(_rightButton, &TowerRepeatSweepLayer::SelectNextFloor);
  _sweepButton->Sells(
      [this] {
        return Price{.Kind = RewardType::TowerTicket,
                     .Amount = 1,
                     .CanBeHad = !RewardsOfSelection().empty() && DataManager::GetTowerRepeatSweepRemaining() > 0};
      },
      [this](const Price&) { SweepSelectedFloor(); });
}

void TowerRepeatSweepLayer::RegisterEvents() {
  Listen(GameEvents::OnTowerTicketChange, &TowerRepeatSweepLayer::RefreshRemainingSweepText);
  Listen(GameEvents::OnDailyWeeklyQuestReset, &TowerRepeatSweepLayer::RefreshRemainingSweepText);  // at midnight
}

void TowerRepeatSweepLayer::InitLayer() {
  // The integer division rounds down to a tenth floor already cleared: with floor 34 ahead, 33 /
  // 10 * 10 is 30. Floor 30 ahead gives 20, and floor 10 gives 0.
  floor_ = highest_ = GetHighestSweepFloor();
  RefreshUI();
}

void TowerRepeatSweepLayer::RefreshUI() {
  // With 30 as the highest, floor 30 has only the left arrow, 20 has both, and 10 only the right
  // one.
  _leftButton->Owner().SetActive(floor_ > Step);
  _rightButton->Owner().SetActive(floor_ < highest_);
  _floorText->SetText(floor_ > 0 ? TextUtility::InCapitals("ui_floor", floor_) : "");
  _rewardGroupUI->SetRewards(RewardsOfSelection());
  RefreshRemainingSweepText();
}

void TowerRepeatSweepLayer::RefreshRemainingSweepText() {
  _remainingSweepText->SetText(SweepsLeft(RewardType::TowerTicket, DataManager::GetTowerRepeatSweepMaxPerDay()));
  _sweepButton->Refresh();
}

void TowerRepeatSweepLayer::SelectPreviousFloor() {
  // The same bounds as for the arrows keep floor_ between 10 and highest_, or at 0 when there is
  // nothing to sweep.
  if (floor_ > Step) floor_ -= Step;
  RefreshUI();
}
void TowerRepeatSweepLayer::SelectNextFloor() {
  if (floor_ < highest_) floor_ += Step;
  RefreshUI();
}

void TowerRepeatSweepLayer::SweepSelectedFloor() {
  SweepForTicket(RewardType::TowerTicket, DataManager::GetTowerRepeatSweepMaxPerDay(), RewardsOfSelection(),
                 GameConstant::tower_repeat_sweep_reward);
  RefreshRemainingSweepText();
}

void LayerManager::ShowTowerRepeatSweepLayer() { Open<TowerRepeatSweepLayer>(LayerType::TowerRepeatSweep); }

}  // namespace game

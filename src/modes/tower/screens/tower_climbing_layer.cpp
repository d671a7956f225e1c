/*
 * Fills the tower's lobby for the floor that comes next and leads on to the mode, the leaderboard,
 * the inventory or the sweeps. InitLayer() picks the floor and hands it to the texts, rewards,
 * damage icons, preview and enter button. Two numbers are at work: the counter that the player
 * reads, and floor_, under which the configured record is found. The enemy preview is created on
 * first use and switched off when the layer hides or the leaderboard or inventory opens.
 */
#include "modes/tower/screens/tower_climbing_layer.h"

#include <algorithm>

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "config/records/tower.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "kinds/leaderboard_type.h"
#include "modes/match/ticket_deals.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_floors.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::TowerClimbingLayer)

namespace game {
namespace {

struct Affinities {
  std::vector<DamageType> boosted, weakened;
};

// What hurts one of them more counts, whoever else resists it.
Affinities AffinitiesOn(const FloorData& floor) {
  Affinities found;
  const auto note = [&found](const StatValue& stat) {
    const DamageType type = InfinityHelper::GetDamageTypeFromResistant(stat.StatType);
    // All base stats pass through here. Those for which the helper names no damage type drop out,
    // and so do resistances of 0.
    if (type == DamageType::None || stat.Value == 0) return;
    // A negative resistance means more damage taken: -0.2 files the type under boosted, 0.2 under
    // weakened.
    std::vector<DamageType>& types = stat.Value < 0 ? found.boosted : found.weakened;
    if (!std::ranges::count(types, type)) types.push_back(type);
  };
  for (const WaveData& wave : floor.Waves)
    for (const WaveEnemyEntry& entry : wave.Enemies)
      if (const EnemyData* const enemy = Config().GetConfig(entry.EnemyId))
        std::ranges::for_each(enemy->BaseStats, note);
  // This has to wait until all enemies are noted. If one has -0.2 against type A, and another 0.1
  // against A and 0.3 against B, weakened first holds A and B and keeps only B.
  std::erase_if(found.weakened, [&found](DamageType type) { return std::ranges::count(found.boosted, type) > 0; });
  return found;
}

}  // namespace

// ---- what it shows ----

void TowerClimbingLayer::OnCreated() {
  LayerBase::OnCreated();
  _enterButton->Sells(
      [this] {
        // BeginFloor() ends the mode when the floor has no record, so the same lookup is made
        // here, ahead of the ticket.
        return Price{
            .Kind = RewardType::TowerTicket, .Amount = 1, .CanBeHad = Config().GetFloorData(floor_) != nullptr};
      },
      [this](const Price&) { EnterMode(); });
  OnClick(_leaderboardButton, &TowerClimbingLayer::ShowLeaderBoard);
  OnClick(_inventoryButton, &TowerClimbingLayer::OnInventoryButtonClicked);
  OnClick(_repeatSweepButton, &TowerClimbingLayer::ShowRepeatSweepLayer);
}

void TowerClimbingLayer::RegisterEvents() {
  Listen(GameEvents::OnTogglePreviewEnemy, &TowerClimbingLayer::TogglePreviewEnemy);
}

void TowerClimbingLayer::InitLayer(std::function<void()> onEnterMode) {
  constexpr int FirstFloorWithSweeps = 11;
  onEnterMode_ = std::move(onEnterMode);
  const int counter = Tower::FloorToClimb();
  floor_ = Tower::RealFloorToClimb();
  const FloorData* const floor = Config().GetFloorData(floor_);

  _floorText->SetText(TextUtility::InCapitals("ui_floor", counter));
  // BeginFloor() raises the rewards with the same function, so the lobby promises what a victory
  // pays.
  _rewardGroupUI->SetRewards(floor ? TowerClimbingMode::BuildRewardsWithBonus(floor->Rewards) : RewardItems());
  SetupResistanceByFloorData(floor);
  TogglePreviewEnemy(true);
  _mileStoneTowerClimbing->Setup();
  _repeatSweepButton->Owner().SetActive(counter >= FirstFloorWithSweeps);
  // The price reads floor_, so the button is refreshed once floor_ is set.
  _enterButton->Refresh();

  const auto player = PlayerInstance::Instance();
  if (player && player->Loadout) player->Loadout->SnapSecondaryWeaponsToPlayer();
}

void TowerClimbingLayer::HideLayer() {
  LayerBase::HideLayer();
  TogglePreviewEnemy(false);
}

void TowerClimbingLayer::TogglePreviewEnemy(bool show) {
  // A request to show counts only while this layer is active, since the event may come when
  // another one is open. A request to hide always passes.
  show = show && LayerManager::Instance()->IsLayerActive(LayerType);
  if (!preview_ && show) preview_ = Instantiate(_enemyPreview)->Get<TowerEnemyPreview>();
  if (!preview_) return;
  preview_->Owner().SetActive(show);
  // The preview object is reused, so it is told the floor each time, as floor_ may have changed
  // since.
  if (show) preview_->ShowPreview(floor_);
}

void TowerClimbingLayer::SetupResistanceByFloorData(const FloorData* floor) const {
  const Affinities affinities = floor ? AffinitiesOn(*floor) : Affinities();
  _boostTypeIcons->Show(affinities.boosted);
  _weakenTypeIcons->Show(affinities.weakened);
}

// ---- what it leads to ----

void TowerClimbingLayer::EnterMode() {
  const bool isEntering =
      EnterForTicket(GameModeType::TowerClimbing, RewardType::TowerTicket, DataManager::ConsumeTowerTicket);
  // The callback runs only after EnterForTicket() has agreed, and it may be empty, as it is after
  // a return from the tower.
  if (isEntering && onEnterMode_) onEnterMode_();
}

void TowerClimbingLayer::ShowLeaderBoard() {
  const auto layers = LayerManager::Instance();
  if (GameConfig::NoInternet()) return layers->ShowFeedbackLayer(TextUtility::GetI2("ui_no_internet"));
  TogglePreviewEnemy(false);
  layers->ShowLeaderBoardLayer(LeaderboardType::FloorTower);  // which calls them back
}

void TowerClimbingLayer::OnInventoryButtonClicked() {
  // The inventory may close after this layer is gone, so the callback checks the reference first.
  const Ref<TowerClimbingLayer> self = this;
  TogglePreviewEnemy(false);
  LayerManager::Instance()->ShowInventoryLayer([self] {
    if (self) self->TogglePreviewEnemy(true);
  });
}

void TowerClimbingLayer::ShowRepeatSweepLayer() { LayerManager::Instance()->ShowTowerRepeatSweepLayer(); }

void LayerManager::ShowTowerModeLayer(Callback onEnterMode) {
  Open<TowerClimbingLayer>(LayerType::TowerClimbingMode, std::move(onEnterMode));
  ShowTopbarLayer();
}

}  // namespace game

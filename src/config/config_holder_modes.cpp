/*
 * Answers for the tower, essence hunt, boss raid and arena. Each mode has one system record,
 * chosen between the sent one and the asset's, from which its other getters take their parts; only
 * the tower's unlock number comes from elsewhere, the opener asset. Two answers are worked out
 * instead of read: the enemies of each floor and the sub-shop of each shop item. Both are built by
 * a function handed to a table in tables_ together with the record in force.
 */
#include <algorithm>

#include "config/assets/opener_assets.h"
#include "config/assets/system_assets.h"
#include "config/config_answers.h"
#include "config/config_tables.h"

namespace game {

// ---- tower ----

const TowerClimbingData* ConfigHolder::GetActiveTowerData() const {
  return Current(remote_->TowerClimbingConfig, TowerClimbingConfigSO, &game::TowerClimbingConfigSO::Data);
}
// Read from the opener asset, so sent tower data does not change it. Boss raid and arena keep
// their number in their own system record.
int ConfigHolder::GetIdBossUnlockTower() const { return OpenerConfigSO ? OpenerConfigSO->BossIdUnlockTower : 0; }
const TowerTicketConfig* ConfigHolder::GetTowerTicketConfig() const {
  const TowerClimbingData* tower = GetActiveTowerData();
  return tower ? &tower->TicketConfig : nullptr;
}
int ConfigHolder::GetTowerRepeatSweepMaxPerDay() const {
  // A negative number in the record counts as 0, so callers never get a limit below zero.
  return std::max(0, NumberOf(GetActiveTowerData(), &TowerClimbingData::RepeatSweepMaxPerDay));
}
int ConfigHolder::GetTowerStartLoop() const {
  const TowerClimbingData* tower = GetActiveTowerData();
  // Without tower data the answer is 1, not the usual 0.
  return tower ? tower->LoopConfig.StartLoopIndex : 1;
}
int ConfigHolder::GetMaxFloorId() const {
  // Starting at 1 makes 1 the answer when there are no floors. It is the highest number, not a
  // count: floors 1, 2 and 5 give 5, so a number below the result need not have a floor.
  int highest = 1;
  for (const FloorData& floor : ListOf(GetActiveTowerData(), &TowerClimbingData::Floors))
    highest = std::max(highest, floor.FloorNumber);
  return highest;
}
const FloorData* ConfigHolder::GetFloorData(int floorNumber) const {
  return tables_->floorByNumber.Find(ListOf(GetActiveTowerData(), &TowerClimbingData::Floors), floorNumber);
}
const std::vector<TowerMilestoneRewardConfig>& ConfigHolder::GetAllTowerMilestoneRewardConfigs() const {
  return ListOf(GetActiveTowerData(), &TowerClimbingData::MilestoneRewards);
}
const TowerMilestoneRewardConfig* ConfigHolder::GetTowerMilestoneRewardConfig(int milestoneFloor) const {
  return tables_->towerMilestoneByFloor.Find(GetAllTowerMilestoneRewardConfigs(), milestoneFloor);
}

// Works out the lists for GetFloorEnemyIdsCache. Floors 1 and 3, where the waves of floor 1 hold
// the enemies 7, 7 and 9, give four entries: 0 and 2 without a value, 1 with 7 and 9, and 3 with
// its own enemies.
static ConfigHolder::FloorEnemyIds EnemiesByFloor(const std::vector<FloorData>& floors) {
  ConfigHolder::FloorEnemyIds byFloor;
  for (const FloorData& floor : floors) {
    // The cast below would turn a negative number into a huge index.
    if (floor.FloorNumber < 0) continue;
    const auto number = static_cast<size_t>(floor.FloorNumber);
    // Only ever grows, so floors may come in any order. The gaps are filled with entries that have
    // no value, which is how a number without a floor is told apart.
    if (number >= byFloor.size()) byFloor.resize(number + 1);
    if (byFloor[number]) continue;  // the first record of a number counts
    // Gives the floor a list even if its waves are empty, so a floor without enemies has an empty
    // list instead of none. The reference holds because byFloor is not resized again before the
    // next floor.
    std::vector<int>& enemies = byFloor[number].emplace();
    // Looks through the list before adding, which keeps the enemies in the order of their first
    // appearance.
    for (const WaveData& wave : floor.Waves)
      for (const WaveEnemyEntry& entry : wave.Enemies)
        if (!std::ranges::count(enemies, entry.EnemyId)) enemies.push_back(entry.EnemyId);
  }
  return byFloor;
}
const ConfigHolder::FloorEnemyIds* ConfigHolder::GetFloorEnemyIdsCache() const {
  const std::vector<FloorData>& floors = ListOf(GetActiveTowerData(), &TowerClimbingData::Floors);
  // The pointer leads into the table in tables_, not to a copy, so callers must not change or free
  // it.
  return floors.empty() ? nullptr : &tables_->enemyIdsByFloor.From(floors, EnemiesByFloor);
}

// ---- essence hunt ----

const EssenceHuntSystemConfig* ConfigHolder::GetEssenceHuntSystemConfig() const {
  return Current(remote_->EssenceHuntSystemConfig, EssenceHuntSystemConfigSO,
                 &game::EssenceHuntSystemConfigSO::EssenceHuntSystemConfig);
}
const EssenceHuntTicketConfig* ConfigHolder::GetEssenceHuntTicketConfig() const {
  return PartOf(GetEssenceHuntSystemConfig(), &EssenceHuntSystemConfig::EssenceHuntTicketConfig);
}

// ---- boss raid ----

const BossRaidSystemConfig* ConfigHolder::GetBossRaidSystemConfig() const {
  return Current(remote_->BossRaidSystemConfig, BossRaidSystemConfigSO,
                 &game::BossRaidSystemConfigSO::BossRaidSystemConfig);
}
const BossRaidTicketConfig* ConfigHolder::GetBossRaidTicketConfig() const {
  return PartOf(GetBossRaidSystemConfig(), &BossRaidSystemConfig::BossRaidTicketConfig);
}
const BossRaidShopConfig* ConfigHolder::GetBossRaidShopConfig() const {
  return PartOf(GetBossRaidSystemConfig(), &BossRaidSystemConfig::BossRaidShopConfig);
}
const std::vector<BossRaidMissionConfig>& ConfigHolder::GetAllMissionConfig() const {
  return ListOf(GetBossRaidSystemConfig(), &BossRaidSystemConfig::Missions);
}
int ConfigHolder::GetIdBossUnlockBossRaid() const {
  return NumberOf(GetBossRaidSystemConfig(), &BossRaidSystemConfig::BossIdUnlock);
}

const BossRaidSeason* ConfigHolder::GetBossRaidSeason(int id) const {
  // The seasons lie two steps down. A missing system record gives no calendar, and a missing
  // calendar gives an empty list to search, so no check is needed here.
  const BossRaidSeasonConfig* calendar = PartOf(GetBossRaidSystemConfig(), &BossRaidSystemConfig::SeasonConfig);
  return tables_->bossRaidSeasonById.Find(ListOf(calendar, &BossRaidSeasonConfig::Seasons), id);
}
const BossRaidMissionConfig* ConfigHolder::GetBossRaidMissionById(int id) const {
  return tables_->bossRaidMissionById.Find(GetAllMissionConfig(), id);
}
const BossRaidSubShopConfig* ConfigHolder::GetBossRaidSubShopConfigById(int id) const {
  return tables_->bossRaidSubShopById.Find(ListOf(GetBossRaidShopConfig(), &BossRaidShopConfig::SubShops), id);
}

using ShopPlaces = std::unordered_map<int, ShopPlace>;  // by the item's Id
// Notes for each item both the item and the sub-shop that sells it, as pointers into the given
// shop, so the map is of use only while that shop lives. If two sub-shops list the same Id, the
// first one wins, because try_emplace leaves an existing entry alone.
static ShopPlaces PlacesOfItems(const BossRaidShopConfig& shop) {
  ShopPlaces places;
  for (const BossRaidSubShopConfig& subShop : shop.SubShops)
    for (const BossRaidShopItem& item : subShop.ShopItems) places.try_emplace(item.Id, ShopPlace{&subShop, &item});
  return places;
}
static const ShopPlace* FindShopItem(const ConfigTables& tables, const BossRaidShopConfig* shop, int itemId) {
  // The table takes the shop by reference, so a missing shop has to be settled first.
  if (!shop) return nullptr;
  // The builder is passed along with the shop, so the places belong to the shop record in force
  // and not to one that a sent record has replaced.
  const ShopPlaces& places = tables.bossRaidShopItemById.From(*shop, PlacesOfItems);
  const auto found = places.find(itemId);
  return found == places.end() ? nullptr : &found->second;
}
const BossRaidShopItem* ConfigHolder::GetBossRaidShopItemById(int id) const {
  // This method and the next read the same entry, so for one Id the item and the sub-shop fit
  // together.
  const ShopPlace* place = FindShopItem(*tables_, GetBossRaidShopConfig(), id);
  return place ? place->item : nullptr;
}
const BossRaidSubShopConfig* ConfigHolder::GetBossRaidSubShopByItemId(int itemId) const {
  const ShopPlace* place = FindShopItem(*tables_, GetBossRaidShopConfig(), itemId);
  return place ? place->shop : nullptr;
}

// ---- arena ----

const ArenaSystemConfig* ConfigHolder::GetArenaSystemConfig() const {
  return Current(remote_->ArenaSystemConfig, ArenaSystemConfigSO, &game::ArenaSystemConfigSO::ArenaSystemConfig);
}
const ArenaTicketConfig* ConfigHolder::GetArenaTicketConfig() const {
  return PartOf(GetArenaSystemConfig(), &ArenaSystemConfig::ArenaTicketConfig);
}
const ArenaShopConfig* ConfigHolder::GetArenaShopConfig() const {
  return PartOf(GetArenaSystemConfig(), &ArenaSystemConfig::ShopConfig);
}
int ConfigHolder::GetIdBossUnlockArena() const {
  // The arena's field is called EnemyIdUnlock, where boss raid has BossIdUnlock; both getters fill
  // the same role for callers.
  return NumberOf(GetArenaSystemConfig(), &ArenaSystemConfig::EnemyIdUnlock);
}

}  // namespace game

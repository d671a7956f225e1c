/*
 * Holds the game modes to their rules: tower, essence hunt, survival, boss raid and arena. Most of
 * the checks look at one record as the walk reaches it; those of a whole system compare parts that
 * lie in different branches, such as points and spawned enemies. Enemies, openers and buffs are
 * looked up in the sets that the constructor filled, so the order of the checks doesn't matter. A
 * broken rule is noted and the check goes on, so one record can give several faults.
 */
#include "config/assets/survival_config.h"
#include "config/check/config_rules.h"
#include "config/records/arena.h"
#include "config/records/boss_raid.h"
#include "config/records/essence_hunt.h"
#include "config/records/tower.h"

namespace game {
namespace {

constexpr int HighestFloor = 10'000;

template <class Row, class Value>
bool Rises(const std::vector<Row>& rows, Value Row::*member) {
  // Equal neighbours pass, and so do lists with fewer than two rows: 5, 5, 8 is fine, while 5, 3
  // is not.
  return std::ranges::is_sorted(rows, {}, member);
}

}  // namespace

void ConfigRules::Check(const OpenerConfigSO& openers) {
  RequireOpener(openers.BossIdUnlockShop);
  RequireOpener(openers.BossIdUnlockTower);
}

// ---- tower ----

void ConfigRules::Check(const TowerClimbingData& tower) {
  RequireAll(tower.Floors);
  RequireWithin(tower.MaxActiveEnemies, 1, MostAtOnce, "MaxActiveEnemies");
  // The loop has to begin no later than the highest floor there is.
  RequireWithin(tower.LoopConfig.StartLoopIndex, 1, config_.GetMaxFloorId(), "StartLoopIndex");
}
void ConfigRules::Check(const FloorData& floor) { RequireWithin(floor.FloorNumber, 1, HighestFloor, "FloorNumber"); }
void ConfigRules::Check(const WaveEnemyEntry& entry) {
  // Needs both an enemy record and a template for modes, so an unknown number can give two faults
  // at once.
  RequireModeEnemy(entry.EnemyId);
  RequireWithin(entry.Count, 1, MostAtOnce, "Count");
  RequireWithin(entry.SpawnPointId, 0, MostAtOnce, "SpawnPointId");
}

// ---- essence hunt ----

void ConfigRules::Check(const EssenceHuntSystemConfig& hunt) {
  RequireAll(hunt.EnemyPoints, hunt.DifficultyConfigs);
  // Points are listed once for the whole hunt, but enemies are named inside each difficulty. That
  // is why this is checked here and not in the checks of difficulties or phases, which don't see
  // the points.
  std::set<int> known;
  for (const EnemyPoint& enemy : hunt.EnemyPoints) known.insert(enemy.Id);
  const auto requirePoints = [&](int id) {
    RequireModeEnemy(id);
    Require(known.contains(id), "enemy {0} is worth no points", id);
  };
  for (const EssenceHuntDifficultyConfig& difficulty : hunt.DifficultyConfigs) {
    for (const EssenceHuntSpawnPhaseConfig& phase : difficulty.SpawnPhases)
      std::ranges::for_each(phase.EnemySpawnIds, requirePoints);
    // A milestone with BossSpawnId 0 or less brings no boss. One that does is held to the same
    // rules as the enemies of the waves.
    for (const EssenceHuntRewardMilestoneConfig& milestone : difficulty.RewardMilestones)
      if (milestone.BossSpawnId > 0) requirePoints(milestone.BossSpawnId);
  }
}
void ConfigRules::Check(const EssenceHuntDifficultyConfig& difficulty) {
  // Phases and milestones are compared each within their own list; their thresholds need not fit
  // together.
  Require(Rises(difficulty.SpawnPhases, &EssenceHuntSpawnPhaseConfig::ScoreThreshold) &&
              Rises(difficulty.RewardMilestones, &EssenceHuntRewardMilestoneConfig::ScoreThreshold),
          "its thresholds don't rise");
}
void ConfigRules::Check(const EssenceHuntSpawnPhaseConfig& phase) {
  RequireWithin(phase.EnemySpawnCountPerOne, 1, MostAtOnce, "EnemySpawnCountPerOne");
  Require(phase.SpawnCooldown > 0, "its waves come all at once");
}

// ---- survival ----

void ConfigRules::Check(const SurvivalConfig& survival) {
  Require(survival.SpawnInterval > 0, "its waves come all at once");
  RequireWithin(survival.MaxActiveEnemies, 1, MostAtOnce, "MaxActiveEnemies");
  for (const StatScalingRule& rule : survival.ScalingRules)
    Require(rule.PeriodSeconds > 0, "{0} grows endlessly at once", NameOf(rule.StatType));
  // The lists are taken by pointer, since a braced list of the vectors themselves would copy all
  // three.
  for (const MapEnemyPool& pool : survival.MapEnemyPools)
    for (const auto* enemies : {&pool.CommonEnemyIds, &pool.EliteEnemyIds, &pool.BossEnemyIds})
      for (const int id : *enemies) RequireModeEnemy(id);
}

// ---- seasons of the boss raid and the arena ----

template <class Calendar>
void ConfigRules::CheckSeasons(const Calendar& calendar) {
  // In seconds, like the durations. A start given in milliseconds, such as 1'700'000'000'000, lies
  // far beyond it and is refused.
  constexpr int64_t Year2200 = 7'258'118'400;
  constexpr int Hour = 3600;
  RequireAll(calendar.Seasons);
  RequireWithin(static_cast<double>(calendar.FirstSeasonStartEpoch), 0, Year2200, "FirstSeasonStartEpoch");
  // A season of 3600 seconds is just long enough, and 3599 is not. A gap of 0 passes: the next
  // season may follow at once.
  for (const auto& season : calendar.Seasons)
    Require(season.Duration >= Hour && season.GapToNextSeason >= 0, "season {0} has no length", season.Id);
}
void ConfigRules::Check(const ArenaSeasonConfig& calendar) { CheckSeasons(calendar); }
void ConfigRules::Check(const BossRaidSeasonConfig& calendar) {
  CheckSeasons(calendar);
  // BossId 0 or less names nobody, and is let through.
  for (const BossRaidSeason& season : calendar.Seasons)
    if (season.BossId > 0) RequireModeEnemy(season.BossId);
}

void ConfigRules::Check(const BossRaidSystemConfig& raid) {
  RequireAll(raid.RewardMilestones, raid.TimeMilestoneConfigs, raid.Missions);
  // Walk doesn't enter an empty optional, so CheckSeasons would never run for a missing calendar
  // and nothing else here would tell.
  Require(raid.SeasonConfig.has_value(), "it has no seasons");
  RequireOpener(raid.BossIdUnlock);
  RequireWithin(raid.BuffChoiceCount, 1, MostAtOnce, "BuffChoiceCount");
  // Shared by all sub-shops, so item 4 in one and item 4 in another are a fault, just like two in
  // the same shop.
  std::set<int> items;
  if (raid.BossRaidShopConfig)
    for (const BossRaidSubShopConfig& shop : raid.BossRaidShopConfig->SubShops)
      for (const BossRaidShopItem& item : shop.ShopItems)
        Require(items.insert(item.Id).second, "shop item {0} is there twice", item.Id);
}
void ConfigRules::Check(const BossRaidTimeMilestoneConfig& milestone) {
  // Only rarities that can come up need a buff; a rate of 0 or less asks for none.
  for (const RarityRate& rate : milestone.RarityRates)
    Require(rate.Rate <= 0 || buffs_.contains(rate.Rarity), "there is no {0} buff", NameOf(rate.Rarity));
}

void ConfigRules::Check(const ArenaSystemConfig& arena) {
  RequireAll(arena.RankConfigs);
  // As with the raid, a missing calendar has to be told here, because its own check is never
  // called.
  Require(arena.SeasonConfig.has_value(), "it has no seasons");
  RequireOpener(arena.EnemyIdUnlock);
}
void ConfigRules::Check(const ArenaCompetitorConfig& opponents) {
  RequireWithin(opponents.NumberOfCompetitors, 1, MostAtOnce, "NumberOfCompetitors");
}

}  // namespace game

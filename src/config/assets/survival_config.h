// The survival mode: endless waves that grow stronger the longer the player lives.
#pragma once
#include <string>
#include <vector>

#include "config/assets/hero_match.h"
#include "config/records/enemies.h"
#include "config/records/reward_item.h"
#include "config/records/stat_bonus.h"

namespace game {

struct RaritySpawnSetting {
  float Weight = 0;                // among the three kinds, at each spawn
  int MinCount = 0, MaxCount = 0;  // enemies that come then
  DESCRIBE(RaritySpawnSetting, Weight, MinCount, MaxCount)
};

struct MapEnemyPool {
  int MapLevel = 1;  // the map stage from which they come
  std::string MapName;
  std::vector<int> CommonEnemyIds, EliteEnemyIds, BossEnemyIds;
  DESCRIBE(MapEnemyPool, MapLevel, MapName, CommonEnemyIds, EliteEnemyIds, BossEnemyIds)
};

// What a stat of new enemies gains with every full period of the run.
struct StatScalingRule {
  float PeriodSeconds = 30;
  game::StatType StatType = game::StatType::MaxHealth;
  StatModifierType ModifierType = StatModifierType::PercentAdd;
  float ValueIncrease = 0.05f;
  DESCRIBE(StatScalingRule, PeriodSeconds, StatType, ModifierType, ValueIncrease)
};

struct TimeMilestoneReward {
  float MilestoneSeconds = 0;
  RewardItems Rewards;
  DESCRIBE(TimeMilestoneReward, MilestoneSeconds, Rewards)
};

class SurvivalConfig {
 public:
  float SpawnInterval = 1;    // seconds
  int MaxActiveEnemies = 50;  // bosses come beyond it
  RaritySpawnSetting CommonSetting{70, 2, 5}, EliteSetting{25, 1, 3}, BossSetting{5, 1, 1};
  std::vector<MapEnemyPool> MapEnemyPools;
  std::vector<StatScalingRule> ScalingRules;
  std::vector<TimeMilestoneReward> TimeRewards;
  HeroMatch Match;
  DESCRIBE(SurvivalConfig, SpawnInterval, MaxActiveEnemies, CommonSetting, EliteSetting, BossSetting, MapEnemyPools,
           ScalingRules, TimeRewards, Match)

  EnemyType RarityAt(float percent) const;  // Normal, Elite or Boss: their weights share 0 to 100 in this order
  const RaritySpawnSetting& SettingOf(EnemyType rarity) const;
  // Of all pools up to the level; whoever is in several comes more often. There are no mini-bosses.
  std::vector<int> GetUnlockedEnemyIds(EnemyType rarity, int currentLevel) const;
};

}  // namespace game

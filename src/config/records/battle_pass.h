// The battle pass: seasons that follow one another for ever, their reward levels and tasks.
#pragma once
#include <string>
#include <vector>

#include "config/records/quests.h"
#include "config/records/reward_item.h"

namespace game {

struct BattlePassCommonConfig {
  int RequiredBiomeID = 0;  // 0 or less: no requirement
  int RequiredDaysPlayed = 0;
  int RenewNoDuplicateCount = 3;
  int RenewGemCost = 50;
  int NoviceResetTimeSeconds = 3600;
  int MasterResetTimeSeconds = 7200;
  int HeroicResetTimeSeconds = 14400;
  float bonusExpPercent = 25;
  float GemCostPerExp = 2;
  DESCRIBE(BattlePassCommonConfig, RequiredBiomeID, RequiredDaysPlayed, RenewNoDuplicateCount, RenewGemCost,
           NoviceResetTimeSeconds, MasterResetTimeSeconds, HeroicResetTimeSeconds, bonusExpPercent, GemCostPerExp)
};

struct BattlePassLevelConfig {
  int ExpRequired = 0;
  RewardItems FreeRewards;
  RewardItems EliteRewards;
  DESCRIBE(BattlePassLevelConfig, ExpRequired, FreeRewards, EliteRewards)
};

struct BattlePassTaskConfig {
  int TaskID = 0;  // below 2000 novice, below 3000 master, from there on heroic
  game::QuestType QuestType{};
  std::vector<int> TargetRegionIDs;  // none: any
  int TargetBiomeID = 0;             // -1: any
  int TargetCount = 0;
  int ExpReward = 0;
  DESCRIBE(BattlePassTaskConfig, TaskID, QuestType, TargetRegionIDs, TargetBiomeID, TargetCount, ExpReward)
};

// What one tier of players sees of a season.
struct BattlePassData {
  int TierID = 1;
  int ElitePassIapId = 0;
  std::vector<BattlePassLevelConfig> Levels;
  std::vector<BattlePassTaskConfig> NoviceTasks, MasterTasks, HeroicTasks;
  DESCRIBE(BattlePassData, TierID, ElitePassIapId, Levels, NoviceTasks, MasterTasks, HeroicTasks)
};

struct BattlePassSeasonGroup {
  int SeasonGroupID = 0;
  std::string GroupName;
  int SeasonDuration = 0;  // seconds
  int GapToNextSeason = 0;
  std::vector<BattlePassData> Tiers;
  DESCRIBE(BattlePassSeasonGroup, SeasonGroupID, GroupName, SeasonDuration, GapToNextSeason, Tiers)
};

}  // namespace game

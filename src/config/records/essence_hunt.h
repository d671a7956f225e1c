// The essence hunt: points for kills against the clock, in four difficulties.
#pragma once
#include <optional>
#include <vector>

#include "config/records/mode_economy.h"
#include "config/records/reward_item.h"
#include "kinds/game_difficulty.h"

namespace game {

enum class MilestoneType { None = 0, Wood = 1, Iron = 2, Bronze = 3, Silver = 4, Gold = 5, Diamond = 6 };
DESCRIBE_ENUM(MilestoneType, None, Wood, Iron, Bronze, Silver, Gold, Diamond)

struct EssenceHuntTicketConfig : ModeTicketConfig {
  // Adds no field of its own: the limits and the gem cost come from the base. Being a separate
  // type, it can be passed as a ModeTicketConfig by reference, but not the other way round.
  DESCRIBE_MORE(EssenceHuntTicketConfig, ModeTicketConfig)
};

struct EnemyPoint {
  int Id = 0;
  int Point = 0;
  DESCRIBE(EnemyPoint, Id, Point)
};

// Carries no number of its own: its place in SpawnPhases and its threshold tell it from its
// neighbours.
struct EssenceHuntSpawnPhaseConfig {
  int ScoreThreshold = 0;
  std::vector<int> EnemySpawnIds;
  int EnemySpawnCountPerOne = 0;  // enemies a wave
  float SpawnCooldown = 0;        // seconds from wave to wave
  DESCRIBE(EssenceHuntSpawnPhaseConfig, ScoreThreshold, EnemySpawnIds, EnemySpawnCountPerOne, SpawnCooldown)
};

struct EssenceHuntRewardMilestoneConfig {
  // Starts as None, the enumerator with the value 0.
  MilestoneType Type{};
  int ScoreThreshold = 0;
  int BossSpawnId = 0;  // guards the milestone; below 1: nobody
  RewardItems Rewards;
  DESCRIBE(EssenceHuntRewardMilestoneConfig, Type, ScoreThreshold, BossSpawnId, Rewards)
};

struct EssenceHuntDifficultyConfig {
  GameDifficulty Type{};
  int TimeLimit = 0;  // seconds
  // 1 is the neutral factor for both scales, so the defaults change nothing.
  float StatsScale = 1;
  float RewardsScale = 1;
  std::vector<EssenceHuntSpawnPhaseConfig> SpawnPhases;  // by rising threshold, as the milestones
  std::vector<EssenceHuntRewardMilestoneConfig> RewardMilestones;
  DESCRIBE(EssenceHuntDifficultyConfig, Type, TimeLimit, StatsScale, RewardsScale, SpawnPhases, RewardMilestones)
};

struct EssenceHuntSystemConfig {
  float InitialWaitTime = 0;  // seconds
  float BossSpawnWaitTime = 0;
  float DelayBetweenEnemies = 0;
  // Empty is not the same as a ticket record full of zeros: test it before reading through it. The
  // type needs game:: because the field has the same name and would otherwise change its meaning
  // inside the struct.
  std::optional<game::EssenceHuntTicketConfig> EssenceHuntTicketConfig;
  std::vector<EnemyPoint> EnemyPoints;
  std::vector<EssenceHuntDifficultyConfig> DifficultyConfigs;
  int RepeatSweepMaxPerDay = 2;
  DESCRIBE(EssenceHuntSystemConfig, InitialWaitTime, BossSpawnWaitTime, DelayBetweenEnemies, EssenceHuntTicketConfig,
           EnemyPoints, DifficultyConfigs, RepeatSweepMaxPerDay)
};

}  // namespace game

// Tower climbing: floors of timed waves, endless by repeating the last of them with stronger enemies.
#pragma once
#include <vector>

#include "config/records/reward_item.h"

namespace game {

inline constexpr int TowerGuardian = 25;  // the enemy whose fall opens it

struct WaveEnemyEntry {
  int EnemyId = 0;
  int SpawnPointId = 0;
  float SpawnDelay = 0;  // seconds into the wave
  int Count = 1;
  DESCRIBE(WaveEnemyEntry, EnemyId, SpawnPointId, SpawnDelay, Count)
};

struct WaveData {
  int WaveIndex = 0;
  std::vector<WaveEnemyEntry> Enemies;
  float TimeLimit = 0;              // seconds until the enemies grow stronger; 0 or less: never
  float TimeoutBuffMultiplier = 2;  // by how much
  DESCRIBE(WaveData, WaveIndex, Enemies, TimeLimit, TimeoutBuffMultiplier)
};

struct FloorData {
  int FloorNumber = 0;
  std::vector<WaveData> Waves;
  RewardItems Rewards;
  RewardItems AdsRewards;
  DESCRIBE(FloorData, FloorNumber, Waves, Rewards, AdsRewards)
};

// Enemy strength on the floors StartFloor to EndFloor; beyond all ranges it grows by the steps.
struct TowerPowerMultiplierConfig {
  int StartFloor = 0, EndFloor = 0;
  float HpMultiplier = 0, DamageMultiplier = 0;
  float HpMultiplierStep = 0, DamageMultiplierStep = 0;
  DESCRIBE(TowerPowerMultiplierConfig, StartFloor, EndFloor, HpMultiplier, DamageMultiplier, HpMultiplierStep,
           DamageMultiplierStep)
};

struct TowerMilestoneRewardConfig {
  int MilestoneFloor = 0;
  RewardItems Rewards;
  DESCRIBE(TowerMilestoneRewardConfig, MilestoneFloor, Rewards)
};

struct TowerTicketConfig {
  int MaxTicketFreePerDay = 3;
  int MaxRewardAdsPerDay = 0;  // 0 or less: no limit, as below
  int MaxRewardBuyGemX5PerDay = 0;
  int MaxRewardBuyGemX10PerDay = 0;
  int GemCostPerTicket = 5;
  int GemCostPerRevive = 10;
  DESCRIBE(TowerTicketConfig, MaxTicketFreePerDay, MaxRewardAdsPerDay, MaxRewardBuyGemX5PerDay,
           MaxRewardBuyGemX10PerDay, GemCostPerTicket, GemCostPerRevive)
};

struct TowerLoopConfig {
  int StartLoopIndex = 50;
  DESCRIBE(TowerLoopConfig, StartLoopIndex)
};

struct TowerClimbingData {
  float StartDelay = 2;  // seconds
  float FloorTransitionDelay = 3;
  float WaveTransitionDelay = 2;
  int MaxActiveEnemies = 30;
  float SpawnRandomRadiusMin = 1, SpawnRandomRadiusMax = 3;
  TowerTicketConfig TicketConfig;
  TowerLoopConfig LoopConfig;
  std::vector<FloorData> Floors;
  std::vector<TowerPowerMultiplierConfig> PowerMultipliers;
  std::vector<TowerMilestoneRewardConfig> MilestoneRewards;
  int RepeatSweepMaxPerDay = 2;
  DESCRIBE(TowerClimbingData, StartDelay, FloorTransitionDelay, WaveTransitionDelay, MaxActiveEnemies,
           SpawnRandomRadiusMin, SpawnRandomRadiusMax, TicketConfig, LoopConfig, Floors, PowerMultipliers,
           MilestoneRewards, RepeatSweepMaxPerDay)
};

}  // namespace game

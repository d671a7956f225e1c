// The battle pass: levels that are reached by finishing tasks, each with a free and an elite reward. A slot has one
// task at a time: 0 and 1 a novice or a master task, 2 a heroic one.
//
// The record belongs to a season. The first look at it in the next one puts a new record in its place.
#pragma once
#include <span>
#include <vector>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct BattlePassSaveData;
struct BattlePassTaskConfig;
struct BattlePassTaskSaveData;

namespace DataManager {

Saved<BattlePassSaveData> GetOrCreateBattlePassData();  // none without a player
int GetUserTierID();                                    // which of the season's tiers the player sees

// ---- levels: 0 when a season begins ----
int GetBattlePassMaxLevel();
int GetBattlePassExpRequired(int level);  // what leads on from there
bool AddBattlePassExp(int amount);        // whether that reached a new level

bool IsBattlePassFreeLevelClaimed(int level), IsBattlePassEliteLevelClaimed(int level);
bool TryClaimBattlePassFreeReward(int level), TryClaimBattlePassEliteReward(int level);  // and pay it
bool HasClaimableBattlePassLevel();

// ---- tasks; categories are 0 novice, 1 master, 2 heroic ----
int GetBattlePassTaskCategory(int taskId);
const std::vector<BattlePassTaskConfig>* GetBattlePassTaskPool(int category);  // none outside a season
const BattlePassTaskConfig* GetBattlePassTaskConfig(int taskId);
Saved<BattlePassTaskSaveData> GetBattlePassTaskBySlot(int slotIndex), GetBattlePassTaskByTaskId(int taskId);

// The slot's task; a new one, other than the excluded, when there is none. None when no task suits.
Saved<BattlePassTaskSaveData> EnsureBattlePassTaskAssignedForSlot(int slotIndex, int excludeTaskId = -1);
// Those of the pool that are not excluded, lie in none of the regions, and in no later biome.
std::vector<const BattlePassTaskConfig*> BuildEligible(const std::vector<BattlePassTaskConfig>& pool,
                                                       std::span<const int> excludedTaskIds,
                                                       std::span<const int> activeRegionIds,
                                                       std::span<const int> recentRegionIds, int highestBiomeId);
int PickNoviceOrMasterType();  // by chance, with a master task after too many novice ones

bool IncrementBattlePassTaskProgress(int taskId, int targetCount, int expReward,
                                     int amount);  // whether it is complete now
int GetBattlePassTaskExp(int taskId);              // what it pays: novice and master tasks with a bonus
bool TryClaimBattlePassTaskReward(int taskId);
bool HasClaimableBattlePassTask();

// ---- another task in place of one: some time after its claim, or at once, free once a day or for gems ----
int GetBattlePassResetSeconds(int category);
void CheckAndAutoRenewExpiredTasks();
bool HasUsedFreeRenewToday();
void MarkFreeRenewUsedToday();
bool CanRenewBattlePassTaskFree(int taskId);
bool RenewBattlePassTask(int taskId, bool useGem);  // false, and nothing paid, when no other task suits

}  // namespace DataManager
}  // namespace game

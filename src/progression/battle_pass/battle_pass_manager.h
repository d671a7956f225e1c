// The battle pass as its screen and the HUD see it, and what kills do for its tasks. A season begins and ends by game
// time: OnBattlePassSeasonChanged tells of both.
//
//   const auto pass = BattlePassManager::Instance();
//   if (pass->ClaimFreeReward(3)) ...                 // pays, and tells OnBattlePassRewardClaimed
//
// What the player has of it is kept by playerdata/quests/data_manager_battle_pass.h.
// Nothing in the game calls GetNextLevel and GetExpProgressPercent yet.
#pragma once
#include "core/mono_singleton.h"
#include "engine/base/task.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "progression/quests/quest_deeds.h"
#include "progression/records/battle_pass_quest_type.h"

namespace game {

class BattlePassManager : public MonoSingleton<BattlePassManager>, public IDeedCounter {
 public:
  static constexpr int SlotCount = 3;  // for tasks; the last one is for heroic ones

  bool IsBattlePassUnlocked() const;
  bool HasAnyClaimable() const;          // a reward of a reached level, or of a task
  void TryTrackStartBattlePass() const;  // reports that the player can see the season, once in each

  // ---- the season; none runs in the pause before the next one, or while the server's time isn't known ----
  bool IsSeasonExpired() const;
  int GetSeasonRemainingSeconds() const;
  Saved<BattlePassSaveData> GetBattlePassState() const { return DataManager::GetOrCreateBattlePassData(); }

  // ---- levels: 0 when a season begins ----
  int GetCurrentLevel() const;
  int GetNextLevel() const;
  int GetMaxLevel() const { return DataManager::GetBattlePassMaxLevel(); }
  bool IsAtTheTop() const { return GetCurrentLevel() >= GetMaxLevel(); }
  int GetCurrentExp() const;
  int GetExpRequiredForNextLevel() const { return DataManager::GetBattlePassExpRequired(GetCurrentLevel()); }
  float GetExpProgressPercent() const;
  int GetMissingExpForNextLevel() const;  // 0 at the top
  int GetBuyLevelGemCost() const;         // of what is missing
  bool TryBuyNextLevelWithGem();

  bool IsFreeLevelClaimed(int level) const { return DataManager::IsBattlePassFreeLevelClaimed(level); }
  bool IsEliteLevelClaimed(int level) const { return DataManager::IsBattlePassEliteLevelClaimed(level); }
  bool ClaimFreeReward(int level) { return DataManager::TryClaimBattlePassFreeReward(level); }
  bool ClaimEliteReward(int level) { return DataManager::TryClaimBattlePassEliteReward(level); }

  // ---- tasks ----
  void FillSlots();  // both of these
  void CheckAndAutoRenewExpiredTasks() { DataManager::CheckAndAutoRenewExpiredTasks(); }
  void EnsureTasksAssigned();  // one in each slot
  Saved<BattlePassTaskSaveData> GetActiveTask(int slot) const { return DataManager::GetBattlePassTaskBySlot(slot); }
  const BattlePassTaskConfig* GetTaskConfig(int taskId) const { return DataManager::GetBattlePassTaskConfig(taskId); }
  BattlePassQuestType GetTaskCategory(int taskId) const;
  int GetTaskExp(int taskId) const { return DataManager::GetBattlePassTaskExp(taskId); }
  int GetTaskRenewCooldownRemaining(int taskId) const;  // seconds until another task follows a claimed one
  bool ClaimTaskReward(int taskId) { return DataManager::TryClaimBattlePassTaskReward(taskId); }
  bool CanRenewTaskFree(int taskId) const { return DataManager::CanRenewBattlePassTaskFree(taskId); }
  bool RenewTask(int taskId, bool useGem) { return DataManager::RenewBattlePassTask(taskId, useGem); }

  void UpdateProgressByType(QuestType questType, int regionId, int mapId, int count) override;

 protected:
  void OnInstanceCreated() override;

 private:
  void OnPlayerLogin();
  Task<> WatchSeason();
};

}  // namespace game

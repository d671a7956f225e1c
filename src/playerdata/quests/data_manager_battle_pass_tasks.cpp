// The tasks of the battle pass: how they are drawn, worked on, claimed and replaced.
#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/battle_pass.h"
#include "core/game_events.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// The values double as indexes into the table of pools in GetBattlePassTaskPool, so their order
// must match it.
enum Category { Novice, Master, Heroic };
constexpr int HeroicSlot = 2;

using TaskPool = std::vector<BattlePassTaskConfig>;
using Tasks = SavedList<Saved<BattlePassTaskSaveData>>;

// Returns a copy, so that zeros can stand in when there is no configuration. With them no task
// expires in IsExpired and GetBattlePassTaskExp adds no bonus.
BattlePassCommonConfig CommonConfig() {
  const BattlePassCommonConfig* config = Config().GetBattlePassCommonConfig();
  return config ? *config
                : BattlePassCommonConfig{.RenewGemCost = 0,
                                         .NoviceResetTimeSeconds = 0,
                                         .MasterResetTimeSeconds = 0,
                                         .HeroicResetTimeSeconds = 0,
                                         .bonusExpPercent = 0};
}

// Refers to the list inside the record, so a later Assign changes what the caller sees.
const Tasks& ActiveTasks() {
  static const Tasks none;
  const Saved<BattlePassSaveData> pass = DataManager::GetOrCreateBattlePassData();
  return pass ? pass->ActiveTasks : none;
}

// ---- drawing a task ----

// After five novice tasks in a row a master task follows, and once that has happened often enough, two.
bool IsMasterDue(BattlePassSaveData& pass) {
  // A master task still owed comes before all other rules and is used up by this call.
  if (pass.PendingForcedMasterCount > 0) return --pass.PendingForcedMasterCount, true;
  if (pass.NoviceMasterPickCount < 3 || pass.NoviceStreak < 5) return false;
  // The threshold is drawn once and then kept in the record.
  if (pass.PityDoubleMasterThreshold < 1) pass.PityDoubleMasterThreshold = Random::Between(3, 5);
  // With a threshold of 3, the first three triggers give one master task each. The fourth and
  // later ones also leave one pending, so the next pick is a master task too.
  if (++pass.PityTriggerCount > pass.PityDoubleMasterThreshold) pass.PendingForcedMasterCount = 1;
  return true;
}

// False when either side is empty: a task without regions passes the region checks, and an empty
// list of regions switches such a check off.
bool ShareAny(std::span<const int> some, std::span<const int> others) {
  return std::ranges::any_of(some, [&](int id) { return Contains(others, id); });
}

// What the other slots hold is never drawn, and their regions and the latest ones are avoided as far as possible.
const BattlePassTaskConfig* DrawTask(int slotIndex, int excludeTaskId) {
  // Needs a player, which the callers have made sure of. For the slots other than the heroic one,
  // choosing the category already moves the pick counters, even if no task is found afterwards.
  const TaskPool* pool =
      DataManager::GetBattlePassTaskPool(slotIndex == HeroicSlot ? Heroic : DataManager::PickNoviceOrMasterType());
  if (!pool) return nullptr;
  std::vector<int> excluded{excludeTaskId}, activeRegions;
  // The slot's own task is not excluded here. A caller that insists on a different one passes its
  // ID as excludeTaskId.
  for (const auto& task : ActiveTasks())
    if (task && task->SlotIndex != slotIndex) excluded.push_back(task->TaskID);
  // The regions of the excluded tasks are avoided too, including those of excludeTaskId when it
  // has a configuration.
  for (const int id : excluded)
    if (const BattlePassTaskConfig* task = DataManager::GetBattlePassTaskConfig(id))
      activeRegions.insert(activeRegions.end(), task->TargetRegionIDs.begin(), task->TargetRegionIDs.end());

  // Biomes up to one below the map stage are open, but at least the first: stages 1 and 2 both
  // give 1, stage 5 gives 4.
  const int highestBiome = std::max(DataManager::PlayerData->MapStage - 1, 1);
  const std::span<const int> recent = DataManager::GetOrCreateBattlePassData()->RecentRegionIds;
  const auto find = [&](std::span<const int> active, std::span<const int> latest) {
    return DataManager::BuildEligible(*pool, excluded, active, latest, highestBiome);
  };
  auto candidates = find(activeRegions, recent);
  // With recent regions 4, 7, 9 the tries avoid all three, then 7 and 9, then only 9, then none of
  // them.
  for (size_t left = recent.size(); candidates.empty() && left > 0;)
    candidates = find(activeRegions, recent.last(--left));  // the oldest is forgiven first
  // The last resort drops the regions of the active tasks as well. Excluded IDs and the biome
  // limit still hold, so there may be no candidate even now.
  if (candidates.empty()) candidates = find({}, {});
  return candidates.empty() ? nullptr : Random::Pick(candidates);
}

// Puts the task into the slot and remembers its regions for later draws. Needs a player, as the
// record is used without a check.
Saved<BattlePassTaskSaveData> Assign(const BattlePassTaskConfig& task, int slotIndex) {
  BattlePassSaveData& pass = *DataManager::GetOrCreateBattlePassData();
  auto& recent = pass.RecentRegionIds;
  recent.insert(recent.end(), task.TargetRegionIDs.begin(), task.TargetRegionIDs.end());
  const auto remembered = static_cast<size_t>(std::max(CommonConfig().RenewNoDuplicateCount, 0));
  // The limit counts regions, not tasks, and the oldest go first: with a limit of 4, three stored
  // regions and two new ones lose the first. A limit of 0 empties the list.
  if (recent.size() > remembered) recent.erase(recent.begin(), recent.end() - static_cast<long>(remembered));

  // Removing whatever held the slot, before the new task is added, keeps it to one task per slot.
  // Empty entries go at the same time.
  std::erase_if(pass.ActiveTasks, [&](const auto& old) { return !old || old->SlotIndex == slotIndex; });
  DataManager::SavePlayerDataByCooldown();
  return pass.ActiveTasks.emplace_back(BattlePassTaskSaveData{.TaskID = task.TaskID, .SlotIndex = slotIndex});
}

// A task claimed at 1000 with a wait of 600 expires from 1600 on. A wait of 0 means it is never
// replaced by time. A task that the season's pools don't know is left to
// EnsureBattlePassTaskAssignedForSlot.
bool IsExpired(const BattlePassTaskSaveData& task, int64_t now) {
  const int wait = DataManager::GetBattlePassResetSeconds(DataManager::GetBattlePassTaskCategory(task.TaskID));
  return task.IsClaimed && task.ClaimedTimestamp > 0 && wait > 0 && task.ClaimedTimestamp + wait <= now &&
         DataManager::GetBattlePassTaskConfig(task.TaskID);
}

}  // namespace

// ---- looking up ----

int DataManager::GetBattlePassTaskCategory(int taskId) {
  // The category lies in the ID itself: 1999 is novice, 2000 to 2999 master, 3000 and up heroic.
  // Anything lower, negative IDs included, counts as novice.
  return taskId >= 3000 ? Heroic : taskId >= 2000 ? Master : Novice;
}

const std::vector<BattlePassTaskConfig>* DataManager::GetBattlePassTaskPool(int category) {
  constexpr TaskPool BattlePassData::*Pools[] = {&BattlePassData::NoviceTasks, &BattlePassData::MasterTasks,
                                                 &BattlePassData::HeroicTasks};
  const BattlePassData* season = Config().GetBattlePassData();
  // The category is checked before it is used as an index, and the result points into the
  // configuration.
  return season && category >= Novice && category <= Heroic ? &(season->*Pools[category]) : nullptr;
}

// Searches only the pool that the ID's range names, so a task listed in a pool of another category
// is not found.
const BattlePassTaskConfig* DataManager::GetBattlePassTaskConfig(int taskId) {
  const TaskPool* pool = GetBattlePassTaskPool(GetBattlePassTaskCategory(taskId));
  if (!pool) return nullptr;
  const auto found = std::ranges::find(*pool, taskId, &BattlePassTaskConfig::TaskID);
  return found == pool->end() ? nullptr : &*found;
}

Saved<BattlePassTaskSaveData> DataManager::GetBattlePassTaskBySlot(int slotIndex) {
  return Find(ActiveTasks(), &BattlePassTaskSaveData::SlotIndex, slotIndex);
}
Saved<BattlePassTaskSaveData> DataManager::GetBattlePassTaskByTaskId(int taskId) {
  return Find(ActiveTasks(), &BattlePassTaskSaveData::TaskID, taskId);
}

// ---- drawing ----

std::vector<const BattlePassTaskConfig*> DataManager::BuildEligible(const std::vector<BattlePassTaskConfig>& pool,
                                                                    std::span<const int> excludedTaskIds,
                                                                    std::span<const int> activeRegionIds,
                                                                    std::span<const int> recentRegionIds,
                                                                    int highestBiomeId) {
  // The results point into the pool, which must outlive them. An empty list of regions lifts that
  // restriction.
  std::vector<const BattlePassTaskConfig*> eligible;
  for (const BattlePassTaskConfig& task : pool)
    if (task.TargetBiomeID <= highestBiomeId && !Contains(excludedTaskIds, task.TaskID) &&
        !ShareAny(task.TargetRegionIDs, activeRegionIds) && !ShareAny(task.TargetRegionIDs, recentRegionIds))
      eligible.push_back(&task);
  return eligible;
}

int DataManager::PickNoviceOrMasterType() {
  const Saved<BattlePassSaveData> pass = GetOrCreateBattlePassData();
  if (!pass) return Novice;
  // Call this once per draw: each call counts as a pick and moves the streak. The count goes up
  // before IsMasterDue reads it.
  ++pass->NoviceMasterPickCount;
  // If a master task is due, chance isn't asked; otherwise it is even. After five novice tasks in
  // a row the sixth pick is therefore a master task, and the streak starts again from 0.
  const bool isNovice = !IsMasterDue(*pass) && Random::Value() < 0.5f;
  pass->NoviceStreak = isNovice ? pass->NoviceStreak + 1 : 0;
  SavePlayerDataByCooldown();
  return isNovice ? Novice : Master;
}

Saved<BattlePassTaskSaveData> DataManager::EnsureBattlePassTaskAssignedForSlot(int slotIndex, int excludeTaskId) {
  if (!PlayerData) return nullptr;
  const Saved<BattlePassTaskSaveData> present = GetBattlePassTaskBySlot(slotIndex);
  // A claimed task still holds its slot. One whose ID is unknown to the current season is
  // replaced.
  if (present && GetBattlePassTaskConfig(present->TaskID)) return present;
  const BattlePassTaskConfig* task = DrawTask(slotIndex, excludeTaskId);
  return task ? Assign(*task, slotIndex) : nullptr;
}

// ---- working on a task ----

bool DataManager::IncrementBattlePassTaskProgress(int taskId, int targetCount, int expReward, int amount) {
  const Saved<BattlePassTaskSaveData> task = GetBattlePassTaskByTaskId(taskId);
  // Refusing a completed task keeps its completion from being tracked and announced twice.
  if (!task || task->IsCompleted) return false;
  const int count = SaturatingAdd(task->CurrentCount, amount);
  task->CurrentCount = std::min(count, targetCount);
  // Completion is judged by the sum before capping, while the stored count stops at the target: 8
  // of 10 plus 5 stores 10 and completes. The caller supplies the target; expReward goes only to
  // tracking, as payment waits for the claim.
  task->IsCompleted = count >= targetCount;
  SavePlayerDataByCooldown();
  GameEvents::OnBattlePassTaskProgressUpdated(taskId);
  if (!task->IsCompleted) return false;
  TrackingService::TrackCompleteFeature(GameConstant::FEATURE_BATTLE_PASS, std::to_string(taskId), expReward, "star");
  GameEvents::OnBattlePassTaskCompleted(taskId);
  return true;
}

bool DataManager::HasClaimableBattlePassTask() {
  return std::ranges::any_of(ActiveTasks(),
                             [](const auto& task) { return task && task->IsCompleted && !task->IsClaimed; });
}

int DataManager::GetBattlePassTaskExp(int taskId) {
  const BattlePassTaskConfig* task = GetBattlePassTaskConfig(taskId);
  if (!task) return 0;
  const float bonus = CommonConfig().bonusExpPercent;
  if (GetBattlePassTaskCategory(taskId) == Heroic || bonus <= 0) return task->ExpReward;
  // A bonus of 20 on 50 points pays 60. Halves go to the even number: 25 percent of 10 is 2.5, so
  // 12 is paid.
  return SaturatingAdd(task->ExpReward, RoundHalfToEven(bonus * static_cast<float>(task->ExpReward) / 100));
}

bool DataManager::TryClaimBattlePassTaskReward(int taskId) {
  const Saved<BattlePassTaskSaveData> task = GetBattlePassTaskByTaskId(taskId);
  int64_t now;
  // The time is asked for last, only when the claim is otherwise valid. Without server time the
  // claim fails and nothing changes, since the wait for the next task is counted from this moment.
  if (!task || !GetBattlePassTaskConfig(taskId) || !task->IsCompleted || task->IsClaimed ||
      !TryGetCurrentServerEpoch(now))
    return false;
  task->IsClaimed = true;
  task->ClaimedTimestamp = now;
  const int exp = GetBattlePassTaskExp(taskId);
  // The task is marked as claimed before the experience is added, so handlers of the level events
  // already see it that way.
  AddBattlePassExp(exp);
  SavePlayerDataByCooldown();
  TrackingService::TrackClickEarnRwFeature(GameConstant::FEATURE_BATTLE_PASS, std::to_string(taskId), exp, "star");
  GameEvents::OnBattlePassTaskClaimed(taskId);
  return true;
}

// ---- another task ----

int DataManager::GetBattlePassResetSeconds(int category) {
  const BattlePassCommonConfig config = CommonConfig();
  switch (category) {
    case Novice: return config.NoviceResetTimeSeconds;
    case Master: return config.MasterResetTimeSeconds;
    case Heroic: return config.HeroicResetTimeSeconds;
    default: return 0;
  }
}

void DataManager::CheckAndAutoRenewExpiredTasks() {
  int64_t now;
  if (!PlayerData || !TryGetCurrentServerEpoch(now)) return;
  // Assign removes from and appends to the record's list, so the loop walks a list of its own.
  const Tasks tasks = ActiveTasks();
  for (auto task = tasks.rbegin(); task != tasks.rend(); ++task) {
    if (!*task || !IsExpired(**task, now)) continue;
    // DrawTask reads the record's list afresh, so a task assigned earlier in this loop is excluded
    // for the other slots. When nothing suits, the expired task stays and is tried again on the
    // next call.
    const BattlePassTaskConfig* next = DrawTask((*task)->SlotIndex, -1);
    if (!next) continue;
    Assign(*next, (*task)->SlotIndex);
    GameEvents::OnBattlePassTaskRenewed(next->TaskID);
  }
}

bool DataManager::HasUsedFreeRenewToday() {
  int64_t today;
  const Saved<BattlePassSaveData> pass = GetOrCreateBattlePassData();
  // Counts as used when there is no player or the day can't be told, so a free renewal is never
  // granted on doubt. A stored day later than today counts as used too.
  return !pass || !TryGetToday(today) || pass->FreeRenewClaimDay >= today;
}
void DataManager::MarkFreeRenewUsedToday() {
  int64_t today;
  if (PlayerData && TryGetToday(today)) GetOrCreateBattlePassData()->FreeRenewClaimDay = today;
}
// The ID plays no part: the one free renewal a day is shared by all tasks.
bool DataManager::CanRenewBattlePassTaskFree(int) { return !HasUsedFreeRenewToday(); }

bool DataManager::RenewBattlePassTask(int taskId, bool useGem) {
  const Saved<BattlePassTaskSaveData> task = GetBattlePassTaskByTaskId(taskId);
  const auto price = static_cast<float>(CommonConfig().RenewGemCost);
  // Only checks that the renewal can be paid for. Payment follows after a replacement has been
  // found and assigned, so a failed draw costs neither gems nor the free renewal.
  if (!task || !(useGem ? HasEnoughGem(price) : !HasUsedFreeRenewToday())) return false;
  const BattlePassTaskConfig* next = DrawTask(task->SlotIndex, taskId);
  if (!next) return false;
  Assign(*next, task->SlotIndex);
  if (useGem) {
    SpendGem(price, Format("battlepass_reroll_{0}", taskId));
  } else {
    MarkFreeRenewUsedToday();
  }
  GameEvents::OnBattlePassTaskRenewed(next->TaskID);
  return true;
}

}  // namespace game

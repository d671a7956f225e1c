/*
 * Tracks progress and claims for main quests, which last, and for daily and weekly ones, whose
 * records are replaced when a new day or week begins. Main quests are reached through a cache by
 * ID that is built on first use; the other two share helpers that take a Period and search the
 * record's list. Progress runs up to a target given by the caller and sets IsCompleted, after
 * which the normal and VIP rewards are claimed separately. Claiming a quest or milestone here only
 * records it, while a group bonus is also paid. CheckAndResetDailyWeeklyQuests has to create the
 * daily and weekly records before their quests can move.
 */
#include "playerdata/quests/data_manager_quests.h"

#include <algorithm>
#include <unordered_map>

#include "config/config_holder.h"
#include "config/records/quests.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// The map holds handles to the same entries as the record's list, so a change made through it
// reaches the saved data. The handle to the record tells whether the map still fits the current
// player.
struct MainQuestCache {
  Saved<QuestSaveData> quests;  // whose it is
  std::unordered_map<int, Saved<QuestProgressData>> byId;
};
PerRun<MainQuestCache> cache;

const QuestSaveData& MainQuests() {
  static const QuestSaveData none;
  return DataManager::PlayerData && DataManager::PlayerData->MainQuestData ? *DataManager::PlayerData->MainQuestData
                                                                           : none;
}

// Older records don't say that a quest is complete.
bool IsComplete(const QuestProgressData& progress) {
  if (progress.IsCompleted || progress.IsClaimedNormal || progress.IsClaimedVip) return true;
  // A quest that is no longer configured has no target to compare with and counts as incomplete
  // unless a flag says otherwise.
  const QuestData* quest = Config().GetQuestByID(progress.ID);
  return quest && progress.Progress >= quest->TargetCount;
}

const QuestGroupData* FindGroup(int groupId) {
  const auto& groups = Config().GetQuestGroups();
  const auto found = std::ranges::find(groups, groupId, &QuestGroupData::GroupID);
  return found == groups.end() ? nullptr : &*found;
}

// Sets the flag and reports whether it was still unset, so only the first claim of each kind
// succeeds.
bool Claim(QuestProgressData& progress, bool isVip) {
  return !std::exchange(isVip ? progress.IsClaimedVip : progress.IsClaimedNormal, true);
}

}  // namespace

// ---- main quests ----

void DataManager::EnsureMainQuestProgressCache() {
  const Saved<QuestSaveData> quests = PlayerData ? PlayerData->MainQuestData : nullptr;
  // Another record, as after a change of player data, is noticed here and leads to a rebuild.
  // Entries put into the same record's list from elsewhere are not; that takes
  // InvalidateMainQuestProgressCache.
  if (cache->quests == quests) return;
  *cache = {.quests = quests};
  if (!quests) return;
  for (const Saved<QuestProgressData>& progress : quests->Progresses) {
    if (!progress) continue;
    // Writes the derived answer into the entry, so that code further on can rely on IsCompleted
    // alone.
    progress->IsCompleted = IsComplete(*progress);
    // If an ID occurs twice in the list, the later entry wins.
    cache->byId[progress->ID] = progress;
  }
}
void DataManager::InvalidateMainQuestProgressCache() { *cache = {}; }

Saved<QuestProgressData> DataManager::GetOrCreateMainQuestProgress(int questID) {
  EnsureMainQuestProgressCache();
  if (!cache->quests) return nullptr;
  // The lookup inserts an empty handle for an unknown ID, and the reference lets the new entry
  // fill it in place. The same handle then joins the record's list, which keeps both in step.
  Saved<QuestProgressData>& progress = cache->byId[questID];
  if (!progress) {
    progress = QuestProgressData{.ID = questID};
    cache->quests->Progresses.push_back(progress);
  }
  return progress;
}

// True when this call completes the quest. With a target of 4 and progress 3, the call stores 4
// and returns true; the next one finds IsCompleted set and returns false.
bool DataManager::IncrementMainQuestProgress(int questID, int targetCount) {
  const auto quest = GetOrCreateMainQuestProgress(questID);
  if (!quest || (quest->IsClaimedNormal && quest->IsClaimedVip)) return false;
  // Progress can already suffice without the mark, for instance when the caller passes a lower
  // target than before. The first such call still reports completion.
  if (quest->Progress >= targetCount) return !std::exchange(quest->IsCompleted, true);
  ++quest->Progress;
  quest->IsCompleted |= quest->Progress >= targetCount;
  SavePlayerDataByCooldown();
  return quest->Progress >= targetCount;
}

bool DataManager::SetMainQuestProgressToValue(int questID, int currentValue, int targetCount) {
  const auto quest = GetOrCreateMainQuestProgress(questID);
  if (!quest || quest->IsCompleted || (quest->IsClaimedNormal && quest->IsClaimedVip)) return false;
  // Until the quest is complete the value is stored as given: it may fall, and it may exceed the
  // target. Daily and weekly quests differ, as Raise ignores lower values and caps at the target.
  quest->Progress = currentValue;
  quest->IsCompleted = currentValue >= targetCount;
  SavePlayerDataByCooldown();
  return quest->IsCompleted;
}

bool DataManager::TryClaimMainQuestReward(int questID, bool isVip) {
  const auto quest = GetOrCreateMainQuestProgress(questID);
  if (!quest || !Claim(*quest, isVip)) return false;
  SavePlayerDataByCooldown();
  return true;
}

bool DataManager::IsQuestVipUnlocked(int questID) {
  const int group = Config().GetQuestGroupID(questID);
  // A negative group means that the quest belongs to none.
  return group >= 0 && IsMainQuestGroupVipUnlocked(group);
}

bool DataManager::IsMainQuestGroupVipUnlocked(int groupID) {
  return Contains(MainQuests().VipUnlockedGroupIds, groupID);
}

bool DataManager::IsGroupAllQuestsCompleted(int groupID) {
  const QuestGroupData* group = FindGroup(groupID);
  // The check for an empty group is needed because all_of is true for no elements, which would
  // make its bonus claimable. Asking also creates entries for quests not yet begun.
  return group && !group->Quests.empty() && std::ranges::all_of(group->Quests, [](const QuestData& quest) {
           const auto progress = GetOrCreateMainQuestProgress(quest.ID);
           return progress && progress->IsCompleted;
         });
}

bool DataManager::IsGroupBonusClaimed(int groupID) { return Contains(MainQuests().ClaimedGroupBonusIds, groupID); }
bool DataManager::CanClaimGroupBonus(int groupID) {
  return !IsGroupBonusClaimed(groupID) && IsGroupAllQuestsCompleted(groupID);
}

bool DataManager::TryClaimGroupBonus(int groupID) {
  if (!CanClaimGroupBonus(groupID)) return false;
  // No check for null is needed: a completed group has at least one quest with progress, which
  // exists only with a player and a main quest record. The same holds for the group looked up in
  // the next step.
  PlayerData->MainQuestData->ClaimedGroupBonusIds.push_back(groupID);
  ClaimRewards(FindGroup(groupID)->CompletionBonusRewards, "questgroup");
  SavePlayerDataByCooldown();
  return true;
}

// ---- daily and weekly quests ----

namespace {

using Period = Saved<QuestSaveData> PlayerData::*;
// Pointers to the player's two record fields, so that one set of helpers serves both periods.
constexpr Period Daily = &PlayerData::DailyQuestData, Weekly = &PlayerData::WeeklyQuestData;

// None before the first one has begun.
Saved<QuestSaveData> QuestsOf(Period period) {
  return DataManager::PlayerData ? (*DataManager::PlayerData).*period : nullptr;
}

// Gives none until the period has a record. Otherwise a missing entry is appended, without asking
// for a save; that is left to the callers that change it.
Saved<QuestProgressData> GetOrCreate(Period period, int questId) {
  const auto quests = QuestsOf(period);
  if (!quests) return nullptr;
  if (const auto progress = Find(quests->Progresses, &QuestProgressData::ID, questId)) return progress;
  return quests->Progresses.emplace_back(QuestProgressData{.ID = questId});
}

// Progress only rises, and true comes only from the call that completes the quest. With a target
// of 5, a value of 7 stores 5 and completes; a value of 3 after 4 changes nothing.
bool Raise(const Saved<QuestProgressData>& quest, int value, int target) {
  if (!quest || quest->IsCompleted || quest->Progress >= value) return false;
  quest->Progress = std::min(value, target);
  quest->IsCompleted = value >= target;
  DataManager::SavePlayerDataByCooldown();
  return quest->IsCompleted;
}
bool Increment(const Saved<QuestProgressData>& quest, int target) {
  // The handle is tested first because the next value is read through it.
  return quest && Raise(quest, SaturatingAdd(quest->Progress, 1), target);
}

bool TryClaim(const Saved<QuestProgressData>& quest, bool isVip) {
  // Claim must stay last in the condition, since it sets the flag: an incomplete quest would
  // otherwise lose its reward.
  if (!quest || !quest->IsCompleted || !Claim(*quest, isVip)) return false;
  DataManager::SaveData();
  return true;
}

void AddPoints(Period period, int points) {
  const auto quests = QuestsOf(period);
  if (!quests) return;
  quests->CurrentActivityPoints = SaturatingAdd(quests->CurrentActivityPoints, points);
  DataManager::SavePlayerDataByCooldown();
}

bool TryClaimMilestone(Period period, int index, int requiredPoints) {
  const auto quests = QuestsOf(period);
  if (!quests || quests->CurrentActivityPoints < requiredPoints) return false;
  // Points are not spent by a claim, so the list of claimed indexes is what keeps a milestone from
  // being taken twice. The points are compared first, so a refused claim leaves no entry.
  if (!AddOnce(quests->ClaimedMilestoneIndexes, index)) return false;
  DataManager::SaveData();
  return true;
}

bool BeginAnew(Period period, int64_t& lastIndex, int64_t index) {
  // An equal or lower index does nothing, so a clock set back doesn't wipe the progress. With 100
  // stored, 101 starts a new record and a second call with 101 leaves it alone.
  if (lastIndex >= index) return false;
  // lastIndex refers to the player's own field, so this is what marks the period as begun. The new
  // record drops the old progress, points and unclaimed rewards together.
  lastIndex = index;
  (*DataManager::PlayerData).*period = QuestSaveData{.Progresses = Empty,
                                                     .VipUnlockedGroupIds = Empty,
                                                     .ClaimedGroupBonusIds = Empty,
                                                     .ClaimedMilestoneIndexes = Empty};
  return true;
}

}  // namespace

Saved<QuestProgressData> DataManager::GetOrCreateDailyQuestProgress(int questID) { return GetOrCreate(Daily, questID); }
bool DataManager::IncrementDailyQuestProgress(int questID, int targetCount) {
  return Increment(GetOrCreate(Daily, questID), targetCount);
}
bool DataManager::SetDailyQuestProgressToValue(int questID, int currentValue, int targetCount) {
  return Raise(GetOrCreate(Daily, questID), currentValue, targetCount);
}
bool DataManager::TryClaimDailyQuestReward(int questID, bool isVip) {
  return TryClaim(GetOrCreate(Daily, questID), isVip);
}
void DataManager::AddDailyActivityPoints(int points) { AddPoints(Daily, points); }
bool DataManager::TryClaimDailyMilestoneReward(int milestoneIndex, int requiredPoints) {
  return TryClaimMilestone(Daily, milestoneIndex, requiredPoints);
}

Saved<QuestProgressData> DataManager::GetOrCreateWeeklyQuestProgress(int questID) {
  return GetOrCreate(Weekly, questID);
}
bool DataManager::IncrementWeeklyQuestProgress(int questID, int targetCount) {
  return Increment(GetOrCreate(Weekly, questID), targetCount);
}
bool DataManager::SetWeeklyQuestProgressToValue(int questID, int currentValue, int targetCount) {
  return Raise(GetOrCreate(Weekly, questID), currentValue, targetCount);
}
bool DataManager::TryClaimWeeklyQuestReward(int questID, bool isVip) {
  return TryClaim(GetOrCreate(Weekly, questID), isVip);
}
void DataManager::AddWeeklyActivityPoints(int points) { AddPoints(Weekly, points); }
bool DataManager::TryClaimWeeklyMilestoneReward(int milestoneIndex, int requiredPoints) {
  return TryClaimMilestone(Weekly, milestoneIndex, requiredPoints);
}

void DataManager::CheckAndResetDailyWeeklyQuests(int64_t currentEpoch) {
  if (!PlayerData) return;
  // Both results are taken before either is tested. Joined directly with ||, a new day would skip
  // the weekly reset.
  const bool isNewDay = BeginAnew(Daily, PlayerData->LastDailyResetDayIndex, GetDayIndex(currentEpoch));
  const bool isNewWeek = BeginAnew(Weekly, PlayerData->LastWeeklyResetWeekIndex, GetWeekIndex(currentEpoch));
  if (!isNewDay && !isNewWeek) return;
  if (isNewWeek) PlayerData->LastWeeklyLoginQuestDayIndex = 0;  // today counts for this week, too
  // One save covers both resets, and listeners are told only after the new records are in place.
  SaveData();
  GameEvents::OnDailyWeeklyQuestReset();
}

}  // namespace game

// The progress of the main quests, and of those that begin anew every day and every week (on Monday).
//
//   if (DataManager::IncrementMainQuestProgress(quest.ID, quest.TargetCount)) GameEvents::OnQuestCompleted(quest.ID);
//
// Who marks a reward as claimed pays it in the same turn; only the bonus of a group of main quests is paid here.
#pragma once
#include <cstdint>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct QuestProgressData;

namespace DataManager {

// ---- main quests ----
Saved<QuestProgressData> GetOrCreateMainQuestProgress(int questID);  // none without a player
// Both answer whether the quest is complete now; false for one that was before.
bool IncrementMainQuestProgress(int questID, int targetCount);
bool SetMainQuestProgressToValue(int questID, int currentValue, int targetCount);  // it may go down
bool TryClaimMainQuestReward(int questID, bool isVip);  // false the second time; asks for nothing else
bool IsQuestVipUnlocked(int questID);

bool IsMainQuestGroupVipUnlocked(int groupID);
bool IsGroupAllQuestsCompleted(int groupID);
bool IsGroupBonusClaimed(int groupID);
bool CanClaimGroupBonus(int groupID);
bool TryClaimGroupBonus(int groupID);  // and pays it

// Quests are found by an index, which follows the player's record by itself.
void EnsureMainQuestProgressCache();
void InvalidateMainQuestProgressCache();

// ---- daily and weekly quests: none until the first day or week has begun ----
Saved<QuestProgressData> GetOrCreateDailyQuestProgress(int questID), GetOrCreateWeeklyQuestProgress(int questID);
// Both answer whether the quest is complete now. Progress only rises.
bool IncrementDailyQuestProgress(int questID, int targetCount),
    IncrementWeeklyQuestProgress(int questID, int targetCount);
bool SetDailyQuestProgressToValue(int questID, int currentValue, int targetCount),
    SetWeeklyQuestProgressToValue(int questID, int currentValue, int targetCount);
bool TryClaimDailyQuestReward(int questID, bool isVip), TryClaimWeeklyQuestReward(int questID, bool isVip);

void AddDailyActivityPoints(int points), AddWeeklyActivityPoints(int points);
bool TryClaimDailyMilestoneReward(int milestoneIndex, int requiredPoints),
    TryClaimWeeklyMilestoneReward(int milestoneIndex, int requiredPoints);

// Begins the day or the week anew when its time has come.
void CheckAndResetDailyWeeklyQuests(int64_t currentEpoch);

}  // namespace DataManager
}  // namespace game

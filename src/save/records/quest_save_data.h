#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct QuestProgressData {
  int ID = 0;
  int Progress = 0;
  bool IsClaimedNormal = false;
  bool IsClaimedVip = false;
  bool IsCompleted = false;  // both claims need it
  DESCRIBE(QuestProgressData, ID, Progress, IsClaimedNormal, IsClaimedVip, IsCompleted)
};

// The main quests, those of a day, or those of a week.
struct QuestSaveData {
  SavedList<Saved<QuestProgressData>> Progresses;  // in the order of their first use
  SavedList<int> VipUnlockedGroupIds;              // main quests
  SavedList<int> ClaimedGroupBonusIds;             // main quests
  int CurrentActivityPoints = 0;                   // of this day or week
  SavedList<int> ClaimedMilestoneIndexes;          // of this day or week
  DESCRIBE(QuestSaveData, Progresses, VipUnlockedGroupIds, ClaimedGroupBonusIds, CurrentActivityPoints,
           ClaimedMilestoneIndexes)
};

}  // namespace game

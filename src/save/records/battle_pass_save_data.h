#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct BattlePassTaskSaveData {
  int TaskID = 0;
  int CurrentCount = 0;
  bool IsCompleted = false;
  bool IsClaimed = false;
  int64_t ClaimedTimestamp = 0;  // Unix seconds
  int SlotIndex = 0;             // 0 or 1: novice and master tasks; 2: heroic ones
  DESCRIBE(BattlePassTaskSaveData, TaskID, CurrentCount, IsCompleted, IsClaimed, ClaimedTimestamp, SlotIndex)
};

struct BattlePassSaveData {
  int SeasonID = 0;  // of the season's group
  int Level = 0;
  int CurrentExp = 0;  // towards the next level
  SavedList<int> ClaimedFreeLevels;
  SavedList<int> ClaimedEliteLevels;
  SavedList<Saved<BattlePassTaskSaveData>> ActiveTasks;  // at most one a slot
  int64_t FreeRenewClaimDay = 0;
  int NoviceMasterPickCount = 0;
  int NoviceStreak = 0;  // novice tasks drawn since the last master task
  int PityTriggerCount = 0;
  int PityDoubleMasterThreshold = 0;  // drawn when it is first needed in a season
  int PendingForcedMasterCount = 0;
  SavedList<int> RecentRegionIds;  // of the latest tasks, oldest first
  int64_t SeasonStartEpoch = 0;    // Unix seconds
  int SeasonIdentityVersion = 0;   // kept as it was loaded
  DESCRIBE(BattlePassSaveData, SeasonID, Level, CurrentExp, ClaimedFreeLevels, ClaimedEliteLevels, ActiveTasks,
           FreeRenewClaimDay, NoviceMasterPickCount, NoviceStreak, PityTriggerCount, PityDoubleMasterThreshold,
           PendingForcedMasterCount, RecentRegionIds, SeasonStartEpoch, SeasonIdentityVersion)
};

}  // namespace game

#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct TowerModeData {
  int CurrentFloor = 0;  // played next; also the player's score, without an upper end
  int Tickets = 0;
  int64_t LastTicketResetDayIndex = 0;
  int MaxRealFloorPlayed = 0;  // the highest configured floor that was cleared
  SavedList<int> ClaimedMilestoneFloors;
  int RepeatSweepDailyUsed = 0;  // on the day of the last refill
  DESCRIBE(TowerModeData, CurrentFloor, Tickets, LastTicketResetDayIndex, MaxRealFloorPlayed, ClaimedMilestoneFloors,
           RepeatSweepDailyUsed)
};

}  // namespace game

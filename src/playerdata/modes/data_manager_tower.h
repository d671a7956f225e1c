// How high the player climbed the tower. Its tickets: data_manager_tickets.h.
// Nothing in the game calls GetTowerRepeatSweepDailyUsed, TryConsumeTowerRepeatSweep and ResetTowerModeData yet.
#pragma once
#include "core/prelude.h"

namespace game::DataManager {

// ---- floors ----
// The counter of cleared floors, which is also the score: the tower repeats its last floors, so it has no upper end.
int GetTowerCurrentFloor();
void SetTowerCurrentFloor(int floor);
void AdvanceTowerFloor();
// The highest configured floor that was cleared.
int GetTowerMaxRealFloorPlayed();
void SetTowerMaxRealFloorPlayed(int floor);
void AdvanceTowerMaxRealFloorPlayed(int realFloor);  // never goes down
void IncrementTowerLossCount();                      // a floor was left after a defeat

// ---- milestones: whoever marks one pays it, in the same turn ----
bool IsTowerMilestoneRewardClaimed(int milestoneFloor);
void ClaimTowerMilestoneReward(int milestoneFloor);

// ---- sweeps: a beaten floor's rewards without playing it, a few times a day ----
int GetTowerRepeatSweepMaxPerDay();
int GetTowerRepeatSweepDailyUsed();
int GetTowerRepeatSweepRemaining();
bool TryConsumeTowerRepeatSweep();

void ResetTowerModeData();

}  // namespace game::DataManager

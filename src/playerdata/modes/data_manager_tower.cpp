/*
 * Keeps the player's floors, defeats and claimed milestones of the tower. Both floor counters are
 * read through `tower` and written through SetFloor, while defeats and milestones are changed in
 * the record directly and followed by SaveData. Sweeps are counted by the tower's Tickets against
 * the configured daily limit.
 */
#include "playerdata/modes/data_manager_tower.h"

#include <algorithm>

#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/player_part.h"
#include "playerdata/wallet/tickets.h"

namespace game {

constexpr PlayerPart<&PlayerData::TowerModeData> tower;

// The member pointer picks the counter. A negative floor is stored as 0, but a lower one is
// accepted; only AdvanceTowerMaxRealFloorPlayed guards against going down.
static void SetFloor(int TowerModeData::*counter, int floor) {
  tower.Change([&](TowerModeData& record) { record.*counter = std::max(floor, 0); });
}

int DataManager::GetTowerCurrentFloor() { return tower->CurrentFloor; }
void DataManager::SetTowerCurrentFloor(int floor) { SetFloor(&TowerModeData::CurrentFloor, floor); }
void DataManager::AdvanceTowerFloor() { SetTowerCurrentFloor(SaturatingAdd(GetTowerCurrentFloor(), 1)); }

int DataManager::GetTowerMaxRealFloorPlayed() { return tower->MaxRealFloorPlayed; }
void DataManager::SetTowerMaxRealFloorPlayed(int floor) { SetFloor(&TowerModeData::MaxRealFloorPlayed, floor); }
void DataManager::AdvanceTowerMaxRealFloorPlayed(int realFloor) {
  if (realFloor > GetTowerMaxRealFloorPlayed()) SetTowerMaxRealFloorPlayed(realFloor);
}

void DataManager::IncrementTowerLossCount() {
  if (!PlayerData) return;
  // Lies outside TowerModeData, so ResetTowerModeData leaves it as it is.
  PlayerData->TowerLossCount = SaturatingAdd(PlayerData->TowerLossCount, 1);
  SaveData();
}

bool DataManager::IsTowerMilestoneRewardClaimed(int milestoneFloor) {
  return Contains(tower->ClaimedMilestoneFloors, milestoneFloor);
}
void DataManager::ClaimTowerMilestoneReward(int milestoneFloor) {
  // The caller doesn't learn whether the milestone was new, so it has to ask
  // IsTowerMilestoneRewardClaimed before it pays.
  if (PlayerData && AddOnce(Present(PlayerData->TowerModeData).ClaimedMilestoneFloors, milestoneFloor)) SaveData();
}

static const Tickets& TowerTickets() { return *TicketsFor(RewardType::TowerTicket); }

int DataManager::GetTowerRepeatSweepMaxPerDay() { return Config().GetTowerRepeatSweepMaxPerDay(); }
int DataManager::GetTowerRepeatSweepDailyUsed() { return TowerTickets().SweepsToday(); }
int DataManager::GetTowerRepeatSweepRemaining() {
  return TowerTickets().SweepsRemaining(GetTowerRepeatSweepMaxPerDay());
}
bool DataManager::TryConsumeTowerRepeatSweep() { return TowerTickets().UseSweep(GetTowerRepeatSweepMaxPerDay()); }

void DataManager::ResetTowerModeData() {
  if (!PlayerData) return;
  // Claimed milestones go with the floors and can be claimed again. Listeners are told last, when
  // the new record is in place.
  PlayerData->TowerModeData = TowerModeData();
  SaveData();
  GameEvents::OnTowerTicketChange();
}

}  // namespace game

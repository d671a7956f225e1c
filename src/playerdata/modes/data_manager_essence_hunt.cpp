/*
 * Records which difficulties of the essence hunt were beaten, and answers for the daily sweeps.
 * The beaten ones lie in the player's record; the count of sweeps is left to the hunt's Tickets,
 * which get the configured daily limit handed in with each question about what remains.
 */
#include "playerdata/modes/data_manager_essence_hunt.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/essence_hunt.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/tickets.h"
#include "save/records/player_data.h"

namespace game {

bool DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty difficulty) {
  return difficulty != GameDifficulty::None && PlayerData && PlayerData->EssenceHuntSaveData &&
         Contains(PlayerData->EssenceHuntSaveData->GameDifficultiesCompleted, difficulty);
}

bool DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty difficulty) {
  if (difficulty == GameDifficulty::None || !PlayerData) return false;
  // A difficulty that is already listed ends here, so a repeated win neither stores the record
  // again nor answers true.
  if (!AddOnce(Present(PlayerData->EssenceHuntSaveData).GameDifficultiesCompleted, difficulty)) return false;
  SaveData();
  return true;
}

static const Tickets& HuntTickets() { return *TicketsFor(RewardType::EssenceHuntTicket); }

int DataManager::GetEssenceHuntRepeatSweepMaxPerDay() {
  const EssenceHuntSystemConfig* config = Config().GetEssenceHuntSystemConfig();
  // A missing configuration gives 0, and so does a negative limit: -3 becomes max(-3, 0) = 0.
  return config ? std::max(config->RepeatSweepMaxPerDay, 0) : 0;
}
int DataManager::GetEssenceHuntRepeatSweepDailyUsed() { return HuntTickets().SweepsToday(); }
int DataManager::GetEssenceHuntRepeatSweepRemaining() {
  return HuntTickets().SweepsRemaining(GetEssenceHuntRepeatSweepMaxPerDay());
}
bool DataManager::HasEssenceHuntRepeatSweepRemaining() { return GetEssenceHuntRepeatSweepRemaining() > 0; }
bool DataManager::TryConsumeEssenceHuntRepeatSweep() {
  return HuntTickets().UseSweep(GetEssenceHuntRepeatSweepMaxPerDay());
}

}  // namespace game

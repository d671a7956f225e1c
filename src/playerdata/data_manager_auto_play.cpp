/*
 * Keeps a daily budget of seconds: the used part is stored with its day's index, and asking what
 * remains clears it once the day has changed.
 */
#include "playerdata/data_manager_auto_play.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/combat.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "save/records/player_data.h"

namespace game {

int DataManager::GetDailyAutoPlaySeconds() {
  const CombatGlobalAttribute* config = Config().GetCombatGlobalAttribute();
  return config ? config->DailyAutoPlaySeconds : 18000;
}

int DataManager::GetAutoPlayRemainingTime() {
  int64_t today;
  if (!PlayerData || !PlayerData->AutoPlayData || !TryGetToday(today)) return 0;
  AutoPlaySaveData& played = *PlayerData->AutoPlayData;
  if (played.LastResetDayIndex != today) {
    // Replaces the whole record, so UsedSeconds falls back to its default too.
    played = {.LastResetDayIndex = today};
    SaveData();
  }
  return std::max(GetDailyAutoPlaySeconds() - played.UsedSeconds, 0);
}

void DataManager::SetAutoPlayUsedSeconds(int usedSeconds) {
  if (!PlayerData || !PlayerData->AutoPlayData) return;
  // The inner max keeps the upper bound at 0 or above, as clamp requires.
  PlayerData->AutoPlayData->UsedSeconds = std::clamp(usedSeconds, 0, std::max(GetDailyAutoPlaySeconds(), 0));
  SaveData();
}

}  // namespace game

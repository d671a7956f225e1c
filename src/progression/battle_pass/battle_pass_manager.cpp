#include "progression/battle_pass/battle_pass_manager.h"

#include "config/assets/battle_pass_config_so.h"
#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "save/records/player_data.h"
#include "services/tracking_service.h"

COMPONENT(game::BattlePassManager)

namespace game {

bool BattlePassManager::IsBattlePassUnlocked() const {
  const BattlePassCommonConfig* const rules = Config().GetBattlePassCommonConfig();
  if (!rules) return true;
  const int mapStage = DataManager::PlayerData ? DataManager::PlayerData->MapStage : 0;
  return (rules->RequiredBiomeID < 1 || mapStage >= rules->RequiredBiomeID) &&
         (rules->RequiredDaysPlayed < 1 || DataManager::GetDaysPlayedSinceCreation() >= rules->RequiredDaysPlayed);
}

bool BattlePassManager::HasAnyClaimable() const {
  return Config().GetActiveSeasonInfo() &&
         (DataManager::HasClaimableBattlePassLevel() || DataManager::HasClaimableBattlePassTask());
}

void BattlePassManager::TryTrackStartBattlePass() const {
  const std::optional<SeasonInfo> season = Config().GetActiveSeasonInfo();
  int64_t now;
  if (!season || !IsBattlePassUnlocked() || !DataManager::TryGetCurrentServerEpoch(now)) return;
  const int id = season->Group->SeasonGroupID;
  const std::string key = Format("BP_StartTracked_Season_{0}_{1}", id, season->Start);
  if (Preferences::GetInt(key) == 1) return;
  Preferences::SetInt(key, 1);
  Preferences::Flush();
  const int64_t days = (season->End - now + DataManager::SecondsPerDay - 1) / DataManager::SecondsPerDay;
  TrackingService::TrackStartFeature("battlepass", id, static_cast<int>(days));
}

}  // namespace game

/*
 * Reads and changes the player's progress in the live record: the map reached, which also serves
 * as level and biome, the first kills, and the times at which bosses return. Maps and kills are
 * saved through SaveData, respawn times by the slower cooldown save. Without a player, the setters
 * do nothing.
 */
#include "playerdata/data_manager_progress.h"

#include <algorithm>
#include <array>

#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {

// ---- maps ----

int DataManager::GetCurrentLevel() { return PlayerData ? PlayerData->MapStage : 1; }
int DataManager::GetCurrentBiome() { return GetCurrentLevel(); }

// Unlike UnlockMap, this can also lower the stage, and it announces no slots.
void DataManager::SetCurrentLevel(int level) {
  if (!PlayerData) return;
  PlayerData->MapStage = level;
  SaveData();
}
void DataManager::SetCurrentBiome(int biomeId) { SetCurrentLevel(biomeId); }

void DataManager::UnlockMap(int mapId) {
  if (!PlayerData || mapId <= PlayerData->MapStage) return;
  // Needs the old stage, so it comes before the change: going from 3 to 5 passes 3 and 5.
  NoticeInventorySlotsUnlocked(PlayerData->MapStage, mapId);
  PlayerData->MapStage = mapId;
  SaveData();
}

// ---- kills ----

void DataManager::RegisterBossKilled(int bossId) {
  // AddOnce fails for a boss already listed, so a repeated kill neither saves nor raises the
  // event.
  if (!PlayerData || !AddOnce(PlayerData->KilledBosses, bossId)) return;
  SaveData();
  GameEvents::OnBossFirstKill(bossId);
}
bool DataManager::IsBossKilled(int bossId) { return PlayerData && Contains(PlayerData->KilledBosses, bossId); }

void DataManager::RegisterOneTimeOnlyKill(int regionId) {
  if (PlayerData && AddOnce(PlayerData->EnemyOneTimeOnlyKillIds, regionId)) SaveData();
}
bool DataManager::IsOneTimeOnlyKilled(int regionId) {
  return PlayerData && Contains(PlayerData->EnemyOneTimeOnlyKillIds, regionId);
}

// ---- when enemies come back ----

bool DataManager::IsEnemyIdSaveToServer(int enemyId) {
  // Must stay in ascending order, because binary_search relies on it.
  static constexpr std::array EnemyIdSaveToServer{4,  7,  8,  11, 14, 19, 24, 25, 31, 34,
                                                  37, 46, 47, 51, 54, 55, 56, 61, 65, 66};
  return !(PlayerData && PlayerData->IsNative) && std::ranges::binary_search(EnemyIdSaveToServer, enemyId);
}

void DataManager::SetBossRespawnCooldown(int regionId, int64_t targetTicks) {
  if (!PlayerData) return;
  if (targetTicks < 1) {
    PlayerData->BossRespawnCooldowns.erase(regionId);
  } else {
    PlayerData->BossRespawnCooldowns[regionId] = targetTicks;
  }
  SavePlayerDataByCooldown();
}

int64_t DataManager::GetBossRespawnCooldown(int regionId) {
  if (!PlayerData) return 0;
  const auto found = PlayerData->BossRespawnCooldowns.find(regionId);
  return found == PlayerData->BossRespawnCooldowns.end() ? 0 : found->second;
}

void DataManager::CleanExpiredBossRespawnCooldowns(int64_t currentTicks) {
  if (!PlayerData) return;
  // A time equal to now is over: at 100, an entry of 100 goes and one of 101 stays.
  const auto isOver = [&](const auto& cooldown) { return cooldown.second <= currentTicks; };
  if (std::erase_if(static_cast<std::map<int, int64_t, std::less<>>&>(PlayerData->BossRespawnCooldowns), isOver) > 0)
    SavePlayerDataByCooldown();
}

}  // namespace game

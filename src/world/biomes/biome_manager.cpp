#include "world/biomes/biome_manager.h"

#include <algorithm>
#include <ranges>

#include "config/config_holder.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "services/platform/cloud_services_manager.h"
#include "world/gameplay_manager.h"
#include "world/loading/nearby_maps.h"
#include "world/teleports/teleport_manager.h"

COMPONENT(game::BiomeManager)

namespace game {
namespace {

int ChapterOf(int biome) {
  constexpr int BiomesOfAChapter = 11;
  return (biome + BiomesOfAChapter - 1) / BiomesOfAChapter;
}

// The latest map whose guard is like that; 0 for none. The first map is open from the start, and enemy 0 guards nothing.
template <class Condition>
int MapGuardedBy(Condition isGuard) {
  const std::vector<MapSpawnData>& maps = Config().GetMaps();
  for (size_t i = maps.size(); i-- > 1;)
    if (maps[i].UnlockEnemyId > 0 && isGuard(maps[i].UnlockEnemyId)) return maps[i].MapId;
  return 0;
}

}  // namespace

void BiomeManager::SetCurrentBiome(int biomeID) {
  if (std::exchange(currentBiome_, biomeID) == biomeID) return;
  GameEvents::OnBiomeChanged(biomeID);
  if (const auto gameplay = GameplayManager::Instance()) {
    gameplay->SetTrackingChapterId(ChapterOf(biomeID));
    gameplay->SetTrackingBiomeId(biomeID);
  }
}

// Whoever walks passes the edge of a biome (BiomeTrigger). This is for those who were put elsewhere: by a respawn, or
// out of a game mode. After a journey the map of portals tells it as it closes.
void BiomeManager::OnUpdate() {
  const auto maps = NearbyMaps::Instance();
  const auto teleports = TeleportManager::Instance();
  const int biome = maps ? maps->BiomeOfPlayer() : 0;
  if (biome > 0 && !(teleports && teleports->IsInCooldown())) SetCurrentBiome(biome);
}

void BiomeManager::UnlockBiomeByEnemyID(int enemyId) {
  UnlockMap(MapGuardedBy([enemyId](int guard) { return guard == enemyId; }));
}

void BiomeManager::UnlockMap(int mapId) {
  if (!DataManager::PlayerData || DataManager::GetCurrentLevel() >= mapId) return;
  DataManager::UnlockMap(mapId);
  GameEvents::OnMapDataChanged(mapId);
  for (int index = 0; index < mapId; ++index) GameEvents::OnBiomeUnlocked(index);
  CloudServicesManager::SetHighestChapterBiomeNumUnlock();
}

Task<> BiomeManager::SettleAfterStart() {
  constexpr double Patience = 5;
  co_await RealSeconds(Patience, EndOf(*this));
  if (currentBiome_ == 0) SetCurrentBiome(1);
  OpenMapsOfFallenGuards();
}

// The game may have ended between a guard's fall and the opening of its map.
void BiomeManager::OpenMapsOfFallenGuards() { UnlockMap(MapGuardedBy(&DataManager::IsBossKilled)); }

}  // namespace game

/*
 * Finds enemy prefabs and their names, renumbers the spawn regions of one map, and tells which
 * monster lives in a region. The renumbering takes its enemy names from the prefab lookup.
 */
#include "config/assets/world_assets.h"

#include <algorithm>

#include "engine/base/format.h"

namespace game {

Ref<SceneObject> EnemyMapping::GetPrefabForType(int enemyId) const {
  return byId_.Load(EnemyPrefabMappings, enemyId, &EnemyPoolConfig::prefab);
}

std::string EnemyMapping::GetPrefabNameForType(int enemyId) const {
  const Ref<SceneObject> prefab = GetPrefabForType(enemyId);
  return prefab ? prefab->Name() : std::string();
}

void MapConfigDataSO::UpdateSpawnPointIds() {
  for (MapSpawnData& map : MapConfigData.Maps) {
    if (map.MapId != MapUpdateRegionId) continue;
    int next = 0;
    for (SpawnPointData& region : map.SpawnRegions) {
      std::string enemy = EnemyMapping.GetPrefabNameForType(region.enemyId);
      // Without a prefab name the id stands in: the first region of map 2 with three of enemy 7
      // becomes Map2_Region0_Enemy7_x3.
      if (enemy.empty()) enemy = Format("Enemy{0}", region.enemyId);
      // Set before the name, which contains it.
      region.regionId = next++;
      region.regionName = Format("Map{0}_Region{1}_{2}_x{3}", map.MapId, region.regionId, enemy, region.spawnCount);
    }
  }
}

const MonsterSpawnData* MonsterSpawnConfigSO::GetMonsterInfo(int biomeId, int regionId) const {
  const BiomeSpawnConfig* biome = byBiome_.Find(biomeConfigs, biomeId);
  if (!biome) return nullptr;
  const auto lives = [&](const MonsterSpawnData& monster) {
    return std::ranges::count(monster.regionIds, regionId) > 0;
  };
  // If several monsters list the region, the first in the biome's order is returned.
  const auto found = std::ranges::find_if(biome->monsters, lives);
  return found == biome->monsters.end() ? nullptr : &*found;
}

}  // namespace game

// The world as it is authored: maps with their regions, and who lives there.
// Nothing in the game calls UpdateSpawnPointIds yet.
#pragma once
#include <string>
#include <vector>

#include "config/assets/lookup.h"
#include "config/records/enemies.h"
#include "config/records/maps.h"
#include "core/prelude.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace game {

class EnemyBase;

struct EnemyPoolConfig {
  int enemyId = 0;
  Address<SceneObject> prefab;
  int preloadCount = 0;
  DESCRIBE(EnemyPoolConfig, enemyId, prefab, preloadCount)
};

class EnemyMapping {
 public:
  std::vector<EnemyPoolConfig> EnemyPrefabMappings;
  DESCRIBE(EnemyMapping, EnemyPrefabMappings)

  Ref<SceneObject> GetPrefabForType(int enemyId) const;
  template <class Enemy = EnemyBase>
  Ref<Enemy> GetPrefabForTypeAsEnemyBase(int enemyId) const {
    const Ref<SceneObject> prefab = GetPrefabForType(enemyId);
    return prefab ? prefab->template Get<Enemy>() : nullptr;
  }
  std::string GetPrefabNameForType(int enemyId) const;  // empty when it has none

 private:
  Lookup<&EnemyPoolConfig::enemyId> byId_;
};

class MapConfigDataSO {
 public:
  game::EnemyMapping EnemyMapping;
  game::MapConfigData MapConfigData;
  int MapUpdateRegionId = -1;
  DESCRIBE(MapConfigDataSO, EnemyMapping, MapUpdateRegionId)

  // For designers: numbers the regions of the map MapUpdateRegionId from 0 and names them after their enemies.
  void UpdateSpawnPointIds();
};

struct MapSpawnConfig {
  MapSpawnData MapData;
  DESCRIBE(MapSpawnConfig, MapData)
};

struct EnemyConfig {
  std::vector<EnemyData> EnemyDatas;
};

// ---- which monster lives where, for the texts and pictures of quests ----

struct MonsterSpawnData {
  std::string monsterName;
  int monsterId = 0;
  Address<Sprite> monsterSprite;
  std::vector<int> regionIds;
  DESCRIBE(MonsterSpawnData, monsterName, monsterId, monsterSprite, regionIds)
};
struct BiomeSpawnConfig {
  int biomeId = 0;
  std::vector<MonsterSpawnData> monsters;
  DESCRIBE(BiomeSpawnConfig, biomeId, monsters)
};

class MonsterSpawnConfigSO {
 public:
  std::vector<BiomeSpawnConfig> biomeConfigs;
  DESCRIBE(MonsterSpawnConfigSO, biomeConfigs)

  const MonsterSpawnData* GetMonsterInfo(int biomeId, int regionId) const;

 private:
  Lookup<&BiomeSpawnConfig::biomeId> byBiome_;
};

}  // namespace game

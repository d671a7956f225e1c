// The maps of the world and the regions in which their enemies live.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/reward_item.h"
#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

enum class SpawnPointType { Kinematic = 0, Dynamic = 1 };  // exactly there, or somewhere around it
DESCRIBE_ENUM(SpawnPointType, Kinematic, Dynamic)
enum class SpawnPointRule { Repeatable = 0, OneTimeOnly = 1 };
DESCRIBE_ENUM(SpawnPointRule, Repeatable, OneTimeOnly)

struct SpawnPointData {
  std::string regionName;
  int regionId = 0;  // below 10000
  SpawnPointType pointType{};
  Vector3 position;
  float dynamicRadius = 5;
  int maxAliveAtOnce = 1;
  float pointCooldown = 15;  // seconds until a killed enemy is back; above 30 it also counts while the game is closed
  int enemyId = 0;
  int spawnCount = 1;
  bool isOfflineReviveEnabled = false;
  RewardItems Rewards;
  bool IsVip = false;
  Vector3 defaultRotation;
  SpawnPointRule spawnRule{};
  int SpawnMaxPerDay = 0;         // rounds of spawnCount; 0 or less: no limit
  RewardItems FirstBonusRewards;  // for the first kill ever
  DESCRIBE(SpawnPointData, regionName, regionId, pointType, position, dynamicRadius, maxAliveAtOnce, pointCooldown,
           enemyId, spawnCount, isOfflineReviveEnabled, Rewards, IsVip, defaultRotation, spawnRule, SpawnMaxPerDay,
           FirstBonusRewards)

  static RewardItems GetRandomReward(const RewardItems& rewards);  // one of them, with equal chances
};

struct ArmorUnlockData {
  static constexpr bool IsPlainValue = true;
  ArmorType Type{};
  StatType DefenseDamageType{};  // the defence stat that the armour carries
  DESCRIBE(ArmorUnlockData, Type, DefenseDamageType)
};

struct EquipmentUnlockData {
  std::vector<WeaponType> UnlockedWeaponTypes;
  std::vector<ArmorUnlockData> UnlockedArmorTypes;
  DESCRIBE(EquipmentUnlockData, UnlockedWeaponTypes, UnlockedArmorTypes)
};

struct MapSpawnData {
  std::string MapName;
  int MapId = 0;  // from 1, without gaps
  std::vector<SpawnPointData> SpawnRegions;
  std::vector<DamageType> BoostDamageType;
  std::optional<std::vector<DamageType>>
      WeakenDamageType;  // a map without the list is passed over when attack offers grow
  std::optional<game::EquipmentUnlockData> EquipmentUnlockData;
  int UnlockEnemyId = 0;  // the kill that opens this map
  std::vector<RewardType> StatsUnlocked;
  float K = 0;  // of its enemies: see CombatGlobalAttribute
  DESCRIBE(MapSpawnData, MapName, MapId, SpawnRegions, BoostDamageType, WeakenDamageType, EquipmentUnlockData,
           UnlockEnemyId, StatsUnlocked, K)
};

struct MapConfigData {
  std::vector<MapSpawnData> Maps;
  int FreeTeleportCount = 10;
  DESCRIBE(MapConfigData, Maps, FreeTeleportCount)
};

}  // namespace game

// Where enemies and their regions are.
#include <algorithm>

#include "config/config_holder.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/spawning/enemies_monitor.h"
#include "enemies/spawning/region_state.h"
#include "engine/base/time.h"

namespace game {
namespace {

// Squared distances are enough for comparing. On a tie the enemy met first stays, and the result
// is null when none qualifies.
template <class Condition>
Ref<EnemyBase> NearestEnemy(Vector3 position, Condition isWanted) {
  Ref<EnemyBase> nearest;
  float least = INFINITY;
  for (const Ref<EnemyBase>& enemy : EnemyRegistry::AllEnemies()) {
    // Enemies that are dead, switched off or immune are passed over, however near they are.
    const bool canBeFought = !enemy->IsDead() && enemy->IsBehaviourActive() && !enemy->ignoreDamage;
    const float distance = (enemy->Position() - position).SquaredLength();
    if (distance < least && canBeFought && isWanted(*enemy)) nearest = enemy, least = distance;
  }
  return nearest;
}

// Searches the configuration and not the built regions, so it also finds places whose enemy has no
// template, and works before BuildRegions is done. The result points into the configuration.
template <class Condition>
const SpawnPointData* NearestRegion(Vector3 position, int mapId, Condition isWanted) {
  const SpawnPointData* nearest = nullptr;
  float least = INFINITY;
  for (const MapSpawnData& map : Config().GetMaps()) {
    if (mapId >= 0 && map.MapId != mapId) continue;
    for (const SpawnPointData& point : map.SpawnRegions) {
      const float distance = (point.position - position).SquaredLength();
      if (distance < least && isWanted(point)) nearest = &point, least = distance;
    }
  }
  return nearest;
}

std::optional<Vector3> PlaceOf(const SpawnPointData* region) {
  return region ? std::optional(region->position) : std::nullopt;
}

}  // namespace

// Takes enemies as registered, including dead or immune ones that the nearest-enemy searches pass
// over.
std::vector<Ref<EnemyBase>> EnemiesMonitor::GetEnemiesInMap(int mapId) const {
  std::vector<Ref<EnemyBase>> enemies;
  for (const Ref<EnemyBase>& enemy : EnemyRegistry::AllEnemies())
    if (mapId < 0 || enemy->MapID == mapId) enemies.push_back(enemy);
  return enemies;
}

Ref<EnemyBase> EnemiesMonitor::GetClosestActiveEnemy(int enemyId, Vector3 position) const {
  return NearestEnemy(position, [=](const EnemyBase& enemy) { return enemy.EnemyId() == enemyId; });
}

// With a map below 0 the region number alone decides, so regions of several maps may compete and
// the nearest enemy wins.
Ref<EnemyBase> EnemiesMonitor::GetClosestActiveEnemyByRegion(int regionId, Vector3 position, int mapId) const {
  return NearestEnemy(position, [=](const EnemyBase& enemy) {
    return enemy.RegionID == regionId && (mapId < 0 || enemy.MapID == mapId);
  });
}

std::optional<Vector3> EnemiesMonitor::GetClosestRegionPosition(int enemyId, Vector3 position) const {
  return PlaceOf(NearestRegion(position, -1, [=](const SpawnPointData& point) { return point.enemyId == enemyId; }));
}

std::optional<Vector3> EnemiesMonitor::GetRegionPositionByRegionId(int regionId, Vector3 position, int mapId) const {
  return PlaceOf(
      NearestRegion(position, mapId, [=](const SpawnPointData& point) { return point.regionId == regionId; }));
}

Vector3 EnemiesMonitor::GetRegionPosition(int regionKey) const {
  // Takes the composite key apart: with N regions per map, the key 2 * N + 7 gives map 2 and
  // region 7.
  const int mapId = regionKey / RegionState::RegionsPerMap, regionId = regionKey % RegionState::RegionsPerMap;
  return GetRegionPositionByRegionId(regionId, {}, mapId).value_or(Vector3{});
}

// The configured base health of the nearest region's enemy, not what a living one has left. It is
// 0 without a region or without data for its enemy.
float EnemiesMonitor::GetHealthOfEnemiesAt(Vector3 position, int mapId) const {
  const SpawnPointData* const region = NearestRegion(position, mapId, [](const SpawnPointData&) { return true; });
  const EnemyData* const enemy = region ? Config().GetConfig(region->enemyId) : nullptr;
  return enemy ? enemy->GetBaseStat(StatType::MaxHealth) : 0;
}

// Asks about a later moment instead of now: for 60 seconds the region must still be empty a minute
// on. An unknown region counts as not empty.
bool EnemiesMonitor::IsEmptyFor(float seconds, int mapId, int regionId) const {
  const SpawnRegion* const region = FindRegion(RegionState::CompositeRegionKey(mapId, regionId));
  const int64_t then =
      RegionState::GetCurrentTicks() + static_cast<int64_t>(static_cast<double>(seconds) * TicksPerSecond);
  return region && region->EmptyUntil(then).has_value();
}

// Points into this component's own list; null when the map has no set.
const std::vector<Ref<SceneObject>>* EnemiesMonitor::GetRoamingPoints(int mapId) const {
  const auto found = std::ranges::find(RoamingPoints, mapId, &RoamingPointSet::MapID);
  return found == RoamingPoints.end() ? nullptr : &found->RoamingPoints;
}

// Null also for a configured region that was left out because its enemy has no template.
SpawnRegion* EnemiesMonitor::FindRegion(int key) const {
  const auto found = std::ranges::find(regions_, key, [](const auto& region) { return region->key; });
  return found == regions_.end() ? nullptr : found->get();
}

// Finds the region by the numbers the enemy carries, then the entry by identity. Once Release has
// cleared the entry the result is empty, so a second report of the same enemy changes nothing.
std::optional<EnemiesMonitor::Place> EnemiesMonitor::FindPlace(const Ref<EnemyBase>& enemy) const {
  SpawnRegion* const region = FindRegion(RegionState::CompositeRegionKey(enemy->MapID, enemy->RegionID));
  for (size_t i = 0; region && i < region->entries.size(); ++i)
    if (region->entries[i].enemy == enemy) return Place{region, i};
  return {};
}

}  // namespace game

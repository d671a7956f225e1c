/*
 * Turns a point's number into a place for an enemy. Find looks the point up, GetSpawnPosition
 * falls back on the manager's own place, and the randomized version scatters around the result and
 * asks Navigation for ground.
 */
#include "modes/match/spawn_point_manager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/space/navigation.h"

COMPONENT(game::TowerSpawnPoint)
COMPONENT(game::SpawnPointManager)

namespace game {

Ref<TowerSpawnPoint> SpawnPointManager::Find(int pointId) const {
  const auto found = std::ranges::find_if(
      spawnPoints, [pointId](const Ref<TowerSpawnPoint>& point) { return point && point->PointId == pointId; });
  return found == spawnPoints.end() ? nullptr : *found;
}

Vector3 SpawnPointManager::GetSpawnPosition(int pointId) const {
  const Ref<TowerSpawnPoint> point = Find(pointId);
  return point ? point->Position() : Position();
}

Vector3 SpawnPointManager::GetRandomizedSpawnPosition(int pointId, float minRadius, float maxRadius) const {
  const Vector3 base = GetSpawnPosition(pointId);
  const float angle = Random::Between(0.0f, 2 * std::numbers::pi_v<float>);
  const float radius = Random::Between(minRadius, maxRadius);
  // The offset is level, so the height stays that of the base. minRadius binds only this wanted
  // place; the ground found near it may lie closer.
  const Vector3 wanted = base + Vector3{std::cos(angle), 0, std::sin(angle)} * radius;
  if (const auto ground = Navigation::Nearest(wanted, maxRadius)) return *ground;
  // Without ground there, the point's own surroundings are tried, and at last the bare point.
  return Navigation::Nearest(base, maxRadius).value_or(base);
}

}  // namespace game

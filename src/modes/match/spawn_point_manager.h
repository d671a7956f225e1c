// The numbered places of a hall around which its enemies appear.
// Nothing in the game calls HasSpawnPoint yet.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/math.h"

namespace game {

class TowerSpawnPoint final : public Component {
 public:
  int PointId = 0;
  DESCRIBE(TowerSpawnPoint, PointId)
};

class SpawnPointManager final : public Component {
 public:
  // Of several points with a number the first counts. Where there is none, the manager's own place stands in.
  Vector3 GetSpawnPosition(int pointId) const;
  // Somewhere around the point, on walkable ground if there is any within `maxRadius`.
  Vector3 GetRandomizedSpawnPosition(int pointId, float minRadius, float maxRadius) const;
  bool HasSpawnPoint(int pointId) const { return Find(pointId) != nullptr; }
  const std::vector<Ref<TowerSpawnPoint>>& GetAllSpawnPoints() const { return spawnPoints; }

 private:
  Ref<TowerSpawnPoint> Find(int pointId) const;

  std::vector<Ref<TowerSpawnPoint>> spawnPoints;
  DESCRIBE(SpawnPointManager, spawnPoints)
};

}  // namespace game

// How the manager of distance culling finds out who is near: by a grid of cells, or by testing everybody at once.
#pragma once
#include <optional>
#include <span>

#include "core/prelude.h"
#include "culling/distance_cullable_object.h"
#include "engine/base/math.h"

namespace game {

struct CullingSettings {
  float cellSize = 20;
  float cullingDistance = 50;
  int updateFrequency = 2;  // frames between passes
  int maxInitialHidesPerFrame = 100;
};

struct CullingPlayer {
  Vector3 position;  // at the height that counts for distances
  Vector3 ownPosition;
  Vector3 seen;  // what the camera shows, which may have been sent far away; the grid leaves it out
};

class CullingBackend {
 public:
  using Object = DistanceCullableObject;
  virtual ~CullingBackend() = default;
  virtual void Add(Object& object) = 0;
  virtual void AddBatch(std::span<const Ref<Object>> objects, const std::optional<CullingPlayer>& player) = 0;
  virtual void Remove(Object& object) = 0;
  virtual void Moved(Object& object) = 0;
  virtual void DistanceChanged() = 0;
  virtual void Update(const std::optional<CullingPlayer>& player) = 0;  // every frame while culling is on
  virtual void SetActive(bool active) = 0;                              // off: everything is shown
};

inline Vector2Int CellOf(Vector3 position, float cellSize) {
  return {static_cast<int32_t>(std::floor(position.x / cellSize)),
          static_cast<int32_t>(std::floor(position.z / cellSize))};
}

}  // namespace game

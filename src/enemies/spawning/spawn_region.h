// A region of a map while the game runs, and the places of its enemies.
#pragma once
#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "config/records/maps.h"
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

class EnemyBase;
class SpawnPointStaticMinimapTracker;

// Lives once more after each of its deaths, at the same place.
struct EnemyRespawnEntry {
  static constexpr int64_t Never = std::numeric_limits<int64_t>::max();

  Ref<EnemyBase> enemy;     // none: it is away, or nobody has come near yet
  int64_t targetTicks = 0;  // until when it is away
  Vector3 respawnPosition;
  Quaternion respawnRotation;

  bool IsAway(int64_t now) const { return !enemy && targetTicks > now; }
};

struct SpawnRegion {
  const SpawnPointData& point;
  int mapId;
  float K;
  int key;
  std::vector<EnemyRespawnEntry> entries;
  bool isActive = false;           // its enemies are in the world
  Ref<SceneObject> enemyTemplate;  // once it is needed
  Ref<SpawnPointStaticMinimapTracker> marker;
  Ref<SceneObject> countdown;

  // Only these remember their deaths when the game is closed.
  bool ShouldTrackOffline() const {
    return point.isOfflineReviveEnabled || point.pointCooldown > 30 || point.SpawnMaxPerDay > 0;
  }
  bool IsLost() const;  // its enemy had only one life

  // When the first of its enemies is back; none while one of them is there.
  std::optional<int64_t> EmptyUntil(int64_t now) const;
};

}  // namespace game

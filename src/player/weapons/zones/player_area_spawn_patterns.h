// Where the zones of an attack go: onto the target, onto any that are near, or out from the attacker in all directions.
// Nothing in the game calls OnTargetsOrAround yet.
#pragma once
#include <array>

#include "config/records/attacks.h"
#include "engine/base/math.h"

namespace game {

class PlayerTargetingSystem;

struct AreaSpawnPlaces {
  std::array<Vector3, 64> all;
  size_t count = 0;
  size_t atOnce = 1;  // the next ones wait for AreaSpawnInterval
};

struct PlayerAreaSpawnPatterns {
  static AreaSpawnPlaces Resolve(const AutoAttackDefinition& attack, const Ref<SceneObject>& source,
                                 const Ref<PlayerTargetingSystem>& targeting);
  // One on each of the nearest; when there are too few, the others go anywhere near.
  static AreaSpawnPlaces OnTargetsOrAround(const AutoAttackDefinition& attack, const Ref<SceneObject>& source,
                                           const Ref<PlayerTargetingSystem>& targeting);
};

}  // namespace game

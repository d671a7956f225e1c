// Whether something stands between two fighters.
// Nothing in the game calls HasLineOfSightFromPoint yet.
#pragma once
#include "engine/base/math.h"
#include "engine/content/layers.h"
#include "engine/space/collider.h"

namespace game {

struct CombatLineOfSightUtility {
  static constexpr engine::LayerMask UsualObstacles{~(1u << 2)};  // all but "Unseen"

  static bool HasLineOfSightBetweenPoints(engine::Vector3 from, engine::Vector3 to, engine::LayerMask obstacleLayers);
  // To a point of the target that high above its feet, but within it. A target that is gone can't be seen.
  static bool HasLineOfSightFromPoint(engine::Vector3 from, engine::Ref<engine::Collider> target,
                                      engine::LayerMask obstacleLayers, float targetHeight);
  // From one who stands there, with eyes that high above the ground, to another or to a part of him.
  static bool HasLineOfSight(engine::Vector3 from, engine::Vector3 to, engine::LayerMask obstacleLayers,
                             float originHeight, float targetHeight);
  static bool HasLineOfSight(engine::Vector3 from, engine::Ref<engine::Collider> target,
                             engine::LayerMask obstacleLayers, float originHeight, float targetHeight);
};

}  // namespace game

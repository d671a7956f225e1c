/*
 * Tests whether a ray between two points meets an obstacle, ignoring triggers. The overloads raise
 * the start to eye height and pick a point on the target, and all of them end in
 * HasLineOfSightBetweenPoints.
 */
#include "combat/line_of_sight.h"

#include <algorithm>

#include "engine/space/queries.h"

using namespace engine;

namespace game {

bool CombatLineOfSightUtility::HasLineOfSightBetweenPoints(Vector3 from, Vector3 to, LayerMask obstacleLayers) {
  constexpr float Touching = 0.001f;
  const float distance = Distance(from, to);
  // Points this close count as seeing each other, as there is hardly a direction left to cast a
  // ray in.
  return distance <= Touching || !Space::Ray(from, to - from, distance, obstacleLayers, Triggers::Ignored);
}

bool CombatLineOfSightUtility::HasLineOfSightFromPoint(Vector3 from, Ref<Collider> target, LayerMask obstacleLayers,
                                                       float targetHeight) {
  if (!target) return false;
  const Bounds bounds = target->WorldBounds();
  Vector3 point = bounds.Center();
  // Kept within the bounds: for a target from 0 to 2, a height of 1.5 aims at 1.5, 3 at 2, and -1
  // at 0.
  point.y = std::min(bounds.min.y + std::max(targetHeight, 0.0f), bounds.max.y);
  return HasLineOfSightBetweenPoints(from, point, obstacleLayers);
}

// A negative height counts as 0, so the start never sinks below the feet.
static Vector3 Raised(Vector3 feet, float height) { return feet + Vector3::Up() * std::max(height, 0.0f); }

bool CombatLineOfSightUtility::HasLineOfSight(Vector3 from, Vector3 to, LayerMask obstacleLayers, float originHeight,
                                              float targetHeight) {
  return HasLineOfSightBetweenPoints(Raised(from, originHeight), Raised(to, targetHeight), obstacleLayers);
}
bool CombatLineOfSightUtility::HasLineOfSight(Vector3 from, Ref<Collider> target, LayerMask obstacleLayers,
                                              float originHeight, float targetHeight) {
  return HasLineOfSightFromPoint(Raised(from, originHeight), target, obstacleLayers, targetHeight);
}

}  // namespace game

/*
 * Finds the ground with downward rays that ignore triggers, and fits flat objects to it. Lay works
 * in two passes: FindNormal gives the tilt from the ground under the corners, then a second set of
 * rays measures how far the tilted object must rise.
 */
#include "combat/launched/ground_alignment.h"

#include <algorithm>
#include <optional>

#include "engine/space/queries.h"

namespace game {

static std::optional<SpaceHit> Probe(Vector3 from, float length, LayerMask ground) {
  return Space::Ray(from, -Vector3::Up(), length, ground, Triggers::Ignored);
}

Vector3 GroundAlignment::Under(Vector3 place) const {
  const auto hit = Probe(place + Vector3::Up() * above, above + below, ground);
  return hit ? hit->point : place;
}

// That of the plane through the first three corners; with fewer, that of the ground in the middle.
static Vector3 FindNormal(Vector3 middle, Quaternion yaw, std::span<const Vector3> corners,
                          const GroundAlignment& how) {
  const auto probe = [&](Vector3 offset) {
    return Probe(middle + yaw * offset + Vector3::Up() * how.above, how.above + how.below, how.ground);
  };
  std::array<Vector3, 3> points;
  size_t found = 0;
  // Corners without ground are passed over, so a fourth one is probed only when an earlier one
  // missed.
  for (const Vector3 corner : corners)
    if (const auto hit = found < points.size() ? probe(corner) : std::nullopt) points[found++] = hit->point;
  if (found == points.size()) {
    const Vector3 normal = Cross(points[1] - points[0], points[2] - points[0]).Normalized();
    // The order of the corners decides which way the cross product points; a downward normal would
    // turn the object upside down.
    return normal.y < 0 ? -normal : normal;
  }
  const auto hit = probe({});
  return hit ? hit->normal : Vector3{};
}

void GroundAlignment::Lay(SceneObject& object, std::span<const Vector3> corners) const {
  const Vector3 middle = object.Position();
  const Quaternion yaw = Quaternion::Euler(0, object.EulerAngles().y, 0);
  const Vector3 normal = FindNormal(middle, yaw, corners, *this);
  if (normal == Vector3{}) return;
  // Yaw is applied first and the tilt after it, so the object keeps its heading on a slope.
  const Quaternion rotation = Quaternion::FromTo(Vector3::Up(), normal) * yaw;

  const float from = std::max(above, 1.0f);
  float lift = 0;
  const auto keepAbove = [&](Vector3 offset) {
    const Vector3 place = middle + rotation * offset;
    const auto hit = Probe({place.x, middle.y + from, place.z}, from + below, ground);
    // The largest gap wins: with corners 0.1 and 0.3 under the ground, the lift is 0.3. It starts
    // at 0, so the object is never lowered.
    if (hit) lift = std::max(lift, hit->point.y - place.y);
  };
  for (const Vector3 corner : corners) keepAbove(corner);
  keepAbove({});
  object.SetPlace(middle + Vector3::Up() * lift, rotation);
}

std::array<Vector3, 4> GroundAlignment::Corners(float halfSize) {
  return {{{halfSize, 0, halfSize}, {halfSize, 0, -halfSize}, {-halfSize, 0, halfSize}, {-halfSize, 0, -halfSize}}};
}

}  // namespace game

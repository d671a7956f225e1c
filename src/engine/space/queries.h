// Questions about what is where. They fill the caller's buffer, allocate nothing, and see places written a moment ago.
//
//   std::array<Ref<Collider>, 16> found;
//   const size_t count = Space::OverlapSphere(center, 3, found, enemies);    // what does not fit is dropped
//   for (const Ref<Collider>& collider : std::span(found).first(count)) ...
#pragma once
#include <optional>
#include <span>

#include "engine/content/layers.h"
#include "engine/space/collider.h"

namespace engine {

enum class Triggers : uint8_t { Included, Ignored };
DESCRIBE_ENUM(Triggers, Included, Ignored)

struct SpaceHit {
  Ref<Collider> collider;
  Vector3 point;
  Vector3 normal;      // away from what was hit
  float distance = 0;  // the way to the hit
};

class Space {
 public:
  // The nearest hit of a ray, or of a sphere on its way. What it touches or is inside of at the start is no hit; and a
  // sphere that begins on the ground rolls on over it, up slopes too.
  static std::optional<SpaceHit> Ray(Vector3 from, Vector3 direction, float length, LayerMask layers = LayerMask::All(),
                                     Triggers triggers = Triggers::Included);
  static std::optional<SpaceHit> SweepSphere(Vector3 from, float radius, Vector3 direction, float length,
                                             LayerMask layers = LayerMask::All(),
                                             Triggers triggers = Triggers::Included);
  // All hits, one a collider, in any order; returns how many.
  static size_t RayAll(Vector3 from, Vector3 direction, float length, std::span<SpaceHit> found,
                       LayerMask layers = LayerMask::All(), Triggers triggers = Triggers::Included);

  // What touches a shape; returns how many.
  static size_t OverlapSphere(Vector3 center, float radius, std::span<Ref<Collider>> found,
                              LayerMask layers = LayerMask::All(), Triggers triggers = Triggers::Included);
  static size_t OverlapCapsule(Vector3 oneEnd, Vector3 otherEnd, float radius, std::span<Ref<Collider>> found,
                               LayerMask layers = LayerMask::All(), Triggers triggers = Triggers::Included);
  // The shape of a collider, which may be switched off; a mesh counts with its bounds. Never finds itself.
  static size_t OverlapCollider(const Collider& shape, std::span<Ref<Collider>> found,
                                LayerMask layers = LayerMask::All(), Triggers triggers = Triggers::Included);
  static bool AnyInSphere(Vector3 center, float radius, LayerMask layers = LayerMask::All(),
                          Triggers triggers = Triggers::Included);

  // How to part two colliders, the first of them (no mesh) placed as told; none when they do not overlap.
  struct WayOut {
    Vector3 direction;  // in which the first has to go
    float distance;
  };
  static std::optional<WayOut> Penetration(const Collider& one, Vector3 position, Quaternion rotation,
                                           const Collider& other);
};

}  // namespace engine

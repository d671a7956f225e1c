/*
 * Answers rays, sweeps and overlaps by handing a Solid to the World and sifting the bodies it
 * visits. A ray is a sphere of radius 0, so Ray and SweepSphere share FindFirst, which passes over
 * what is touched at the start and lets spheres roll over ground. The overlaps share FindTouched,
 * which fills the caller's buffer. Penetration compares two colliders directly, without the World.
 */
#include "engine/space/queries.h"

#include "engine/space/world.h"

namespace engine {
namespace {

// So near is touched: a sphere that lies on the ground isn't held up by every unevenness below it.
constexpr float Touching = 0.005f;

bool IsTouchedAtStart(Solid start, const Body& body, const Stop& stop) {
  // A ray has no thickness to grow, so for it only a start inside the body counts.
  if (stop.atOnce || start.radius == 0) return stop.atOnce;
  start.radius += Touching;
  return Touch(start, body);
}

// What stands on the ground rolls on over it: also over the next piece of ground, and up a slope.
class Rolling {
 public:
  // Looks for ground once, at the start, with a sphere 0.005 larger, and only in those walkable
  // layers that the caller asked for. A ray never rolls.
  Rolling(const Solid& start, LayerMask layers) : ground_{layers.bits & Layers::Walkable().bits} {
    Solid feeler = start;
    feeler.radius += Touching;
    if (start.radius > 0 && ground_.bits)
      World::UpToDate().VisitTouched(feeler, ground_, Triggers::Ignored,
                                     [&](const Body&) { return isOnGround_ = true; });
  }

  // Finds what of this body stops it, when it rolls over the first thing.
  bool IsStopped(const Solid& start, Vector3 way, const Body& body, Stop& stop) const {
    // Off the ground, or against something that isn't ground, every hit stops it.
    if (!isOnGround_ || !ground_.Has(body.layer)) return true;
    if (!body.surface) return stop.normal.y < LeastRise;
    // The whole way ends at part 1, so 2 stands for no hit yet. The hit on the surface as a whole
    // may be mere ground; the triangles are swept one by one to find a wall, and stop then
    // describes that wall for the caller.
    stop.part = 2;
    body.surface->Visit(Along(start.GetBounds(), way), [&](const Solid& triangle) {
      Stop here;
      const Vector3 face = Cross(triangle.edges[0], triangle.edges[1]);
      // The height of the unit normal, compared without dividing by the length. Below 0.5 the
      // triangle is steeper than 60 degrees and is a wall; one of 45 degrees has about 0.71 and is
      // rolled over. The sign is dropped, so the winding of the triangle doesn't matter.
      if (std::abs(face.y) < LeastRise * face.Length() && Sweep(start, way, triangle, here) && here.part < stop.part)
        stop = here;
      return false;
    });
    return stop.part <= 1;
  }

 private:
  static constexpr float LeastRise = 0.5f;  // of the normal of what is no wall
  LayerMask ground_;
  bool isOnGround_ = false;
};

SpaceHit MakeHit(const Body& body, const Stop& stop, float length) {
  // part is the share of the way covered: 0.25 of a length of 8 is a distance of 2.
  return {body.GetRef(), stop.point, stop.normal, stop.part * length};
}

std::optional<SpaceHit> FindFirst(const Solid& start, Vector3 way, float length, LayerMask layers, Triggers triggers) {
  std::optional<SpaceHit> first;
  const Rolling rolling(start, layers);
  World::UpToDate().VisitOnWay(start, way, layers, triggers, [&](const Body& body, Stop stop) {
    // The cheap comparison of distances comes first and spares the other tests for bodies farther
    // off.
    if ((!first || stop.part * length < first->distance) && !IsTouchedAtStart(start, body, stop) &&
        rolling.IsStopped(start, way, body, stop))
      first = MakeHit(body, stop, length);
  });
  return first;
}

size_t FindTouched(const Solid& solid, std::span<Ref<Collider>> found, LayerMask layers, Triggers triggers,
                   const Collider* except = nullptr) {
  size_t count = 0;
  // Needed because the visitor stores a body before it compares the count with the size.
  if (found.empty()) return 0;
  World::UpToDate().VisitTouched(solid, layers, triggers, [&](const Body& body) {
    if (body.collider != except) found[count++] = body.GetRef();
    return count == found.size();
  });
  return count;
}

}  // namespace

std::optional<SpaceHit> Space::Ray(Vector3 from, Vector3 direction, float length, LayerMask layers, Triggers triggers) {
  return FindFirst(Solid::Sphere(from, 0), direction.Normalized() * length, length, layers, triggers);
}

std::optional<SpaceHit> Space::SweepSphere(Vector3 from, float radius, Vector3 direction, float length,
                                           LayerMask layers, Triggers triggers) {
  return FindFirst(Solid::Sphere(from, radius), direction.Normalized() * length, length, layers, triggers);
}

size_t Space::RayAll(Vector3 from, Vector3 direction, float length, std::span<SpaceHit> found, LayerMask layers,
                     Triggers triggers) {
  size_t count = 0;
  World::UpToDate().VisitOnWay(Solid::Sphere(from, 0), direction.Normalized() * length, layers, triggers,
                               [&](const Body& body, const Stop& stop) {
                                 // Bodies around the starting point are left out. The hits aren't
                                 // sorted by distance, and those beyond the buffer's size are
                                 // dropped.
                                 if (!stop.atOnce && count < found.size()) found[count++] = MakeHit(body, stop, length);
                               });
  return count;
}

size_t Space::OverlapSphere(Vector3 center, float radius, std::span<Ref<Collider>> found, LayerMask layers,
                            Triggers triggers) {
  return FindTouched(Solid::Sphere(center, radius), found, layers, triggers);
}

size_t Space::OverlapCapsule(Vector3 oneEnd, Vector3 otherEnd, float radius, std::span<Ref<Collider>> found,
                             LayerMask layers, Triggers triggers) {
  return FindTouched(Solid::Capsule(oneEnd, otherEnd, radius), found, layers, triggers);
}

size_t Space::OverlapCollider(const Collider& shape, std::span<Ref<Collider>> found, LayerMask layers,
                              Triggers triggers) {
  Solid solid;
  // A shape without a single solid is replaced by the box around it, so colliders may be found
  // that only touch the box.
  if (!shape.GetSolid(shape.Owner().WorldMatrix(), solid)) {
    const Bounds bounds = shape.WorldBounds();
    solid = Solid::PlacedBox({}, bounds.Center(), bounds.Size());
  }
  return FindTouched(solid, found, layers, triggers, &shape);
}

bool Space::AnyInSphere(Vector3 center, float radius, LayerMask layers, Triggers triggers) {
  // Room for one is enough: the search is over at the first.
  std::array<Ref<Collider>, 1> found;
  return OverlapSphere(center, radius, found, layers, triggers) > 0;
}

// Tries the first collider at the given position and rotation, with its own scale, while the other
// stays where it is. If the first has no single solid, the answer is none.
std::optional<Space::WayOut> Space::Penetration(const Collider& one, Vector3 position, Quaternion rotation,
                                                const Collider& other) {
  Solid mine, others;
  if (!one.GetSolid(Matrix::Placement(position, rotation, one.Owner().Scale()), mine)) return {};
  const Matrix& place = other.Owner().WorldMatrix();
  std::optional<WayOut> deepest;
  const auto consider = [&](const Solid& solid) {
    const Gap gap = Between(mine, solid);
    // A negative gap is an overlap: -0.3 gives a depth of 0.3. Mere contact, at 0, doesn't count.
    const auto depth = static_cast<float>(-gap.distance);
    if (depth > 0 && (!deepest || depth > deepest->distance)) deepest = {gap.normal, depth};
    // Goes on to the next triangle, as the deepest one decides.
    return false;
  };
  if (other.GetSolid(place, others))
    consider(others);
  else if (const SurfaceTree* tree = other.GetTree())
    PlacedSurface{tree, place, place.Inverse()}.Visit(mine.GetBounds(), consider);
  return deepest;
}

}  // namespace engine

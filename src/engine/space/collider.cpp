/*
 * Connects colliders to the World and works out their shapes in world space. Switching on and off,
 * ending and changes of shape are all passed on to the World. Questions about a collider try
 * GetSolid first, then the triangles of its surface tree, and fall back on the owner's position
 * when it has neither.
 */
#include "engine/space/collider.h"

#include "engine/base/register.h"
#include "engine/content/layers.h"
#include "engine/space/world.h"

COMPONENT(engine::BoxCollider)
COMPONENT(engine::SphereCollider)
COMPONENT(engine::CapsuleCollider)
COMPONENT(engine::MeshCollider)
COMPONENT(engine::OneBody)

namespace engine {

// ---- life ----

void Collider::OnCreated() { Owner().ReportMovesTo(this); }
void Collider::OnEnabled() { World::Get().SwitchOn(*this); }
void Collider::OnDisabled() { World::Get().SwitchOff(*this); }
void Collider::OnDestroyed() { World::Get().End(*this); }
void Collider::ShapeChanged() { World::Get().Change(*this); }

// A trigger is never static, even on a static layer.
bool Collider::IsStatic() const { return !trigger && Layers::Static().Has(Owner().Layer()); }

// ---- questions about one ----

Bounds Collider::WorldBounds() const {
  const Matrix& place = Owner().WorldMatrix();
  Solid solid;
  if (GetSolid(place, solid)) return solid.GetBounds();
  const SurfaceTree* const tree = GetTree();
  return tree ? Placed(tree->Box(), place) : Bounds{place.Position(), place.Position()};
}

// Looks in ever larger boxes around the point.
static Vector3 ClosestOnSurface(const PlacedSurface& surface, Vector3 point) {
  const Solid here = Solid::Sphere(point, 0);
  const Bounds all = Join(surface.GetBounds(), here.GetBounds());
  const float farthest = all.Size().Length();
  Vector3 closest = point;
  double least = std::numeric_limits<double>::max();
  // A triangle outside the box is farther away than reach, so the search may end once the least
  // distance is within it. With the surface 3 away, reach 1 can't settle it, but reach 4 can. Past
  // farthest the box holds the whole surface; if nothing was found even then, the point itself is
  // returned.
  for (float reach = 1; least > reach; reach *= 4) {
    const Vector3 around{reach, reach, reach};
    surface.Visit({point - around, point + around}, [&](const Solid& triangle) {
      const Gap gap = Between(here, triangle);
      if (gap.distance < least) least = gap.distance, closest = gap.point;
      return false;
    });
    if (reach > farthest) break;
  }
  return closest;
}

Vector3 Collider::ClosestPoint(Vector3 point) const {
  const Matrix& place = Owner().WorldMatrix();
  Solid solid;
  if (!GetSolid(place, solid)) {
    const SurfaceTree* const tree = GetTree();
    return tree ? ClosestOnSurface({tree, place, place.Inverse()}, point) : place.Position();
  }
  const Gap gap = Between(Solid::Sphere(point, 0), solid);
  // A point inside a solid is its own closest point. A surface has no inside: there the answer
  // lies on a triangle.
  return gap.distance > 0 ? gap.point : point;
}

// ---- shapes ----

static Vector3 Column(const Matrix& place, CapsuleAxis axis) {
  const float* column = place.m + 4 * static_cast<int>(axis);
  return {column[0], column[1], column[2]};
}

bool BoxCollider::GetSolid(const Matrix& place, Solid& out) const {
  out = Solid::PlacedBox(place, center, size);
  return true;
}

bool SphereCollider::GetSolid(const Matrix& place, Solid& out) const {
  // A sphere stays round under uneven scale and takes the largest: radius 0.5 scaled by 1, 2 and 1
  // becomes 1.
  const float scale = std::max({Column(place, CapsuleAxis::X).Length(), Column(place, CapsuleAxis::Y).Length(),
                                Column(place, CapsuleAxis::Z).Length()});
  out = Solid::Sphere(place.Point(center), std::abs(radius) * scale);
  return true;
}

bool CapsuleCollider::GetSolid(const Matrix& place, Solid& out) const {
  const Vector3 along = Column(place, direction);
  float across = 0;
  for (const CapsuleAxis axis : {CapsuleAxis::X, CapsuleAxis::Y, CapsuleAxis::Z})
    if (axis != direction) across = std::max(across, Column(place, axis).Length());
  const float round = std::abs(radius) * across;
  // From the middle to the centre of a round end. Height 2 and radius 0.5, unscaled, give 0.5, so
  // the ends reach 1 from the middle. A height below twice the radius gives 0, which leaves a
  // sphere.
  const Vector3 half = along.Normalized() * std::max(std::abs(height) * along.Length() / 2 - round, 0.0f);
  const Vector3 middle = place.Point(center);
  out = Solid::Capsule(middle - half, middle + half, round);
  return true;
}

const SurfaceTree& MeshSurface::GetTree() const {
  // Built at the first request and kept, so later calls cost nothing.
  if (!tree_) tree_ = std::make_shared<SurfaceTree>(*this);
  return *tree_;
}

void MeshCollider::OnChecked() { GetTree(); }

void MeshCollider::SetSurface(std::shared_ptr<MeshSurface> value) {
  // Built before the old surface is replaced: if this throws, the collider keeps what it had.
  // ShapeChanged comes last, so that the World is told when the new surface is in place.
  if (value) value->GetTree();
  surface = std::move(value);
  ShapeChanged();
}

}  // namespace engine

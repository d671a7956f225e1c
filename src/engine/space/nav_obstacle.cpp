/*
 * Tells the meshes when obstacles and links come, go or, for obstacles, move, so that the tiles
 * around them are built anew.
 */
#include "engine/space/nav_obstacle.h"

#include "engine/base/register.h"
#include "engine/space/nav_meshes.h"
#include "engine/space/solid.h"

COMPONENT(engine::NavObstacle)
COMPONENT(engine::NavArea)
COMPONENT(engine::NavLink)

namespace engine {

Solid NavObstacle::GetSolid() const { return Solid::PlacedBox(Owner().WorldMatrix(), center, size); }

void NavObstacle::OnEnabled() {
  // Kept because the object may have moved by the time it is disabled, while the hole is still
  // here.
  known_ = GetSolid().GetBounds();
  NavMeshes::Get().Join(*this);
  NavMeshes::Get().Change(known_);
}
void NavObstacle::OnDisabled() {
  NavMeshes::Get().Leave(*this);
  NavMeshes::Get().Change(known_);
}

void NavObstacle::Follow() {
  constexpr float Unnoticed = 0.1f;
  const Bounds now = GetSolid().GetBounds();
  if (Distance(now.min, known_.min) < Unnoticed && Distance(now.max, known_.max) < Unnoticed) return;
  // Both places change: the old one opens, the new one closes. Moves below 0.1 add up, since
  // known_ stays.
  NavMeshes::Get().Change(known_);
  NavMeshes::Get().Change(now);
  known_ = now;
}

static Bounds Around(Vector3 point) { return {point, point}; }

void NavLink::OnEnabled() {
  NavMeshes::Get().Join(*this);
  // The start is enough, because its tile holds the whole link.
  NavMeshes::Get().Change(Around(StartInWorld()));
}
void NavLink::OnDisabled() {
  NavMeshes::Get().Leave(*this);
  NavMeshes::Get().Change(Around(StartInWorld()));
}

}  // namespace engine

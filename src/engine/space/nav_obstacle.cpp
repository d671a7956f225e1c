#include "engine/space/nav_obstacle.h"

#include "engine/base/register.h"
#include "engine/space/nav_mesh.h"
#include "engine/space/solid.h"

COMPONENT(engine::NavObstacle)
COMPONENT(engine::NavArea)
COMPONENT(engine::NavLink)

namespace engine {

Solid NavObstacle::GetSolid() const { return Solid::PlacedBox(Owner().WorldMatrix(), center, size); }

void NavObstacle::OnEnabled() {
  known_ = GetSolid().GetBounds();
  NavMesh::Get().Join(*this);
  NavMesh::Get().Change(known_);
}
void NavObstacle::OnDisabled() {
  NavMesh::Get().Leave(*this);
  NavMesh::Get().Change(known_);
}

void NavObstacle::Follow() {
  constexpr float Unnoticed = 0.1f;
  const Bounds now = GetSolid().GetBounds();
  if (Distance(now.min, known_.min) < Unnoticed && Distance(now.max, known_.max) < Unnoticed) return;
  NavMesh::Get().Change(known_);
  NavMesh::Get().Change(now);
  known_ = now;
}

static Bounds Around(Vector3 point) { return {point, point}; }

void NavLink::OnEnabled() {
  NavMesh::Get().Join(*this);
  NavMesh::Get().Change(Around(StartInWorld()));
}
void NavLink::OnDisabled() {
  NavMesh::Get().Leave(*this);
  NavMesh::Get().Change(Around(StartInWorld()));
}

}  // namespace engine

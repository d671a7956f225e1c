/*
 * Gives game code one walker's settings and controls, and passes most calls on to the Way that the
 * agent owns. Switching on joins the crowd, whose step then plans, walks and pushes the agents
 * apart; switching off leaves it. Calls that need the mesh ask IsOnMesh first, which is also false
 * while the agent is switched off.
 */
#include "engine/space/nav_agent.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/crowd.h"
#include "engine/space/nav_way.h"

COMPONENT(engine::NavAgent)

namespace engine {

NavAgent::NavAgent() : way_(std::make_unique<Way>(*this)) {}
// Stands here because the header only declares Way, and unique_ptr needs the whole type to delete
// it.
NavAgent::~NavAgent() = default;

void NavAgent::OnEnabled() {
  Crowd::Get().Join(*this);
  // May fail without harm: the crowd tries again in each step while the agent is off the mesh.
  Crowd::BindToObject(*this);
}
void NavAgent::OnDisabled() {
  // The crowd keeps plain pointers, also in its queue for plans, so both must go before the agent
  // does.
  Crowd::Get().Leave(*this);
  way_->velocity = way_->push = {};
  way_->Unbind();
}

bool NavAgent::IsOnMesh() const { return IsRunning() && way_->IsOnMesh(); }

bool NavAgent::Warp(Vector3 point) {
  if (!way_->Bind(point, {2, 4, 2})) return false;
  way_->velocity = {};
  if (!IsRunning())
    way_->Unbind();  // it binds anew where its object then is
  else if (updatePosition)
    Crowd::PlaceObject(*this);
  return true;
}

bool NavAgent::SetDestination(Vector3 point) {
  if (!IsOnMesh() || !way_->Request(point)) return false;
  // Planned before this returns if work is left and nobody waits; otherwise it queues.
  if (way_->IsPending()) Crowd::Get().PlanSoon(*this);
  return true;
}
Vector3 NavAgent::Destination() const { return way_->Destination(); }
bool NavAgent::IsStopped() const { return way_->stopped; }
void NavAgent::SetStopped(bool stopped) { way_->stopped = stopped; }
void NavAgent::ClearPath() { way_->Clear(); }

bool NavAgent::HasPath() const { return way_->HasPath(); }
bool NavAgent::IsPathPending() const { return way_->IsPending(); }
bool NavAgent::IsPathStale() const { return way_->IsStale(); }
PathStatus NavAgent::GetPathStatus() const { return way_->Status(); }
float NavAgent::RemainingDistance() const { return way_->Remaining(); }
Vector3 NavAgent::SteeringTarget() const { return way_->HasPath() ? way_->NextCorner() : NextPosition(); }
bool NavAgent::FindPath(Vector3 target, NavPath& path) const {
  path.Clear();
  way_->FollowMesh();
  return IsOnMesh() && way_->Mesh().FindPath(way_->OnMesh(), target, path, areaMask);
}
std::optional<Vector3> NavAgent::Blocked(Vector3 target) const {
  way_->FollowMesh();
  const Vector3 here = way_->Place();
  // Off the mesh it counts as blocked on the spot, since none would mean a free way.
  if (!IsOnMesh()) return here;
  return way_->Mesh().Blocked(way_->OnMesh(), {here.x, target.y, here.z}, target, areaMask);
}
std::optional<Vector3> NavAgent::Nearest(Vector3 point, float within) const {
  return NavMeshes::Get().For(radius).Nearest(point, within, areaMask);
}

Vector3 NavAgent::NextPosition() const { return way_->Place(); }
void NavAgent::SetNextPosition(Vector3 position) {
  if (!IsOnMesh()) return;
  way_->SetPlace(position);
  if (way_->IsPending()) Crowd::Get().PlanSoon(*this);
}
Vector3 NavAgent::DesiredVelocity() const { return way_->Desired(); }
Vector3 NavAgent::Velocity() const { return way_->velocity; }
void NavAgent::SetVelocity(Vector3 velocity) { way_->velocity = velocity; }
Vector3 NavAgent::Carry(Vector3 way) {
  const Vector3 here = Position(), offset = Vector3::Up() * baseOffset;
  if (!IsOnMesh()) return here + way;
  // The push comes from the last crowd step and is cut so that both together make no jump. At
  // speed 3.5 and 0.02 seconds the limit is 0.133: a step of 0.1 with a push of 0.1 the same way
  // gets only 0.033 of the push.
  SetNextPosition(here - offset + way + Crowd::WithoutAJump(*this, way_->push, way.Flat(), Time::Delta()));
  way_->carriedBy = way.Flat();
  return NextPosition() + offset;
}
void NavAgent::Move(Vector3 offset) {
  if (!IsOnMesh()) return;
  way_->Move(offset);
  if (updatePosition) Crowd::PlaceObject(*this);
}

bool NavAgent::IsOnLink() const { return way_->IsOnLink(); }
Vector3 NavAgent::LinkEnd() const { return way_->LinkEnd(); }
void NavAgent::CompleteLink() {
  if (way_->IsOnLink()) way_->LeaveLink();
}

}  // namespace engine

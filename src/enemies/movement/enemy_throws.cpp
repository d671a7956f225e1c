// How an enemy is thrown, pulled, and dashes.
#include <algorithm>

#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/space/nav_agent.h"
#include "engine/space/queries.h"

namespace game {

// Shortens the way twice, first at the edge the agent reports, then at the first obstacle a swept
// sphere meets; the shorter length holds. The skin is taken off last: asked for 3 units with a hit
// at 2, it ends 1.95 from `start`. A length under the skin gives 0, so it never ends behind its
// start.
std::optional<Vector3> EnemyMovement::TryResolveScriptedMovementTarget(Vector3 start, Vector3 requested) const {
  if (!agent || !agent->IsEnabled()) return {};
  const Vector3 way = requested - start, direction = way.Flat().Normalized();
  if (way.Flat().SquaredLength() <= Nowhere) return start;
  float length = way.Length();
  // The edge is measured from the agent's own next position, not from `start`, which may be the
  // pivot that WhereThrustEnds passes.
  if (const auto edge = agent->Blocked(requested))
    length = std::min(length, (*edge - agent->NextPosition()).Flat().Length());
  // A little thinner than the agent, and raised by its own radius so that the sphere's lowest
  // point is level with `start`.
  const float radius = std::max(agent->radius * 0.95f, 0.01f);
  if (const auto hit = Space::SweepSphere(start + Vector3::Up() * radius, radius, direction, length, thrustObstacleMask,
                                          Triggers::Ignored))
    length = std::min(length, hit->distance);
  const Vector3 end = start + direction * std::max(length - thrustCollisionSkin, 0.0f);
  const auto ground = agent->Nearest(end, thrustNavMeshSampleDistance);
  // Only x and z come from the ground that was found; the height stays that of `end`. With no
  // ground in reach, `end` holds as it is.
  return ground ? Vector3{ground->x, end.y, ground->z} : end;
}

bool EnemyMovement::TryPush(Vector3 sourcePosition, float pushForce, float movementLockDuration, bool forced) {
  // `forced` skips both CanBePushed and the test of the force, but a distance of 0 or less is
  // still refused below.
  if (!enemy_ || enemy_->IsDead() || (!forced && (!enemy_->CanBePushed() || pushForce <= 0))) return false;
  Vector3 direction = (Position() - sourcePosition).Flat();
  // Pushed from the very place where it stands, it has no way to flee along, so it is thrown
  // backwards.
  if (direction.SquaredLength() <= Nowhere) direction = -Owner().Forward().Flat();
  const float distance = std::min(pushForce, enemy_->MaxPushForce());
  if (distance <= 0) return false;
  const auto end = TryResolveScriptedMovementTarget(Position(), Position() + direction.Normalized() * distance);
  if (!end) return false;
  // The lock comes only once an end is known, so that a refused push doesn't hold it. The slide is
  // fast at first: after half of pushDuration it has covered 1 - 0.5³ = 0.875 of the way.
  ApplyMovementLock(movementLockDuration);
  push_.Start((*end - Position()).Flat(), pushDuration, Slide::Course::SlowingDown);
  return true;
}

bool EnemyMovement::TryPullTowards(Vector3 targetCenter, float pullDistance) {
  constexpr float There = 0.05f;
  if (!enemy_ || enemy_->IsDead() || !enemy_->CanBePushed()) return false;
  const Vector3 way = (targetCenter - Position()).Flat();
  if (way.Length() <= There) return false;
  // It doesn't go beyond the centre: 5 units away, a pull of 3 moves it 3 and a pull of 8 moves it
  // 5.
  const auto end = TryResolveScriptedMovementTarget(Position(), Position() + MoveTowards(Vector3(), way, pullDistance));
  if (!end) return false;
  Place(*end);
  return true;
}

// The way is tried from the pivot, and what is left of it is then added to the body's position.
// Without an agent it stays where it is, which TryThrust takes as a refusal.
Vector3 EnemyMovement::WhereThrustEnds(Vector3 place) const {
  const Vector3 start = enemy_->PivotTransform()->Position();
  const auto end = TryResolveScriptedMovementTarget(start, start + (place - Position()).Flat());
  return end ? Position() + (*end - start).Flat() : Position();
}

bool EnemyMovement::TryThrustForward(float distance, float speed, std::function<void()> onCompleted) {
  return TryThrust(distance, speed, Owner().Forward().Flat(), std::move(onCompleted));
}

bool EnemyMovement::TryThrust(float distance, float speed, Vector3 direction, std::function<void()> onCompleted) {
  constexpr float Step = 0.32f;  // is no dash
  if (distance <= 0 || speed <= 0 || !enemy_ || direction.Flat().SquaredLength() <= Nowhere) return false;
  const Vector3 way = WhereThrustEnds(Position() + direction.Flat().Normalized() * distance) - Position();
  if (way.SquaredLength() <= Nowhere) return false;
  // The lock lasts as long as the shortened dash: 3 units at speed 6 hold it for half a second.
  ApplyMovementLock(way.Length() / speed);
  thrustCompletedCallback_ = std::move(onCompleted);
  // A way of 0.32 or less is covered at once, and the callback then runs before TryThrust returns.
  // It must be stored before this branch.
  if (way.Length() > Step) {
    thrust_.Start(way, way.Length() / speed, Slide::Course::Steady);
  } else {
    Place(Position() + way);
    EndThrust();
  }
  return true;
}

void EnemyMovement::EndThrust() {
  thrust_.Stop();
  // The member is emptied before the call, so that a callback which starts another dash can store
  // its own without losing it here.
  if (const auto callback = std::exchange(thrustCompletedCallback_, {})) callback();
}

void EnemyMovement::Place(Vector3 position) {
  Owner().SetPosition(position);
  if (agent) agent->SetNextPosition(position);
}

void EnemyMovement::SnapPositionTo(Vector3 position) {
  if (agent) agent->Warp(position);
  Owner().SetPosition(position);
}

}  // namespace game

/*
 * Lets the agent plan the way while the clips' root motion carries the body. MoveTo and Stop set
 * the wish; OnUpdate makes speed, gait and rotation of it, and OnAfterAnimation moves the body,
 * once the clips have given their step for the frame. Holds, locks, hesitation and the animation
 * gate work through shared fields that AskedSpeed, Turn and MoveTo respect. Agent and animator may
 * each be missing: without an agent it can't walk, but pushes, thrusts and clips still move it.
 */
#include "enemies/movement/enemy_movement.h"

#include <algorithm>

#include "combat/hits/combat_shared_attributes.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/nav_agent.h"

COMPONENT(game::EnemyMovement)

namespace game {
namespace {

constexpr AnimatorParameter VelocityHash = EnemyAnimationHash::Velocity, PaceHash = "pace";

// IsHunting compares with exactly 1, so a change to these numbers also changes which thresholds
// NeedsPath uses.
float GaitIn(EnemyState state) {
  switch (state) {
    case EnemyState::Chase:
    case EnemyState::Flee: return 1;
    case EnemyState::Patrol:
    case EnemyState::Return: return 0.5f;
    default: return 0;
  }
}

// Both ends are kept within 0 to 99 and the upper one never falls below the lower: (50, 20)
// becomes 50 to 50.
int RandomPriority(Vector2 range) {
  const int lowest = std::clamp(RoundHalfToEven(range.x), 0, 99);
  return Random::Between(lowest, std::clamp(RoundHalfToEven(range.y), lowest, 99));
}

}  // namespace

void EnemyMovement::OnCreated() {
  enemy_ = Get<EnemyBase>();
  if (!agent) agent = Get<NavAgent>();
  if (!animator) animator = GetInChildren<Animator>(Search::WithInactive);
  if (animator) animator->rootMotion = true;
  if (!agent) return;
  // MoveBody and Turn place the body themselves; an agent that did so too would work against them.
  agent->updatePosition = agent->updateRotation = false;
  if (enemy_ && enemy_->enemyAI) agent->avoidancePriority = RandomPriority(enemy_->enemyAI->avoidancePriorityRange);
}

// ---- every frame ----

void EnemyMovement::OnUpdate() {
  const float seconds = Time::Delta();
  // The timers run down first, so that Pace and Turn already go by this frame's values.
  movementLockTimer_ = std::max(movementLockTimer_ - seconds, 0.0f);
  hesitation_ = std::max(hesitation_ - seconds, 0.0f);
  Pace(seconds);
  if (isRotationEnabled_ && movementLockTimer_ <= 0) Turn(seconds);
}

void EnemyMovement::OnAfterAnimation() {
  // Read before Advance, which may finish the thrust. So EndThrust comes in the very frame in
  // which it ends, after its last step has been taken.
  const bool isDashing = thrust_.IsRunning();
  MoveBody(push_.Advance(Time::Delta()) + thrust_.Advance(Time::Delta()));
  if (isDashing && !thrust_.IsRunning()) EndThrust();
}

float EnemyMovement::AskedSpeed() const {
  // A hold or hesitation goes before the gate, so not even animationStoppedSpeed applies then. The
  // multiplier counts only with the gate in use.
  if (IsHeld() || hesitation_ > 0) return 0;
  if (!useAnimationMovementGate) return requestedSpeed_;
  return animationAllowsMovement_ ? requestedSpeed_ * moveSpeedMultiplpier : animationStoppedSpeed;
}

// Whoever has nowhere to go stands.
void EnemyMovement::Pace(float seconds) {
  if (!agent) return;
  agent->speed = AskedSpeed();
  const bool isUnderWay = agent->DesiredVelocity().SquaredLength() > 0;
  const float wanted = isUnderWay && enemy_ ? GaitIn(enemy_->GetCurrentState()) : 0;
  // With a smoothTime of 0.2 and a frame of 0.02 seconds the gait covers a tenth of what is left.
  // The limit of 1 keeps a long frame from overshooting, and a smoothTime of 0 takes the new gait
  // at once.
  const float share = smoothTime > 0 ? std::min(seconds / smoothTime, 1.0f) : 1;
  ShowGait(IsHeld() ? 0 : Lerp(gait_, wanted, share));
}

void EnemyMovement::ShowGait(float gait) {
  constexpr float Invisible = 0.01f;  // a clip that is hardly there costs as much as another
  if (gait < Invisible) gait = 0;
  // The animator is written to only when the value changes, so an enemy at rest costs no call.
  if (std::exchange(gait_, gait) != gait && animator) animator->SetFloat(VelocityHash, gait);
}

void EnemyMovement::Turn(float seconds) {
  const Vector3 way = WayToFace();
  // So short a way has no usable direction; the body keeps its heading.
  if (way.SquaredLength() <= Nowhere) return;
  SceneObject& body = Owner();
  body.SetRotation(RotateTowards(body.Rotation(), Quaternion::Look(way), angularSpeed * seconds));
}

Vector3 EnemyMovement::WayToFace() const {
  // A rotation target goes before the path. Without one it faces the way it really moves, which
  // may bend around others, and when it hardly moves, the next point to steer for.
  if (rotationTarget_) return (rotationTarget_->Position() - Position()).Flat();
  if (isRotationFallbackSuppressed_ || !agent || !agent->HasPath()) return {};
  const Vector3 aroundOthers = agent->Velocity().Flat();
  return aroundOthers.SquaredLength() > Nowhere ? aroundOthers : (agent->SteeringTarget() - Position()).Flat();
}

// Its clips don't take it into whom it strikes.
Vector3 EnemyMovement::StepBeforeTarget(Vector3 step) const {
  constexpr float TargetRadius = 0.35f;
  if (!agent || !enemy_ || !enemy_->playerTransform) return step;
  const Vector3 offset = (enemy_->playerTransform->Position() - Position()).Flat(), ahead = offset.Normalized();
  // At distance 2 with an agent radius of 0.5 the room is 1.15, so a step of 1.5 straight ahead is
  // cut to 1.15. Sideways steps and steps back stay whole, and with no room left just the forward
  // part is taken away.
  const float room = std::max(offset.Length() - agent->radius - TargetRadius, 0.0f);
  return step - ahead * std::max(Dot(step, ahead) - room, 0.0f);
}

void EnemyMovement::MoveBody(Vector3 thrown) {
  // Only the clips' step is held back before the target; pushes and thrusts are added in full.
  const Vector3 way = thrown + (animator ? StepBeforeTarget(animator->RootMotion().Flat()) : Vector3());
  Owner().SetPosition(agent ? agent->Carry(way) : Position() + way);
}

// ---- walking ----

bool EnemyMovement::IsHunting() const {
  return enemy_ && enemy_->playerTransform && GaitIn(enemy_->GetCurrentState()) == 1;
}

bool EnemyMovement::NeedsPath(Vector3 target) const {
  const bool isHunting = IsHunting();
  const float threshold = isHunting ? chaseDestinationChangeThreshold : destinationChangeThreshold;
  const float interval = isHunting ? chaseDestinationRefreshInterval : destinationRefreshInterval;
  if (!agent->HasPath() && !agent->IsPathPending()) return true;
  if (Distance(lastRequestedDestination_, target) > threshold) return true;
  // The agent's own destination can differ from the one asked for. That is worth another request,
  // but no more than one per interval, because finding paths is dear.
  return Time::Now() - lastDestinationRefreshTime_ >= double{interval} &&
         Distance(agent->Destination(), target) > threshold;
}

void EnemyMovement::MoveTo(Vector3 target, float speed) {
  if (!agent || isCulled_) return;
  if (IsHeld()) return Stop();
  agent->SetStopped(false);
  // Comes before the question of a new path, so a changed speed also takes effect on the way
  // already chosen.
  if (std::exchange(requestedSpeed_, speed) != speed && animator) animator->SetFloat(PaceHash, speed);
  if (!NeedsPath(target)) return;
  agent->SetDestination(target);
  lastRequestedDestination_ = target;
  lastDestinationRefreshTime_ = Time::Now();
}

void EnemyMovement::Stop() {
  // Already at rest nothing is done, so states can call this on every thought.
  if (!agent || (agent->IsStopped() && !agent->HasPath() && !agent->IsPathPending())) return;
  agent->SetStopped(true);
  agent->ClearPath();
  agent->SetVelocity({});
}

// The longer time wins: 0.2 asked while 0.5 remains leaves 0.5.
void EnemyMovement::Hesitate(float seconds) { hesitation_ = std::max(hesitation_, seconds); }

bool EnemyMovement::ReachDestination() const { return agent && agent->RemainingDistance() <= stopDistance; }

bool EnemyMovement::IsMoving() const {
  return agent && !agent->IsStopped() && agent->HasPath() && !agent->IsPathPending() && !ReachDestination();
}

// Whoever has lost the ground is put back on it first.
bool EnemyMovement::CanReach(Vector3 point) {
  constexpr float Lost = 4;
  if (!agent || !agent->IsEnabled()) return false;
  if (!agent->IsOnMesh())
    if (const auto ground = Navigation::Nearest(Position(), Lost)) SnapPositionTo(*ground);
  // A path that leads just part of the way doesn't count.
  return agent->FindPath(point, path_) && path_.status == PathStatus::Complete;
}

bool EnemyMovement::IsCutOffFrom(Vector3 point, float reach) const {
  const auto end = agent ? agent->Blocked(point) : std::nullopt;
  // Where the way is blocked, what matters is how far its end lies from the point: 3 away with a
  // reach of 2 is cut off, 1.5 away is not, since the attack gets there.
  return end && (point - *end).Flat().Length() > reach;
}

std::optional<Vector3> EnemyMovement::FindReachable(Vector3 near, float within) {
  // The nearest place on the ground may lie where no way leads, so it must pass CanReach as well.
  const auto point = agent ? agent->Nearest(near, within) : std::nullopt;
  return point && CanReach(*point) ? point : std::nullopt;
}

void EnemyMovement::ForgetDestination() {
  lastRequestedDestination_ = Position();
  lastDestinationRefreshTime_ = 0;
}

void EnemyMovement::SetRotationTarget(Ref<SceneObject> target, bool suppressFallbackWhenNull) {
  rotationTarget_ = target;
  // Suppression holds only without a target. WayToFace then gives nothing, and the body keeps its
  // heading instead of turning along its path.
  isRotationFallbackSuppressed_ = suppressFallbackWhenNull && !target;
}

void EnemyMovement::ApplyMovementLock(float seconds) {
  // A shorter lock doesn't cut a longer one. While it lasts, OnUpdate doesn't turn the body
  // either.
  movementLockTimer_ = std::max(movementLockTimer_, seconds);
  Stop();
  ShowGait(0);
}

// ---- told by its mind ----

void EnemyMovement::ResetMovementState() {
  push_.Stop(), thrust_.Stop();
  // Emptied without being called: a thrust broken off here doesn't count as completed.
  thrustCompletedCallback_ = {};
  movementLockTimer_ = hesitation_ = 0;
  requestedSpeed_ = 0;  // its clips have forgotten it
  isPaused_ = false;
  isRotationEnabled_ = animationAllowsMovement_ = true;
  SetRotationTarget({});
  ShowGait(0);
  if (!agent) return;
  agent->SetEnabled(!isCulled_);
  // The body may have been put elsewhere, so the agent is brought to it before the old path and
  // destination are dropped.
  agent->Warp(Position());
  Stop();
  ForgetDestination();
}

// A corpse is in nobody's way.
void EnemyMovement::OnChangeState(EnemyState state) {
  // A clip that was cut short by the change might have left the gate closed, and the new state
  // couldn't walk.
  animationAllowsMovement_ = true;
  if (agent && state == EnemyState::Dead) agent->SetEnabled(false);
}

// Far from the player it costs nothing.
void EnemyMovement::SetCulled(bool culled) {
  // Repeated calls with the same value end here, so a walk under way isn't stopped by them.
  if (std::exchange(isCulled_, culled) == culled) return;
  // Stopping comes before the agent is switched off, so that no old path is left for its return.
  Stop();
  ShowGait(0);
  push_.Stop(), thrust_.Stop();
  thrustCompletedCallback_ = {};
  ForgetDestination();
  // The dead keep their agent off when the player comes near again, as OnChangeState left it.
  if (agent) agent->SetEnabled(!culled && !(enemy_ && enemy_->IsDead()));
  if (animator) animator->SetEnabled(!culled);
  SetEnabled(!culled);
}

}  // namespace game

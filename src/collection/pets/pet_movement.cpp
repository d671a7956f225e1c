/*
 * Moves a pet on foot along the navigation mesh, and under a rider with a character mover. On foot
 * the agent only plans: MoveTo gives it a destination, and every update carries the object to the
 * agent's next position until the stop distance is reached. While it follows, checks at intervals
 * raise a flag when it has no way or gets no further. SetMountedMode changes between the two ways
 * of moving, and from then on DirectMove drives the ridden pet.
 */
#include "collection/pets/pet_movement.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "collection/pets/pet_controller.h"
#include "core/missing_parts.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_agent.h"
#include "engine/space/queries.h"
#include "player/camera/gameplay_camera.h"

COMPONENT(game::PetMovement)

namespace game {

void PetMovement::OnCreated() {
  FindMissing(*this, agent, petController, characterController);
  if (characterController) characterController->SetEnabled(false);
  if (!bodyTransform)
    if (const auto figure = GetInChildren<Animator>(Search::WithInactive)) bodyTransform = figure->Owner();
  if (!agent) return;
  // The object is moved and turned by this class, so the agent must not write to it as well.
  agent->updatePosition = agent->updateRotation = false;
  ResetStuckDetection();
}

void PetMovement::OnEnabled() {
  // A ridden pet is carried by its character mover, and the agent must stay off meanwhile.
  if (agent && petController->CurrentState() != PetState::Mounted) agent->SetEnabled(true);
}

void PetMovement::OnDisabled() {
  if (agent) agent->SetEnabled(false);
}

void PetMovement::OnUpdate() {
  if (petController->CurrentState() == PetState::Mounted || !IsOnNavMesh()) return;
  SynchronizeAgentAndTransform();
  CheckStuck();
}

bool PetMovement::IsOnNavMesh() const { return agent && agent->IsEnabled() && agent->IsOnMesh(); }
float PetMovement::RemainingDistance() const {
  return agent ? agent->RemainingDistance() : std::numeric_limits<float>::infinity();
}

float PetMovement::Pace() const {
  const bool isRidden = characterController && characterController->IsEnabled();
  // Ridden, only the speed along the ground counts, so falling or jumping doesn't look like
  // running.
  return !IsMoving ? 0 : isRidden ? characterController->Velocity().Flat().Length() : agent->Velocity().Length();
}

// ---- it walks ----

void PetMovement::SetStopDistance(float distance) { currentStopDistance_ = std::max(distance, 0.1f); }

// Can be called again and again for a moving target: the speed is taken over each time, but a path
// is asked for only when NeedsNewPath says so.
void PetMovement::MoveTo(Vector3 targetPosition, float speed) {
  if (!IsOnNavMesh()) return;
  agent->SetStopped(false);
  agent->speed = speed;
  if (NeedsNewPath(targetPosition)) {
    agent->SetDestination(targetPosition);
    lastRequestedDestination_ = targetPosition;
    lastDestinationRefreshTime_ = Time::Now();
  }
  IsMoving = true;
  HasReachedDestination = false;
}

bool PetMovement::NeedsNewPath(Vector3 targetPosition) const {
  const auto isElsewhere = [&](Vector3 place) { return Distance(place, targetPosition) > destinationChangeThreshold; };
  // Measured from the last request, not the last call, so the small steps of a slowly moving
  // target add up until they pass the threshold.
  if (isElsewhere(lastRequestedDestination_) || !agent->HasPath() || agent->IsPathPending() || agent->IsPathStale() ||
      agent->GetPathStatus() == PathStatus::Invalid)
    return true;
  // The agent's own destination may differ from the one requested. Then it is asked again, but no
  // more than once in each interval.
  return Time::Now() - lastDestinationRefreshTime_ >= destinationRefreshInterval && isElsewhere(agent->Destination());
}

void PetMovement::Stop() {
  if (IsOnNavMesh() && !agent->IsStopped()) {
    agent->SetStopped(true);
    agent->ClearPath();
    agent->SetVelocity({});
    // MakeRoom puts a standing pet where its agent is, so an agent that had run ahead would pull
    // the pet along after the stop.
    agent->SetNextPosition(Position());
  }
  IsMoving = false;
  HasReachedDestination = true;
}

void PetMovement::SynchronizeAgentAndTransform() {
  // Comes before the checks of the path, so that a pet standing without one steps aside too.
  MakeRoom();
  if (!agent->HasPath() || agent->IsPathPending()) return;
  if (agent->RemainingDistance() <= currentStopDistance_) {
    if (IsMoving) Stop();
    return;
  }
  IsMoving = true;
  HasReachedDestination = false;
  Owner().SetPosition(agent->NextPosition());
  TurnTowards(agent->DesiredVelocity());
  ApplyGroundAlignment();
}

// Nobody shall stumble over it: it steps aside for its character, and lets others push it.
void PetMovement::MakeRoom() {
  constexpr float Haste = 4;
  const auto player = petController->PlayerTransform();
  const Vector3 place = agent->NextPosition(), offset = player ? (place - player->Position()).Flat() : Vector3{};
  // The overlap is what is missing to the berth, closed at 4 units a second at most. With a berth
  // of 0.95 and a distance of 0.75, 0.2 is missing, and a frame of 0.02 seconds makes up 0.08 of
  // it.
  const float overlap = Berth(offset.Normalized()) - offset.Length(), step = std::min(overlap, Haste * Time::Delta());
  if (player && overlap > 0) {
    agent->Move(Quaternion::AngleAxis(slant_, Vector3::Up()) * offset.Normalized() * step);
    // If the agent got less than half the step, the next frame tries the other slant.
    if (Distance(agent->NextPosition(), place) < step / 2) slant_ = -slant_;  // the ground ends there
  }
  // A walking pet gets its position in SynchronizeAgentAndTransform; a standing one would
  // otherwise stay behind its agent.
  if (agent->IsStopped() && agent->NextPosition() != Position()) Owner().SetPosition(agent->NextPosition());
}

void PetMovement::TurnTowards(Vector3 direction) {
  constexpr float LeastSquare = 0.001f;
  if (direction.SquaredLength() <= LeastSquare) return;
  // The exponential makes the turn independent of the frame rate: at 12, one frame of 0.02 seconds
  // covers about 21% of the angle, and so do two of 0.01 together.
  const float share = 1 - std::exp(-petController->rotationResponsiveness * Time::Delta());
  Owner().SetRotation(Slerp(Owner().Rotation(), Quaternion::Look(direction), share));
}

void PetMovement::ApplyGroundAlignment() {
  constexpr float Above = 0.5f, LeastSquare = 0.001f;
  if (!enableGroundAlignment || !bodyTransform) return;
  // The ray starts above the feet, so that it also finds ground that lies slightly higher, and is
  // longer by the same amount to reach as far below.
  const auto ground = Space::Ray(Position() + Vector3::Up() * Above, -Vector3::Up(), groundAlignRayLength + Above,
                                 groundAlignLayerMask, Triggers::Ignored);
  Quaternion wanted;
  if (ground) {
    const Vector3 ahead = ProjectOnPlane(Owner().Forward(), ground->normal);
    if (ahead.SquaredLength() <= LeastSquare) return;
    // The body is turned by its local rotation, so the owner's rotation is taken out of the wanted
    // one.
    wanted = Owner().Rotation().Inverse() * Quaternion::Look(ahead, ground->normal);
  }
  const float share = 1 - std::exp(-groundAlignSpeed * Time::Delta());
  bodyTransform->SetLocalRotation(Slerp(bodyTransform->LocalRotation(), wanted, share));
}

// The nearest that it comes to the middle of its character, on that side: between him and the camera it would hide him,
// and behind him nobody would see it.
float PetMovement::Berth(Vector3 way) const {
  constexpr float Width = 0.45f, InLine = 1;
  // With a radius of 0.4 this is 0.85 at the character's side and up to 1.85 in line with the
  // camera. The absolute value treats front and back alike.
  return agent->radius + Width + InLine * std::abs(Dot(way, GameplayCamera::WayTo()));
}

// Where its character stands there is no room for it.
bool PetMovement::TryGetRandomPointAroundPosition(Vector3 center, float radius, Vector3& result) const {
  if (!agent) return false;
  const Vector2 part = Random::InsideCircle();
  const Vector3 way = Vector3{part.x, 0, part.y}.Normalized();
  // The random point gives the direction by its angle and the distance by its length: with a berth
  // of 1 and a radius of 4, a length of 0.5 leads 2.5 away.
  const Vector3 place = center + way * Lerp(Berth(way), radius, part.Length());
  const auto found = Navigation::Nearest(place, petController->roamNavMeshSampleDistance, agent->areaMask);
  // Without a place on the mesh the result is the center, so callers must look at the returned
  // value.
  result = found.value_or(center);
  return found.has_value();
}

bool PetMovement::HasValidPathTo(Vector3 target) {
  // A path that leads only part of the way doesn't count.
  return IsOnNavMesh() && agent->FindPath(target, pathToPlayer_) && pathToPlayer_.status == PathStatus::Complete;
}

// ---- it is lost ----

// Only on its way to its character: what it plays with, and whom it fights, it gives up by itself.
void PetMovement::CheckStuck() {
  if (!IsMoving || petController->CurrentState() != PetState::Follow) return;
  const auto passed = static_cast<float>(Time::Now() - lastStuckCheckTime_);
  if (passed < petController->stuckCheckInterval) return;
  if (const auto player = petController->PlayerTransform()) {
    noPathDuration_ = HasValidPathTo(player->Position()) ? 0 : noPathDuration_ + passed;
    if (noPathDuration_ >= petController->noPathTimeBeforeSnap) return void(isStuck_ = true);
  }
  const bool gotAhead = Distance(Position(), lastStuckCheckPosition_) >= petController->stuckMoveThreshold;
  // Grows by whole checks: with an interval of 1 and a limit of 3 seconds, the third check in a
  // row without headway raises the flag.
  stuckDuration_ = gotAhead ? 0 : stuckDuration_ + passed;
  if (stuckDuration_ >= petController->stuckTimeBeforeSnap) return void(isStuck_ = true);
  if (gotAhead) isStuck_ = false;
  lastStuckCheckPosition_ = Position();
  lastStuckCheckTime_ = Time::Now();
}

void PetMovement::ResetStuckDetection() {
  stuckDuration_ = noPathDuration_ = 0;
  isStuck_ = false;
  lastStuckCheckPosition_ = Position();
  lastStuckCheckTime_ = Time::Now();
}

void PetMovement::ResetMovementState() {
  Place(Position(), 3);
  lastRequestedDestination_ = Position();
  // Makes the refresh interval in NeedsNewPath count as over at once.
  lastDestinationRefreshTime_ = -std::numeric_limits<double>::infinity();
}

void PetMovement::SnapToPlayerPosition(Ref<SceneObject> playerTransform) {
  constexpr float Behind = 1.5f, Near = 3;
  if (!playerTransform) return;
  Place(playerTransform->Position() - playerTransform->Forward() * Behind, Near);
}

// At the nearest place for it, else in the air. Its agent begins anew from there.
void PetMovement::Place(Vector3 position, float within) {
  if (agent) agent->SetEnabled(false);
  Owner().SetPosition(Navigation::Nearest(position, within, agent ? agent->areaMask : AllAreas).value_or(position));
  if (agent) agent->SetEnabled(true);
  // The agent may have settled a little beside the place given, and the two must begin from the
  // same point.
  if (IsOnNavMesh()) Owner().SetPosition(agent->NextPosition());
  // Only now, since it notes the final position as the one to measure headway from.
  ResetStuckDetection();
  Stop();
}

// ---- it is ridden ----

void PetMovement::SetMountedMode(bool isMounted) {
  constexpr float Near = 5, Settled = -2;
  verticalVelocity_ = Settled;
  if (agent) agent->SetEnabled(false);
  // Made for the first ride and kept for later ones, only switched on and off.
  if (isMounted && !characterController) {
    characterController = Owner().Add<CharacterMover>();
    const float height = agent ? agent->height : 2;
    characterController->SetHeight(height);
    characterController->SetRadius(agent ? agent->radius : 0.5f);
    // Half the height up, so that its lower end is at the pet's feet: 1 for a height of 2.
    characterController->SetCenter(Vector3::Up() * (height / 2));
  }
  if (characterController) characterController->SetEnabled(isMounted);
  // Place also switches the agent on again, after the mover has been switched off above.
  if (!isMounted) Place(Position(), Near);
}

void PetMovement::DirectMove(Vector3 direction, float speed) {
  constexpr float Gravity = -20, Settled = -2, LeastSquare = 0.001f;
  const float seconds = Time::Delta();
  if (petController->CurrentState() == PetState::Mounted) {
    if (!characterController || !characterController->IsEnabled()) return;
    // A rising pet isn't settled even if it still counts as grounded, or a jump would end in the
    // frame it began. The small downward speed otherwise keeps it pressed to the ground.
    if (verticalVelocity_ <= 0 && characterController->IsGrounded())
      verticalVelocity_ = Settled;
    else
      verticalVelocity_ += Gravity * seconds;
    characterController->Move((direction.Flat() * speed + Vector3::Up() * verticalVelocity_) * seconds);
  } else {
    if (!IsOnNavMesh()) return;
    agent->SetStopped(false);
    // Without a path SynchronizeAgentAndTransform leaves the pet alone and doesn't lead it back to
    // an old destination.
    if (agent->HasPath()) agent->ClearPath();
    agent->Move(direction * (speed * seconds));
    Owner().SetPosition(agent->NextPosition());
  }
  IsMoving = direction.SquaredLength() > LeastSquare;
  HasReachedDestination = !IsMoving;
  TurnTowards(direction.Flat());
  ApplyGroundAlignment();
}

void PetMovement::Jump() {
  // Only sets the upward speed; the next DirectMove carries it out and lets gravity wear it down.
  if (characterController && characterController->IsEnabled()) verticalVelocity_ = jumpForce;
}

}  // namespace game

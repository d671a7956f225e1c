#include "collection/pets/pet_controller.h"

#include <algorithm>
#include <array>
#include <limits>

#include "collection/pets/pet_animation_handler.h"
#include "collection/pets/pet_combat_controller.h"
#include "collection/pets/pet_movement.h"
#include "core/missing_parts.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"

COMPONENT(game::PetController)

namespace game {

constexpr size_t Sides = 3;
constexpr double Pause = 4;  // before it looks again at an enemy that it could not reach

void PetController::OnCreated() {
  FindMissing(*this, movement, animationHandler, combatController);
  look_.Take(Owner());
}

void PetController::OnEnabled() {
  if (!playerTransform_)
    if (const auto player = PlayerInstance::Instance()) playerTransform_ = player->Transform();
  if (playerTransform_) lastPlayerPosition_ = playerTransform_->Position().Flat();
  if (movement) movement->SetEnabled(true);
}

// Without a mind it stands where it is put. Back from the pool it is whole.
void PetController::OnDisabled() {
  if (movement) movement->SetEnabled(false);
  returning_.Stop();
  look_.Restore();
}

void PetController::Initialize(Ref<PlayerInstance> player, int slot) {
  player_ = player;
  side_ = static_cast<size_t>(std::max(slot, 0)) % Sides;
  playerTransform_ = player ? player->Transform() : nullptr;
  if (movement) movement->ResetMovementState();
  ChangeState(PetState::Idle);
}

// ---- its states ----

void PetController::ChangeState(PetState newState) {
  if (newState == currentState_) return;
  ExitState();
  currentState_ = newState;
  stateTimer_ = 0;
  EnterState();
}

void PetController::EnterState() {
  switch (currentState_) {
    case PetState::Idle: return EnterIdleState();
    case PetState::Follow: return EnterFollowState();
    case PetState::Roam: return PickNewRoamTarget();
    case PetState::Attack: return BeginWalk();
    case PetState::Mounted: return EnterMountedState();
  }
}

void PetController::UpdateState() {
  switch (currentState_) {
    case PetState::Idle: return UpdateIdleState();
    case PetState::Follow: return UpdateFollowState();
    case PetState::Roam: return UpdateRoamState();
    case PetState::Attack: return UpdateAttackState();
    case PetState::Mounted: return UpdateMountedState();
  }
}

void PetController::ExitState() {
  hasRoamTarget_ = false;
  if (currentState_ == PetState::Mounted) return ExitMountedState();
  if (currentState_ == PetState::Idle && animationHandler) animationHandler->ResetTriggers();  // no time to dance
  if (currentState_ == PetState::Attack && combatController) combatController->CancelAttack();
  if (movement) movement->Stop();
}

void PetController::OnUpdate() {
  if (!playerTransform_) return;
  if (currentState_ != PetState::Mounted) TrackPlayerMovement();
  const bool isAlone = player_ && player_->IsDead();
  stateTimer_ += Time::Delta();
  if (isAlone)
    ChangeState(PetState::Idle);
  else
    UpdateState();
  UpdateAnimationVelocity();
  if (!isAlone && currentState_ != PetState::Mounted) CheckStuckAndSnap();
}

// ---- it waits ----

void PetController::EnterIdleState() {
  if (movement) movement->Stop();
  const bool mourns = player_ && player_->IsDead();
  if (animationHandler && !mourns && Random::Chance(danceChance)) animationHandler->TriggerDance();
  idleTimer_ = Random::Between(roamIdleTimeMin, roamIdleTimeMax);
}

void PetController::UpdateIdleState() {
  if (ShouldFollowPlayer()) return ChangeState(PetState::Follow);
  if (ShouldAttack()) return ChangeState(PetState::Attack);
  if (stateTimer_ >= idleTimer_) ChangeState(PetState::Roam);
}

// ---- it follows ----

void PetController::TrackPlayerMovement() {
  constexpr float Least = 0.01f;  // a frame
  const Vector3 position = playerTransform_->Position().Flat();
  playerIsMoving_ = Distance(position, lastPlayerPosition_) > Least;
  lastPlayerPosition_ = position;
}

bool PetController::ShouldFollowPlayer() const {
  return playerIsMoving_ && GetDistanceToPlayer() > followStartDistance;
}

// Each time another place beside its character, in the part of the circle that is its own.
void PetController::EnterFollowState() {
  constexpr float Part = 360.0f / Sides;
  currentFollowStopDistance_ = Random::Between(followStopDistanceMin, followStopDistanceMax);
  const float way = Part * (static_cast<float>(side_) + Random::Value());
  followOffset_ = Quaternion::AngleAxis(way, Vector3::Up()) * Vector3::Forward() * currentFollowStopDistance_;
  if (movement) movement->ResetStuckDetection();
  BeginWalk();
}

void PetController::UpdateFollowState() {
  if (playerIsMoving_) BeginWalk();
  const bool isBeside = GetDistanceToPlayer() < roamRadius;  // where another place is as good
  if (GetDistanceToPosition(FollowPoint()) <= currentFollowStopDistance_ || (isBeside && GetsNowhere()))
    return ChangeState(PetState::Idle);
  if (ShouldAttack()) return ChangeState(PetState::Attack);
  if (movement) movement->MoveTo(FollowPoint(), FollowSpeed());
}

Vector3 PetController::FollowPoint() const { return playerTransform_->Position() + followOffset_; }

float PetController::FollowSpeed() const {
  constexpr float Behind = 1, UsualSpeed = 4;
  const auto legs = player_ ? player_->MovementController : nullptr;
  const float gap = std::max(GetDistanceToPosition(FollowPoint()) - startRunDistance, 0.0f);
  return (legs ? legs->MoveSpeed() : UsualSpeed) - Behind + hasteWhenBehind * gap;
}

float PetController::GetDistanceToPlayer() const {
  return playerTransform_ ? GetDistanceToPosition(playerTransform_->Position())
                          : std::numeric_limits<float>::infinity();
}

float PetController::GetDistanceToPosition(Vector3 targetPosition) const {
  return (targetPosition - Position()).Flat().Length();
}

// ---- it gets nowhere ----

void PetController::BeginWalk() {
  leastLeft_ = std::numeric_limits<float>::infinity();
  gotAheadAt_ = Time::Now();
}

// It may be on its feet all the time, and yet the way doesn't become shorter.
bool PetController::GetsNowhere(double patience) {
  const float left = movement->RemainingDistance();
  if (left < leastLeft_ - stuckMoveThreshold) leastLeft_ = left, gotAheadAt_ = Time::Now();
  return Time::Now() > gotAheadAt_ + patience;
}

// ---- it plays ----

void PetController::PickNewRoamTarget() {
  constexpr float Near = 0.5f;
  Vector3 target;
  hasRoamTarget_ = movement && playerTransform_ &&
                   movement->TryGetRandomPointAroundPosition(playerTransform_->Position(), roamRadius, target);
  if (!hasRoamTarget_) return;
  roamIsRun_ = Random::Chance(roamRunChance);
  movement->SetStopDistance(Near);
  movement->MoveTo(target, roamIsRun_ ? runSpeed : walkSpeed);
  BeginWalk();
}

void PetController::UpdateRoamState() {
  constexpr float TooFar = 1.5f;    // of the radius
  constexpr double Patience = 0.5;  // another place is as good
  if (ShouldFollowPlayer()) return ChangeState(PetState::Follow);
  if (ShouldAttack()) return ChangeState(PetState::Attack);
  if (!hasRoamTarget_) PickNewRoamTarget();
  if (!hasRoamTarget_ || !movement->IsMoving || GetsNowhere(Patience)) return ChangeState(PetState::Idle);
  if (GetDistanceToPlayer() > TooFar * roamRadius) ChangeState(PetState::Follow);
}

// ---- it fights ----

// It rests when its character has to.
bool PetController::MayFight() const {
  const auto fighter = player_ ? player_->AutoAttackController : nullptr;
  return attackEnabled && combatController && (!fighter || fighter->IsAutoCombatOn());
}

bool PetController::ShouldAttack() {
  constexpr float Reserve = 2, Least = 1;  // so that it does not turn back at once
  if (!MayFight() || (player_ && !player_->IsActive())) return false;
  if (GetDistanceToPlayer() > std::max(maxChaseDistance - Reserve, Least)) return false;
  const Ref<EnemyBase> target = combatController->FindNearestEnemy(minimumDetectionRange);
  return target && (target != outOfReach_ || HasFoundAWayTo(*target));
}

// What it has begun it ends, even if somebody else is nearer by now: in a crowd it would never come to bite.
void PetController::UpdateAttackState() {
  if (!MayFight()) return ChangeState(PetState::Idle);
  if (GetDistanceToPlayer() > maxChaseDistance) return ChangeState(PetState::Follow);
  if (combatController->IsAttacking()) {
    BeginWalk();  // to the next one
    if (!CanBeStruck(combatController->CurrentTarget())) ChangeState(PetState::Idle);
    return;
  }
  const Ref<EnemyBase> target = combatController->FindNearestEnemy(minimumDetectionRange);
  if (!target) return ChangeState(PetState::Idle);
  if (!movement) return;
  if (!CanStrikeFromHere(*target)) {
    if (GetsNowhere()) return LeaveAlone(target);
    return movement->MoveTo(StrikePlace(*target), runSpeed);
  }
  BeginWalk();
  movement->Stop();
  if (combatController->CanAttack()) combatController->StartAttackWithTarget(target);
}

// There is water between them, or a crowd. It goes back to its character.
void PetController::LeaveAlone(Ref<EnemyBase> prey) {
  outOfReach_ = prey;
  looksAgainAt_ = Time::Now() + Pause;
  ChangeState(PetState::Follow);
}

bool PetController::HasFoundAWayTo(EnemyBase& prey) {
  if (Time::Now() < looksAgainAt_) return false;
  looksAgainAt_ = Time::Now() + Pause;
  return combatController->DistanceTo(prey) <= attackRange || movement->HasValidPathTo(prey.Position());
}

// Who bites goes round to its own side first, out of its character's way, if there is a way round.
bool PetController::CanStrikeFromHere(EnemyBase& target) const {
  constexpr float Near = 0.7f, Patience = 0.4f;
  if (combatController->DistanceTo(target) > attackRange) return false;
  return combatType == PetCombatType::Projectile || stateTimer_ > Patience ||
         GetDistanceToPosition(StrikePlace(target)) < Near;
}

// On the flanks and in the back of its prey; each pet of a character takes another side.
Vector3 PetController::StrikePlace(EnemyBase& target) const {
  constexpr std::array<float, Sides> Ways = {80, -80, 0};
  const Vector3 prey = target.Position(), away = (prey - playerTransform_->Position()).Flat().Normalized();
  const float distance = (Position() - prey).Flat().Length() - combatController->DistanceTo(target) + attackRange / 2;
  return prey + Quaternion::AngleAxis(Ways[side_], Vector3::Up()) * away * distance;
}

// ---- what is seen of it ----

void PetController::UpdateAnimationVelocity() {
  constexpr float Least = 0.1f;  // units a second; it may want to go where it can't
  if (!animationHandler) return;
  const float pace = movement ? movement->Pace() : 0;
  const bool moves = pace > Least;
  animationHandler->SetPace(pace);
  bool runs = moves;
  if (currentState_ == PetState::Follow) runs = GetDistanceToPosition(FollowPoint()) > startRunDistance;
  if (currentState_ == PetState::Roam) runs = roamIsRun_;
  if (!moves)
    animationHandler->SetIdle();
  else if (runs)
    animationHandler->SetRun();
  else
    animationHandler->SetWalk();
}

// ---- it was lost ----

void PetController::CheckStuckAndSnap() {
  if (!movement || returning_.IsRunning()) return;
  const bool isStuck = movement->IsMoving && movement->IsStuck();
  if (isStuck || !movement->IsOnNavMesh() || GetDistanceToPlayer() > teleportDistance) StartSnapTransition();
}

void PetController::StartSnapTransition() {
  returning_.Stop();
  returning_ = StartRoutine(ReturnToPlayer());
}

void PetController::SnapToPlayer() {
  if (movement) movement->SnapToPlayerPosition(playerTransform_);
  ChangeState(PetState::Idle);
}

// Where the ground is not ready yet, or its character stands where nobody can walk, it stays away until there is a
// place for it.
Task<> PetController::ReturnToPlayer() {
  if (movement) movement->Stop();
  look_.HideOutline();
  co_await Fade(1, 0);
  SnapToPlayer();
  while (movement && !movement->IsOnNavMesh()) {
    co_await NextFrame();
    SnapToPlayer();
  }
  co_await Fade(0, 1);
  look_.Restore();
}

Task<> PetController::Fade(float from, float to) {
  constexpr float Duration = 0.5f;
  for (float passed = 0; passed < Duration; co_await NextFrame()) {
    passed += Time::Delta();
    look_.SetAlpha(Lerp(from, to, passed / Duration));
  }
}

}  // namespace game

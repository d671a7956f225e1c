/*
 * Walks a character by the root motion of its clips: a wanted direction only turns it, and the
 * animation decides how far it gets. OnUpdate works out the fall and the turn, then
 * OnAfterAnimation joins that fall with the clip's step into a single move. Directions come from
 * outside or from the keys, as preferExternalInput says. A stagger stops turning, stepping and
 * pushing until its time is over, while gravity goes on.
 */
#include "player/movement/player_character_controller.h"

#include <algorithm>

#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/camera.h"
#include "engine/space/character_mover.h"
#include "player/movement/steering.h"

COMPONENT(game::PlayerCharacterController)

namespace game {

void PlayerCharacterController::OnStarted() {
  if (!character) character = Owner();
  characterController_ = Get<CharacterMover>();
  animator_ = Get<Animator>();
  if (characterController_) characterController_->Touched.Add(this, &PlayerCharacterController::PushEnemy);
}

void PlayerCharacterController::SetExternalMoveDirection(Vector3 moveDirection) {
  preferExternalInput = true;
  externalMoveDirection_ = Steering::Level(moveDirection);
}
void PlayerCharacterController::SetPreferExternalInput(bool value) {
  preferExternalInput = value;
  if (!value) ClearExternalMoveDirection();
}
void PlayerCharacterController::SetFacingOverride(Vector3 direction) {
  facingOverrideDirection_ = Steering::Facing(direction);
}

Vector3 PlayerCharacterController::CurrentMoveDirection() const {
  if (preferExternalInput) return externalMoveDirection_;
  const auto camera = moveBasedOnCameraDirection ? Camera::Main() : nullptr;
  return Steering::ByKeys(camera ? camera->Owner() : Ref<SceneObject>());
}
float PlayerCharacterController::CurrentMoveAmount() const {
  return std::min(CurrentMoveDirection().Flat().Length(), 1.0f);
}

void PlayerCharacterController::OnUpdate() {
  // On the ground the fall speed is held at a small constant instead of growing: with -2 and a
  // frame of 0.02 s it presses down by 0.04. In the air, gravity adds up from there.
  if (characterController_ && characterController_->IsGrounded() && verticalVelocity_ < 0)
    verticalVelocity_ = groundedVerticalVelocity;
  else
    verticalVelocity_ += gravity * Time::Delta();
  if (staggered_) return;
  const bool looksElsewhere = facingOverrideDirection_ != Vector3{};
  Steering::TurnTowards(*character, looksElsewhere ? facingOverrideDirection_ : CurrentMoveDirection(),
                        rotationSpeed * Time::Delta());
}

void PlayerCharacterController::OnAfterAnimation() {
  if (!characterController_) return;
  Vector3 way = Vector3::Up() * (verticalVelocity_ * Time::Delta());
  // The height in the clip is dropped, so only verticalVelocity_ moves it up or down.
  if (!staggered_ && animator_) way += animator_->RootMotion().Flat();
  // Set before Move, so that a touch reported during the move pushes with the speed of this frame.
  speed_ = DivideOrZero(way.Flat().Length(), Time::Delta());
  characterController_->Move(way);
}

void PlayerCharacterController::ApplyStagger(float duration) { Start(Stagger(duration)); }

Task<> PlayerCharacterController::Stagger(float duration) {
  staggered_ = true;
  ClearExternalMoveDirection();
  if (animator_) animator_->Rebind();
  co_await Seconds(duration);
  staggered_ = false;
}

void PlayerCharacterController::PushEnemy(const MoverHit& hit) {
  constexpr float LeastForce = 0.01f;
  const auto enemy = staggered_ ? nullptr : hit.collider->GetInParents<EnemyBase>();
  if (!enemy || !enemy->CanBePushed() || !enemy->movementHandler) return;
  // Running at 3 into an enemy that takes at most 2 pushes with 2; standing still gives 0 and no
  // push.
  const float force = std::min(speed_, enemy->MaxPushForce());
  if (force > LeastForce) enemy->movementHandler->TryPush(Position(), force, enemyPushLockDuration, false);
}

}  // namespace game

// Moves a character as its clips carry it: steps are as long as they look. It only decides where to and how it falls.
// For figures whose way of going matters more than their speed; no template of the game uses it now. Those of the
// players walk as fast as a stat allows: PlayerCharacterPureMovementController.
// Nothing in the game calls SetPreferExternalInput, SetFacingOverride and ClearFacingOverride yet.
#pragma once
#include "combat/hits/staggerable.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
class CharacterMover;
struct MoverHit;
}  // namespace engine

namespace game {

class PlayerCharacterController : public Component, public IStaggerable {
 public:
  void SetExternalMoveDirection(Vector3 moveDirection);  // until it is cleared, whatever the keyboard says
  void ClearExternalMoveDirection() { externalMoveDirection_ = {}; }
  void SetPreferExternalInput(bool value);
  bool UsingExternalInput() const { return preferExternalInput; }
  bool MoveBasedOnCameraDirection() const { return moveBasedOnCameraDirection; }
  void SetMoveBasedOnCameraDirection(bool value) { moveBasedOnCameraDirection = value; }
  Vector3 CurrentMoveDirection() const;
  float CurrentMoveAmount() const;

  void SetFacingOverride(Vector3 direction);  // looks there, wherever it goes
  void ClearFacingOverride() { facingOverrideDirection_ = {}; }
  void ApplyStagger(float duration) override;

  void OnStarted() override;
  void OnUpdate() override;
  void OnAfterAnimation() override;

 private:
  Task<> Stagger(float duration);
  void PushEnemy(const MoverHit& hit);

  Ref<SceneObject> character;  // what turns; none: itself
  float rotationSpeed = 10;
  bool preferExternalInput = false;
  bool moveBasedOnCameraDirection = false;
  float gravity = -20, groundedVerticalVelocity = -2;
  float enemyPushLockDuration = 0.1f;
  DESCRIBE(PlayerCharacterController, character, rotationSpeed, preferExternalInput, moveBasedOnCameraDirection,
           gravity, groundedVerticalVelocity, enemyPushLockDuration)

  Ref<CharacterMover> characterController_;
  Ref<Animator> animator_;
  Vector3 externalMoveDirection_, facingOverrideDirection_;  // zero: none
  float verticalVelocity_ = 0;
  float speed_ = 0;  // with which it runs into things
  bool staggered_ = false;
};

}  // namespace game

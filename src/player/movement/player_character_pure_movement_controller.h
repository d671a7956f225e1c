// Walks the player character: as fast as its MoveSpeed stat allows, where the joystick, the keyboard or whoever plays
// it wants to go; and what others do to it: push it, stagger it, put it elsewhere.
//
//   movement->ApplyExternalMoveDirection(toTarget);   // until it is reset, whatever the keyboard says
//   movement->LockFacingDirection(toEnemy);           // looks there, wherever it walks
#pragma once
#include <vector>

#include "combat/hits/staggerable.h"
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"
#include "player/movement/footing.h"

namespace engine {
class CharacterMover;
struct MoverHit;
}  // namespace engine

namespace game {

class PlayerInstance;

class PlayerCharacterPureMovementController : public Component, public IStaggerable {
 public:
  // ---- where it goes ----
  void ApplyExternalMoveDirection(Vector3 moveDirection);  // level; a length below 1 walks slower
  void ResetExternalMoveDirection();                       // it stands, and still does not heed the keyboard
  void SetExternalInputPreference(bool value);             // false: back to the keyboard
  bool UsingExternalInput() const { return preferExternalInput; }
  bool UseBinaryMoveState() const { return useBinaryMoveState; }
  bool MoveBasedOnCameraDirection() const { return moveBasedOnCameraDirection; }
  void SetMoveBasedOnCameraDirection(bool value) { moveBasedOnCameraDirection = value; }
  Vector3 CurrentMoveDirection() const;
  float CurrentMoveAmount() const;  // 0 to 1; 0 while it can't move at all
  float MoveSpeed() const { return moveSpeed; }
  void SetMoveSpeed(float unitsPerSecond) { moveSpeed = unitsPerSecond; }  // until its stat changes: for developers
  // How it gets ahead on its own feet: how fast, in units a second, and where to, in degrees to the right of where it looks.
  float StridePace() const;
  float StrideWay() const;

  // ---- where it looks: a locked direction wins over an overriding one, and both over the way it goes ----
  void ApplyFacingOverrideDirection(Vector3 direction);  // no direction: ends it
  void ResetFacingOverride() { facingOverrideDirection_ = {}; }
  void LockFacingDirection(Vector3 direction, float haste = 1);  // haste: how much quicker it turns there than usual
  void UnlockFacingDirection() { lockedFacingDirection_ = {}; }

  // ---- what others do to it ----
  void ApplyStagger(float duration) override;
  // The push fades until it ends. A new one replaces it.
  void ApplyPushback(Vector3 sourcePosition, float pushForce, float duration);  // away from there, level
  void ApplyPushback(float pushForce, float duration, Vector3 direction);
  void TeleportTo(Vector3 worldPosition);  // its weapons and the camera that follows it come along at once
  void TeleportTo(Vector3 worldPosition, Quaternion worldRotation);
  void ReturnToWays();  // a few steps, over whatever holds it
  void ResetRuntimeMotionState();
  void SetActiveMovement(bool active);  // off: it neither walks nor falls

  void PushEnemyAroundAway(float radius, float force);

  void OnCreated() override;
  void OnStarted() override;
  void OnUpdate() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  bool UseGravity = true;       // off: it hangs in the air while it stands
  bool collisionHotFix = true;  // walks out of what moves and came upon it

 private:
  void HandleMoveSpeed(float stat);

  void StandStill();
  Vector3 KeyboardDirection() const;
  void Fall();
  void TurnTowards(Vector3 direction);
  void Walk(Vector3 direction);
  bool StandsOnGround() const;
  void RecoverFromFall();
  void PutAt(Vector3 position, Quaternion rotation);

  void BeginPush(Vector3 direction, float force, float duration);
  Vector3 TakePush();
  Task<> Stagger(float duration);
  void IgnoreWhatItStandsIn(bool ignored);
  void PushEnemy(const MoverHit& hit);
  void BendGrass() const;

  Ref<PlayerInstance> ThisPlayer;
  Ref<SceneObject> cameraTransform;
  Ref<CharacterMover> characterController;
  float rotationSpeed = 10;
  float acceleration = 0;  // units a second, each second; 0: as fast as it can at once
  bool preferExternalInput = false;
  bool useBinaryMoveState = false;  // always at full speed
  bool moveBasedOnCameraDirection = false;
  float gravity = -20, groundedVerticalVelocity = -2;
  float enemyPushLockDuration = 0.1f;
  LayerMask groundMask;
  LayerMask checkMoveColliderMask;  // what it may walk out of when it stands in it, unless it is static
  bool enableFallRecovery = true;
  float fallCheckInterval = 1, respawnBelowY = -10, respawnY = 5;
  bool enableGrassBend = true;
  Ref<SceneObject> grassBenderPivot;
  float grassBendRadius = 1.5f, grassBendStrength = 0.5f;
  DESCRIBE(PlayerCharacterPureMovementController, ThisPlayer, cameraTransform, characterController, rotationSpeed,
           acceleration, preferExternalInput, useBinaryMoveState, moveBasedOnCameraDirection, gravity,
           groundedVerticalVelocity, enemyPushLockDuration, groundMask, checkMoveColliderMask, collisionHotFix,
           enableFallRecovery, fallCheckInterval, respawnBelowY, respawnY, enableGrassBend, grassBenderPivot,
           grassBendRadius, grassBendStrength)

  float moveSpeed = 5;
  Vector3 externalMoveDirection_, facingOverrideDirection_, lockedFacingDirection_;  // zero: none
  float facingHaste_ = 1;                                                            // of the lock
  Vector3 stride_;  // what its feet do, in units a second
  float verticalVelocity_ = 0;
  bool staggered_ = false;
  Vector3 pushbackVelocity_;  // at its beginning
  float pushbackTimeLeft_ = 0, pushbackDuration_ = 0;
  double nextFallCheckTime_ = 0;
  Footing footing_;
  std::vector<Ref<Collider>> ignoredColliders_;
};

}  // namespace game

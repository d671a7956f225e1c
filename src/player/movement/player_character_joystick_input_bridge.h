// Hands what the thumb wants to the character: up on the stick is away from the camera.
// Nothing in the game calls HasMovementTarget yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerCharacterPureMovementController;

class PlayerCharacterJoystickInputBridge : public Component {
 public:
  static Ref<PlayerCharacterJoystickInputBridge> Instance();

  bool HasMovementTarget() const { return static_cast<bool>(pureMovementController); }
  void SetJoystickInput(Vector2 joystickInput);
  void SetJoystickMoveDirection(Vector3 worldDirection);
  void ClearJoystickMoveDirection();  // the character stands
  void SteerOn();                     // after somebody else has led the character: as the thumb last said
  float CurrentJoystickMoveAmount() const { return currentDirection_.Flat().Length(); }

  void OnCreated() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  Ref<PlayerCharacterPureMovementController> pureMovementController;
  DESCRIBE(PlayerCharacterJoystickInputBridge, pureMovementController)

  Ref<SceneObject> cameraTransform_;
  Vector3 currentDirection_;
  bool tookOverFromKeys_ = false;
};

}  // namespace game

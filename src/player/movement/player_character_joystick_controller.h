// A joystick for scenes without the HUD: it leads a character that it is given, of either kind of walker, and the
// farther it is pushed, the faster that one goes. No scene of the game uses it now; the HUD has a JoystickController.
#pragma once
#include "player/movement/floating_joystick.h"

namespace game {

class PlayerCharacterController;
class PlayerCharacterPureMovementController;

class PlayerCharacterJoystickController : public FloatingJoystick {
 public:
  static bool IsPointerInputActive();

  void OnEnabled() override;
  void OnStarted() override;

 protected:
  void OnTouchedChanged(bool isTouched) override;
  void Steer(Vector2 stick) override;
  void Stop() override;

 private:
  Ref<PlayerCharacterController> playerCharacterController;
  Ref<PlayerCharacterPureMovementController> pureMovementController;  // none: that of the player's own character
  Ref<SceneObject> cameraTransform;
  DESCRIBE(PlayerCharacterJoystickController, playerCharacterController, pureMovementController, background, pointer,
           deadZone, resetToDefaultPositionOnRelease, cameraTransform)
};

}  // namespace game

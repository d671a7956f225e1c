// The joystick of the HUD: it leads the player's own character, through the bridge that sits on it. However far it is
// pushed, the character runs.
#pragma once
#include "player/movement/floating_joystick.h"

namespace game {

class JoystickController : public FloatingJoystick {
 public:
  static bool IsPointerInputActive();  // a finger steers

 protected:
  bool CanSteer() const override;
  void OnTouchedChanged(bool isTouched) override;
  void Steer(Vector2 stick) override;
  void Stop() override;

 private:
  bool hideWhenIdle = false;
  DESCRIBE(JoystickController, background, pointer, deadZone, resetToDefaultPositionOnRelease, hideWhenIdle)
};

// On a button that lies where thumbs steer: one that comes down there and pulls away means the stick.
class StickBelow final : public Component, public DragHandler {
 public:
  void OnDrag(Touch& touch) override;
};

}  // namespace game

/*
 * Turns a finger on the HUD stick into input for the bridge on the player's character, and lets a
 * button below hand a drag over to that stick. Pushes reach the bridge at length 1, so only their
 * direction counts. A flag kept per run tells others whether a finger holds the stick.
 */
#include "player/movement/joystick_controller.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/picture/window.h"
#include "engine/screen/button.h"
#include "player/movement/player_character_joystick_input_bridge.h"

COMPONENT(game::JoystickController)
COMPONENT(game::StickBelow)

namespace game {
namespace {

PerRun<bool> isActive;

}  // namespace

bool JoystickController::IsPointerInputActive() { return *isActive; }

void JoystickController::OnTouchedChanged(bool isTouched) {
  *isActive = isTouched;
  if (hideWhenIdle) background->Owner().SetActive(isTouched);
}

bool JoystickController::CanSteer() const { return PlayerCharacterJoystickInputBridge::Instance() != nullptr; }

void JoystickController::Steer(Vector2 stick) {
  PlayerCharacterJoystickInputBridge::Instance()->SetJoystickInput(stick / stick.Length());
}

void JoystickController::Stop() {
  if (const auto bridge = PlayerCharacterJoystickInputBridge::Instance()) bridge->ClearJoystickMoveDirection();
}

// ---- StickBelow ----

// From then on the stick has the finger, whatever becomes of the button.
void StickBelow::OnDrag(Touch& touch) {
  constexpr float Inches = 0.16f;  // a tap may tremble
  if (Distance(touch.position, touch.pressPosition) <= Inches * Window::Shape().dotsPerInch) return;
  const auto sticks = FindAll<JoystickController>();
  if (sticks.empty()) return;
  JoystickController& stick = *sticks.front();
  if (const auto button = Get<Selectable>()) button->OnPointerUp(touch);
  touch.pressed = {};  // no click any more
  touch.dragged = stick.Owner();
  // The copy puts the press back where the finger came down, so the drag after it starts with the
  // whole way already covered: at 400 dots per inch, more than 64 dots.
  Touch start = touch;
  start.position = touch.pressPosition;
  stick.OnPointerDown(start);
  stick.OnDrag(touch);
}

}  // namespace game

#include "player/movement/joystick_controller.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "player/movement/player_character_joystick_input_bridge.h"

COMPONENT(game::JoystickController)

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

}  // namespace game

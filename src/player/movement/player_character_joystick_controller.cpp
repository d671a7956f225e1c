/*
 * Leads one or both of two kinds of walker with a floating stick, turning its two axes into a
 * level direction in the world. Steer and Stop go to whichever walkers are set, so both move if
 * both are given. The length of the push is not evened out here.
 */
#include "player/movement/player_character_joystick_controller.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/picture/camera.h"
#include "player/movement/player_character_controller.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/movement/steering.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerCharacterJoystickController)

namespace game {
namespace {

PerRun<bool> isActive;

}  // namespace

bool PlayerCharacterJoystickController::IsPointerInputActive() { return *isActive; }
void PlayerCharacterJoystickController::OnTouchedChanged(bool isTouched) { *isActive = isTouched; }

void PlayerCharacterJoystickController::OnEnabled() {
  FloatingJoystick::OnEnabled();
  // The player is asked only while no walker of this kind is set; one that is found is kept.
  if (const auto player = pureMovementController ? nullptr : PlayerInstance::Instance())
    pureMovementController = player->MovementController;
}

void PlayerCharacterJoystickController::OnStarted() {
  if (const auto camera = Camera::Main()) cameraTransform = camera->Owner();
  FloatingJoystick::OnStarted();
}

void PlayerCharacterJoystickController::Steer(Vector2 stick) {
  // Without a camera the stick lies on the world's axes: up, {0, 1}, becomes {0, 0, 1}.
  const Vector3 direction =
      cameraTransform ? Steering::SeenFrom(*cameraTransform, stick) : Vector3{stick.x, 0, stick.y};
  if (playerCharacterController) playerCharacterController->SetExternalMoveDirection(direction);
  if (pureMovementController) pureMovementController->ApplyExternalMoveDirection(direction);
}

void PlayerCharacterJoystickController::Stop() {
  if (playerCharacterController) playerCharacterController->ClearExternalMoveDirection();
  if (pureMovementController) pureMovementController->ResetExternalMoveDirection();
}

}  // namespace game

/*
 * Stands between the stick and the walking character: it turns a push into a world direction as
 * the camera sees it, hands it on, and remembers it so that SteerOn can repeat it. It also notes
 * when the stick took over from the keys, and gives control back to them once the stick rests and
 * a key is pressed.
 */
#include "player/movement/player_character_joystick_input_bridge.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/picture/camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/movement/steering.h"

COMPONENT(game::PlayerCharacterJoystickInputBridge)

namespace game {
namespace {

PerRun<Ref<PlayerCharacterJoystickInputBridge>> instance;

}  // namespace

Ref<PlayerCharacterJoystickInputBridge> PlayerCharacterJoystickInputBridge::Instance() { return *instance; }

void PlayerCharacterJoystickInputBridge::OnCreated() {
  // The first one created stays the instance; later ones do not replace it.
  if (!*instance) *instance = this;
  if (!pureMovementController) pureMovementController = Get<PlayerCharacterPureMovementController>();
}

// After the stick was let go, keys steer again as soon as one is pressed.
void PlayerCharacterJoystickInputBridge::OnUpdate() {
  if (!tookOverFromKeys_ || currentDirection_ != Vector3{} || Steering::ByKeys(nullptr) == Vector3{}) return;
  tookOverFromKeys_ = false;
  if (pureMovementController) pureMovementController->SetExternalInputPreference(false);
}

void PlayerCharacterJoystickInputBridge::OnDestroyed() { currentDirection_ = {}; }

void PlayerCharacterJoystickInputBridge::SetJoystickInput(Vector2 joystickInput) {
  constexpr float Least = 0.0001f;
  // Compares squares, so a push shorter than 0.01 counts as letting go.
  if (joystickInput.SquaredLength() <= Least) return ClearJoystickMoveDirection();
  if (!cameraTransform_)
    if (const auto camera = Camera::Main()) cameraTransform_ = camera->Owner();
  SetJoystickMoveDirection(cameraTransform_ ? Steering::SeenFrom(*cameraTransform_, joystickInput) : Vector3{});
}

void PlayerCharacterJoystickInputBridge::SetJoystickMoveDirection(Vector3 worldDirection) {
  if (!pureMovementController) return;
  currentDirection_ = worldDirection;
  // Must be read before the next line, which switches the controller to external input. If
  // somebody else had switched it already, the flag stays as it was, and OnUpdate does not take
  // that control away.
  tookOverFromKeys_ |= !pureMovementController->UsingExternalInput();
  pureMovementController->ApplyExternalMoveDirection(worldDirection);
}

void PlayerCharacterJoystickInputBridge::SteerOn() {
  if (currentDirection_ != Vector3{}) SetJoystickMoveDirection(currentDirection_);
}

void PlayerCharacterJoystickInputBridge::ClearJoystickMoveDirection() {
  currentDirection_ = {};
  // This only empties the direction. The keys stay unheeded until OnUpdate sees one pressed.
  if (pureMovementController) pureMovementController->ResetExternalMoveDirection();
}

}  // namespace game

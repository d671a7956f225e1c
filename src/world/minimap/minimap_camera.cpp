/*
 * Moves the capture camera towards a point above the player on each late update and sets the fog
 * camera over the same x and z.
 */
#include "world/minimap/minimap_camera.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/player_instance.h"
#include "world/minimap/minimap_zone_fog_manager.h"

COMPONENT(game::MinimapCamera)

namespace game {

void MinimapCamera::OnLateUpdate() {
  const auto player = PlayerInstance::Instance();
  if (!player || !CaptureCamera) return;
  const Vector3 goal = player->Position() + Owner().LocalPosition() + Vector3::Up() * Height;
  SceneObject& eye = CaptureCamera->Owner();
  // The first time it jumps to the goal; afterwards it covers a share, such as 8 * 0.02 = 0.16,
  // capped at 1 so that a long frame cannot overshoot.
  const float part = std::exchange(isThere_, true) ? std::min(MovementSmoothing * Time::Delta(), 1.0f) : 1;
  eye.SetPosition(Lerp(eye.Position(), goal, part));
  CaptureCamera->fieldOfView = FieldOfView;
  if (!FogCamera) return;
  const Vector3 place = eye.Position();
  FogCamera->Owner().SetPosition({place.x, MinimapZoneFogManager::FogHeight + Height, place.z});
  FogCamera->fieldOfView = FieldOfView;
}

}  // namespace game

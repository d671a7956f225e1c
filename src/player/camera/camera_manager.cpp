/*
 * Enables or disables gameplayCam as the ActiveGameplayCamera event tells it, and listens from
 * OnCreated to OnDestroyed; without a camera assigned, the event changes nothing.
 */
#include "player/camera/camera_manager.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/picture/camera.h"

COMPONENT(game::CameraManager)

namespace game {

void CameraManager::OnCreated() { GameEvents::ActiveGameplayCamera.Add(this, &CameraManager::OnActiveGameplayCamera); }
void CameraManager::OnDestroyed() {
  GameEvents::ActiveGameplayCamera.Remove(this, &CameraManager::OnActiveGameplayCamera);
}

void CameraManager::OnActiveGameplayCamera(bool isActive) {
  if (gameplayCam) gameplayCam->SetEnabled(isActive);
}

}  // namespace game

/*
 * Remembers where the hero stands and keeps the land there, so that he can later be teleported
 * back onto ground that is still present.
 */
#include "world/loading/outing.h"

#include "player/camera/gameplay_camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"

namespace game {

Outing::Outing() {
  const auto hero = PlayerInstance::Instance();
  if (!hero) return;
  place_ = hero->Position(), rotation_ = hero->Owner().Rotation();
  const auto maps = NearbyMaps::Instance();
  land_ = maps ? maps->Keep(place_) : std::make_shared<const Vector3>(place_);
}

void Outing::BringBack() const {
  // Without a hero at the start land_ stayed null, and there is no place to return to.
  const auto hero = land_ ? PlayerInstance::Instance() : nullptr;
  if (!hero || !hero->MovementController) return;
  hero->MovementController->TeleportTo(place_, rotation_);
  if (const auto camera = GameplayCamera::Instance()) camera->SnapToTarget();
}

}  // namespace game

// Fires a cannon when its clip has come so far.
#pragma once
#include "enemies/enemy_animation_event_bridge.h"

namespace game {

class GhostShipCannon;

class DrownedCaptainCannonAnimationEvents final : public EnemyAnimationEventBridge {
 public:
  void OnShoot();

  void OnCreated() override;

 private:
  Ref<GhostShipCannon> cannon;  // none: the one it belongs to
  Ref<SoundClip> shootSFX;
  DESCRIBE_MORE(DrownedCaptainCannonAnimationEvents, EnemyAnimationEventBridge, cannon, shootSFX)
  CALLABLE_MORE(DrownedCaptainCannonAnimationEvents, EnemyAnimationEventBridge, OnShoot)
};

}  // namespace game

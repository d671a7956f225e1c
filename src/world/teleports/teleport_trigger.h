// A portal. Whoever stands in it for some seconds opens it, and the map of all portals. A beginner, who has seen one
// biome only, has no use for it.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "ui/update_manager.h"

namespace engine {
class Image;
}

namespace game {

class TeleportTrigger : public Component, public ITickable {
 public:
  void Tick() override;
  bool TeleportTo();       // brings the player here; false when nobody came
  void ActiveContainer();  // it can be seen, and used

  void OnEnabled() override;
  void OnContactEntered(Ref<Collider> other) override;
  void OnContactLeft(Ref<Collider> other) override;
  void OnDisabled() override;

 private:
  void ActivateTeleport();
  void Charge();
  void StopCharging();
  void SetCharge(float seconds);

  float _teleportActiveDuration = 5;
  int _teleportBiomeID = 0;
  Ref<SceneObject> _teleportDestination;
  Ref<Image> _visualIndicator;
  Ref<SceneObject> _teleportContainer;
  Ref<SceneObject> chargingEffect;  // seen while it charges
  DESCRIBE(TeleportTrigger, _teleportActiveDuration, _teleportBiomeID, _teleportDestination, _visualIndicator,
           _teleportContainer, chargingEffect)

  float chargeTime_ = 0;
  bool isCharging_ = false, isAwaited_ = false;
};

}  // namespace game

// The drowned captain's ship. It leans back whenever one of its cannons fires, sinks with him, and comes back with him.
#pragma once
#include "combat/launched/effects.h"
#include "enemies/bosses/drowned_captain/floating_boat.h"

namespace engine {
class Animator;
}

namespace game {

class GhostShip final : public FloatingBoat {
 public:
  void OnCannonShoot();
  // As it lies itself: x pitches it and pushes it aside, y lifts it, z rolls it.
  void Shake(float duration, Vector3 direction);
  void Shake(float duration, float roll, float pitch, float sway, float /*bob*/) {
    Shake(duration, {pitch, sway, roll});
  }
  void Dead();
  void Respawn();

  void OnLateUpdate() override;

 private:
  Place FloatingPlace() const override;
  Task<> HideAfter(float seconds);

  Ref<Animator> shipAnimator;
  Ref<ParticleEffect> destroyedVFX;
  float disableDelay = 0;  // seconds that it sinks
  float shakeShipDuration = 0.5f, shakeShipStrength = 0.5f;
  Effects cannonShootEffects;
  Curve recoilCurve{.keys = {{0, 1}, {0.15f, -0.3f}, {0.4f, 0.1f}, {1, 0}}};
  Curve recoilPosCurve{.keys = {{0, 1}, {0.15f, -0.15f}, {0.4f, 0.05f}, {1, 0}}};
  DESCRIBE_MORE(GhostShip, FloatingBoat, shipAnimator, destroyedVFX, disableDelay, shakeShipDuration, shakeShipStrength,
                cannonShootEffects, recoilCurve, recoilPosCurve)

  float recoilDuration_ = 0, recoilElapsed_ = 0;
  Vector3 recoilDirection_;
  Routine sinking_;
};

}  // namespace game

/*
 * Lays a short recoil over the floating and runs the ship's sinking and return. A shot only
 * restarts the recoil's clock; the place is worked out from it in each late update.
 */
#include "enemies/bosses/drowned_captain/ghost_ship.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::GhostShip)

namespace game {

// ---- the recoil ----

void GhostShip::OnCannonShoot() {
  // Only z is set, so a shot rolls the ship without shifting it. At strength 0.5 the roll begins
  // at -0.5 and, by the default curve, has swung over to 0.15 after 0.075 of the 0.5 seconds.
  Shake(shakeShipDuration, -Vector3::Forward() * shakeShipStrength);
  PlayAnew(cannonShootEffects);
}

void GhostShip::Shake(float duration, Vector3 direction) {
  recoilDuration_ = duration;
  recoilDirection_ = direction;
  // A new shake replaces one that is still running; they don't add up.
  recoilElapsed_ = 0;
}

void GhostShip::OnLateUpdate() {
  FloatingBoat::OnLateUpdate();
  if (recoilElapsed_ < recoilDuration_) recoilElapsed_ += Time::Delta();
}

FloatingBoat::Place GhostShip::FloatingPlace() const {
  Place place = FloatingBoat::FloatingPlace();
  // Also keeps a duration of 0 from reaching the division below.
  if (recoilElapsed_ >= recoilDuration_) return place;
  const float passed = recoilElapsed_ / recoilDuration_;
  const Vector3 tilt = recoilDirection_ * recoilCurve.At(passed);
  const Vector3 aside = recoilDirection_ * recoilPosCurve.At(passed);
  place.position = place.position + base_.rotation * Vector3{aside.x, aside.y, 0};
  place.rotation = place.rotation * Quaternion::AngleAxis(tilt.z, Vector3::Forward()) *
                   Quaternion::AngleAxis(tilt.x, Vector3::Right());
  return place;
}

// ---- its end ----

void GhostShip::Dead() {
  if (shipAnimator) shipAnimator->SetTrigger("Dead");
  if (destroyedVFX) destroyedVFX->Play();
  if (Owner().IsActiveInScene()) sinking_ = StartRoutine(HideAfter(disableDelay));
}

Task<> GhostShip::HideAfter(float seconds) {
  co_await Seconds(seconds);
  Owner().SetActive(false);
}

void GhostShip::Respawn() {
  // A hiding that is still pending would switch the returned ship off again.
  sinking_.Stop();
  if (shipAnimator) shipAnimator->Rebind();
  if (destroyedVFX) destroyedVFX->Stop(true, StopKind::AndClear);
}

}  // namespace game

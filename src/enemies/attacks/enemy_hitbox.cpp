/*
 * Fits an enemy's hitbox to the size of its attack and warns on the ground where it will strike.
 * Sizes are worked out from the scale noted at first use. A warning copies place and extent from
 * the collider, so without one there is no warning. A relay passes contacts of another collider on
 * to its hitbox.
 */
#include "enemies/attacks/enemy_hitbox.h"

#include <algorithm>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "engine/base/register.h"
#include "engine/space/collider.h"

COMPONENT(game::EnemyHitbox)
COMPONENT(game::EnemyHitboxTriggerRelay)

namespace game {

void EnemyHitbox::OnCreated() {
  BaseScale();
  if (!hitboxCollider) hitboxCollider = GetInChildren<Collider>(Search::WithInactive);
  Hitbox::OnCreated();
}

void EnemyHitbox::Deactivate(const Callback& onHit) {
  // The callback of another is put aside before the plain Deactivate() and restored after it; the
  // caller's own ends up empty.
  const Callback kept = hitCallback_ == onHit ? Callback() : hitCallback_;
  Deactivate();
  hitCallback_ = kept;
}

Vector3 EnemyHitbox::BaseScale() {
  if (!baseLocalScale_) baseLocalScale_ = Owner().LocalScale();
  return *baseLocalScale_;
}

void EnemyHitbox::SetScale(Vector3 scale) {
  // Notes the original scale before it is overwritten, in case OnCreated() has not run yet.
  BaseScale();
  Owner().SetLocalScale(scale);
}

Vector3 EnemyHitbox::GetTargetScale(float scale) {
  const Vector3 base = BaseScale();
  // An unlocked axis takes the size itself, not a multiple of its base: base (2, 3, 4) with y
  // locked and scale 5 gives (5, 3, 5).
  const float size = scale > 0 ? scale : 1;
  return {lockScaleX ? base.x : size, lockScaleY ? base.y : size, lockScaleZ ? base.z : size};
}

struct Footprint {
  Vector3 middle, size;
};
static Footprint FootprintOf(const Ref<Collider>& collider) {
  if (const auto box = collider.As<BoxCollider>()) return {box->Center(), box->Size()};
  if (const auto sphere = collider.As<SphereCollider>())
    return {sphere->Center(), Vector3::One() * (2 * sphere->Radius())};
  if (const auto capsule = collider.As<CapsuleCollider>())
    return {capsule->Center(), Vector3::One() * (2 * capsule->Radius())};
  return {};
}

void EnemyHitbox::Warn(float seconds) {
  constexpr float UntilItStorms = 0.85f;  // the part of the time that it stands
  Warn(runUp > 0 ? seconds * UntilItStorms : seconds, runUp);
}

void EnemyHitbox::Warn(float seconds, float runUp) {
  if (!warning || !hitboxCollider) return;
  const auto [middle, size] = FootprintOf(hitboxCollider);
  // The warning lies in local space: a run-up of 6 at z scale 2 is 3 local units. Moving the
  // middle by half of that, 1.5, makes it grow forward without reaching further back.
  const Vector3 further = Vector3::Forward() * (runUp / std::max(Owner().LocalScale().z, 0.01f));
  warning->Owner().SetLocalPosition(middle + further / 2);
  warning->SetUp(seconds, size + further);
  warning->Play();
}

void EnemyHitbox::StopWarning() {
  if (warning) warning->Stop(true);
}

void EnemyHitboxTriggerRelay::OnCreated() {
  if (!owner) owner = GetInParents<EnemyHitbox>();
}

void EnemyHitboxTriggerRelay::OnContactEntered(Ref<Collider> other) {
  if (owner && owner->Owner().Get<Collider>() != Get<Collider>()) owner->Touch(other);
}

}  // namespace game

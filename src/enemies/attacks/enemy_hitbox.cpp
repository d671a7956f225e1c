#include "enemies/attacks/enemy_hitbox.h"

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
  const Callback kept = hitCallback_ == onHit ? Callback() : hitCallback_;
  Deactivate();
  hitCallback_ = kept;
}

Vector3 EnemyHitbox::BaseScale() {
  if (!baseLocalScale_) baseLocalScale_ = Owner().LocalScale();
  return *baseLocalScale_;
}

void EnemyHitbox::SetScale(Vector3 scale) {
  BaseScale();
  Owner().SetLocalScale(scale);
}

Vector3 EnemyHitbox::GetTargetScale(float scale) {
  const Vector3 base = BaseScale();
  const float size = scale > 0 ? scale : 1;
  return {lockScaleX ? base.x : size, lockScaleY ? base.y : size, lockScaleZ ? base.z : size};
}

void EnemyHitboxTriggerRelay::OnCreated() {
  if (!owner) owner = GetInParents<EnemyHitbox>();
}

void EnemyHitboxTriggerRelay::OnContactEntered(Ref<Collider> other) {
  if (owner && owner->Owner().Get<Collider>() != Get<Collider>()) owner->Touch(other);
}

}  // namespace game

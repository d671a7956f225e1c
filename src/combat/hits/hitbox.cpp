#include "combat/hits/hitbox.h"

#include "engine/space/collider.h"

namespace game {

void Hitbox::OnCreated() {
  if (!hitboxCollider) hitboxCollider = Get<Collider>();
  if (!hitboxCollider) return;
  hitboxCollider->SetTrigger(true);
  hitboxCollider->SetEnabled(!startDisabled);
}

// Off and on, so that whoever is inside already is met as well.
void Hitbox::Activate(Callback onHit) {
  hitCallback_ = std::move(onHit);
  if (!hitboxCollider) return;
  hitboxCollider->SetEnabled(false);
  hitboxCollider->SetEnabled(true);
}

void Hitbox::Deactivate() {
  hitCallback_ = {};
  if (hitboxCollider) hitboxCollider->SetEnabled(false);
}

void Hitbox::Touch(Ref<Collider> other) {
  if (!other || !hitCallback_.CanCall() || !CanHit(other)) return;
  const Callback onHit = hitCallback_;  // it may close the window
  onHit(other, other->ClosestPoint(Position()), *this);
}

}  // namespace game

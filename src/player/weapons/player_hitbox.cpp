/*
 * Limits a player's hitbox to what its owner may damage. The owner is given through SetOwner or,
 * failing that, found among the parents on creation, and CanHit asks it about a collider.
 */
#include "player/weapons/player_hitbox.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerHitbox)
COMPONENT(game::WeaponLocalHitbox)

namespace game {

void PlayerHitbox::OnCreated() {
  if (!thisPlayer) thisPlayer = GetInParents<PlayerInstance>();
  Hitbox::OnCreated();
}

void PlayerHitbox::SetOwner(Ref<PlayerInstance> player) { thisPlayer = player; }

void PlayerHitbox::SetSize(Vector3 size) {
  // No side gets thinner than this: (2, 0, 1) becomes (2, 0.01, 1).
  constexpr float Least = 0.01f;
  if (const auto box = hitboxCollider.As<BoxCollider>())
    box->SetSize({std::max(size.x, Least), std::max(size.y, Least), std::max(size.z, Least)});
}

bool PlayerHitbox::CanHit(const Ref<Collider>& other) const {
  // Without an owner nothing is refused.
  return !thisPlayer || thisPlayer->CanDealDamageTo(other);
}

}  // namespace game

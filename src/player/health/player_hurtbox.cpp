/*
 * Leads from a hit collider to the health of its character, which is looked up among the parents
 * unless set.
 */
#include "player/health/player_hurtbox.h"

#include "engine/base/register.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerHurtbox)

namespace game {

void PlayerHurtbox::OnCreated() {
  if (!ThisPlayer) ThisPlayer = GetInParents<PlayerInstance>();
}

Ref<IDamageable> PlayerHurtbox::Damageable() const {
  return ThisPlayer ? Ref<IDamageable>(ThisPlayer->Health) : nullptr;
}

}  // namespace game

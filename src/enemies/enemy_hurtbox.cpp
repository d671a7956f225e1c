/*
 * Fills the links that a hurtbox was not given and switches its collider.
 */
#include "enemies/enemy_hurtbox.h"

#include "core/missing_parts.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "engine/base/register.h"
#include "engine/space/collider.h"

COMPONENT(game::EnemyHurtbox)

namespace game {

void EnemyHurtbox::OnCreated() {
  FindMissingAbove(*this, enemy, effectsHandler);
  if (!collider) collider = Get<Collider>();
  // Comes after the search above, or it could copy a link that is still empty.
  if (!damageableBehaviour) damageableBehaviour = enemy;
}

void EnemyHurtbox::SetActive(bool active) {
  if (collider) collider->SetEnabled(active);
}

}  // namespace game

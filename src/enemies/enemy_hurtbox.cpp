#include "enemies/enemy_hurtbox.h"

#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "engine/base/register.h"
#include "engine/space/collider.h"

COMPONENT(game::EnemyHurtbox)

namespace game {

void EnemyHurtbox::OnCreated() {
  if (!enemy) enemy = GetInParents<EnemyBase>();
  if (!effectsHandler) effectsHandler = GetInParents<EnemyEffectsHandler>();
  if (!collider) collider = Get<Collider>();
  if (!damageableBehaviour) damageableBehaviour = enemy;
}

void EnemyHurtbox::SetActive(bool active) {
  if (collider) collider->SetEnabled(active);
}

}  // namespace game

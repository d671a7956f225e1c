// Marks a collider as a part of an enemy that can be hit.
#pragma once
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"

namespace game {

class EnemyHurtbox : public Component {
 public:
  Ref<EnemyBase> enemy;
  Ref<EnemyEffectsHandler> effectsHandler;
  Ref<Component> damageable;
  DESCRIBE(EnemyHurtbox, enemy, effectsHandler, damageable)

  Ref<IDamageable> Damageable() const { return damageable.As<IDamageable>(); }
};

}  // namespace game

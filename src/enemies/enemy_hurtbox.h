// Marks a collider as a part of an enemy that can be hit, and leads from there to the enemy.
#pragma once
#include "combat/hits/damageable.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;
class EnemyEffectsHandler;

class EnemyHurtbox : public Component {
 public:
  static constexpr int CreationOrder = -50;  // before the first hit: a collider that leads nowhere is remembered

  Ref<IDamageable> Damageable() const { return damageableBehaviour.As<IDamageable>(); }
  void SetActive(bool active);  // its collider: bosses hide parts of their body so

  void OnCreated() override;

  // What is empty is found on the object and above it.
  Ref<EnemyBase> enemy;
  Ref<EnemyEffectsHandler> effectsHandler;
  Ref<Component> damageableBehaviour;  // none: the enemy
  Ref<engine::Collider> collider;
  DESCRIBE(EnemyHurtbox, enemy, effectsHandler, damageableBehaviour, collider)
};

}  // namespace game

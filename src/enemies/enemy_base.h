// What a hit, an aim or a push needs to know of an enemy.
#pragma once
#include "combat/hits/damageable.h"
#include "engine/base/component.h"
#include "kinds/stat_type.h"

namespace game {

class EnemyEffectsHandler;
class EnemyMovement;

class EnemyBase : public Component, public IDamageable, public IDamageSource {
 public:
  Ref<SceneObject> Transform() override = 0;  // for both interfaces
  virtual DamageType EnemyDamageType() = 0;
  virtual float GetStat(StatType stat) = 0;  // final value
  virtual void Heal(float amount) = 0;
  virtual void ApplyKnockBack(Vector3 sourcePosition, float multiplier) = 0;
  virtual bool CanBePushed() = 0;
  virtual float MovementPushForce() = 0;  // of a character that walks into it
  virtual float MaxPushForce() = 0;

  float K = 0;                  // armour constant that its attacks carry
  int MapID = 0, RegionID = 0;  // where it lives
  bool ignoreSightChecker = false;
  Ref<EnemyEffectsHandler> effectsHandler;
  Ref<EnemyMovement> movementHandler;
};

}  // namespace game

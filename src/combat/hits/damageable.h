// Whoever deals damage, and whatever takes it: the player, enemies, and things that break.
#pragma once
#include "combat/records/attack_payload.h"
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

// Those who are hit learn by it who did it, and from where.
class IDamageSource {
 public:
  virtual ~IDamageSource() = default;
  virtual Ref<SceneObject> Transform() = 0;
};

class IDamageable {
 public:
  virtual ~IDamageable() = default;
  virtual Ref<SceneObject> Transform() = 0;
  virtual Ref<SceneObject> PivotTransform() = 0;  // what attacks aim at and follow
  virtual bool MultipleLockTargetPosition() = 0;
  virtual Ref<SceneObject> GetNearestTargetLockPos(Ref<SceneObject> checkPos) = 0;
  virtual Ref<SceneObject> DamageNotifierPosition() = 0;                         // where its damage numbers appear
  virtual void ObjectTakeDamage(float damage, Ref<IDamageSource> attacker) = 0;  // already evaluated
  virtual bool IsBehaviourActive() = 0;
  virtual bool IsDead() = 0;
  virtual bool IsDamageable() = 0;
  // Evaluates the attack against its own armour and applies it; 0 and no change where it takes no hit now.
  virtual DamageResult ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> attacker) = 0;
};

// Where it is; of one with several places to aim at, the nearest of them.
inline Ref<SceneObject> NearestPartOf(const Ref<IDamageable>& target, const Ref<SceneObject>& seenFrom) {
  if (!target) return {};
  return target->MultipleLockTargetPosition() ? target->GetNearestTargetLockPos(seenFrom) : target->Transform();
}
// What flies at it follows this.
inline Ref<SceneObject> AimPointOf(const Ref<IDamageable>& target, const Ref<SceneObject>& seenFrom) {
  return target->MultipleLockTargetPosition() ? target->GetNearestTargetLockPos(seenFrom) : target->PivotTransform();
}

// Whether it is worth aiming at.
inline bool CanBeStruck(const Ref<IDamageable>& target) {
  return target && !target->IsDead() && target->IsBehaviourActive() && target->IsDamageable();
}

}  // namespace game

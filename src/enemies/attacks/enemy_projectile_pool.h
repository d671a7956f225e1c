// What one attack of an enemy lets fly.
#pragma once
#include "combat/launched/attack_pool.h"

namespace game {

class EnemyBase;
class EnemyProjectile;
struct ProjectileAttackDefinition;

class EnemyProjectilePool : public AttackPool<EnemyProjectile> {
 public:
  // Off it flies, at the enemy's target.
  Ref<EnemyProjectile> Launch(const Ref<EnemyBase>& shooter, const ProjectileAttackDefinition& attack, Vector3 from,
                              Quaternion rotation);

  static constexpr auto Fields() { return FieldsWith("projectileTemplate"); }
};

}  // namespace game

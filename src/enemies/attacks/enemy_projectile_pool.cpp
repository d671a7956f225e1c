/*
 * Takes a projectile from the pool, places it and sends it at the shooter's current target; the
 * result is empty when the pool gives none.
 */
#include "enemies/attacks/enemy_projectile_pool.h"

#include "enemies/attacks/enemy_projectile.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyProjectilePool)

namespace game {

Ref<EnemyProjectile> EnemyProjectilePool::Launch(const Ref<EnemyBase>& shooter,
                                                 const ProjectileAttackDefinition& attack, Vector3 from,
                                                 Quaternion rotation) {
  const Ref<EnemyProjectile> projectile = TrySpawn();
  if (!projectile) return {};
  // Must come before Launch: a hook, for one, measures from here to find its fire point.
  projectile->Owner().SetPlace(from, rotation);
  if (attack.attack.AdaptiveVfx) projectile->SetReleaseEffectScale(attack.attack.damageSize);
  projectile->Launch(shooter, shooter->playerTransform, attack);
  return projectile;
}

}  // namespace game

// What one attack of an enemy lets fly. All that fire the same template share its stock.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;
class EnemyProjectile;
struct ProjectileAttackDefinition;

class EnemyProjectilePool : public Component {
 public:
  Ref<EnemyProjectile> TrySpawn();  // none without a template; it goes back by itself
  // Off it flies, at the enemy's target.
  Ref<EnemyProjectile> Launch(const Ref<EnemyBase>& shooter, const ProjectileAttackDefinition& attack, Vector3 from,
                              Quaternion rotation);

  void OnCreated() override;

 private:
  Ref<EnemyProjectile> projectileTemplate;
  int preloadCount = 8;
  DESCRIBE(EnemyProjectilePool, projectileTemplate, preloadCount)
};

}  // namespace game

// An image of the Lanternback, and the lantern that it comes out of.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;
class EnemyProjectile;
class LanternbackAnimationEvents;

class LanternbackClone final : public Component {
 public:
  void OnCreated() override;

  // What is empty is found on the enemy.
  Ref<EnemyBase> ThisEnemy;
  Ref<LanternbackAnimationEvents> ThisEnemyAnimationEvents;
  DESCRIBE(LanternbackClone, ThisEnemy, ThisEnemyAnimationEvents)
};

// Beside its projectile, whose "OnProjectileRelease" calls it.
class LanternbackCloneLantern final : public Component {
 public:
  void OnHit();

  CALLABLE(LanternbackCloneLantern, OnHit)
};

}  // namespace game

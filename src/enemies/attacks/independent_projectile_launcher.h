// Fires an attack of the enemy that sent a projectile from where that is: bombs that burst into a ring of splinters.
// Nothing in the game uses it yet. Content calls it:
//   "OnProjectileRelease": [{"target": ".", "call": "IndependentProjectileLauncher.Launch"}]
#pragma once
#include "enemies/attacks/attack_definition.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;
class EnemyHybridCombat;
class EnemyProjectile;

enum class ProjectileLaunchPattern { Targeting = 0, Radial = 1, Random = 2 };
DESCRIBE_ENUM(ProjectileLaunchPattern, Targeting, Radial, Random)

class IndependentProjectileLauncher : public Component {
 public:
  void Launch();

  void OnCreated() override;

 private:
  bool LaunchOne(int number);
  Vector3 GetStraightFlightDirection(int number) const;

  Ref<EnemyHybridCombat> owner;          // none: that of who sent the projectile
  Ref<EnemyProjectile> ownerProjectile;  // none: that of its object
  int attackIndex = 0;                   // among its projectile attacks
  Ref<SceneObject> launchPos;            // none: the enemy's place
  float damageMultiplier = 1;
  ProjectileLaunchPattern launchPattern = ProjectileLaunchPattern::Targeting;
  DESCRIBE(IndependentProjectileLauncher, owner, ownerProjectile, attackIndex, launchPos, damageMultiplier,
           launchPattern)
  CALLABLE(IndependentProjectileLauncher, Launch)

  Ref<EnemyBase> enemy_;
  ProjectileAttackDefinition attack_;
};

}  // namespace game

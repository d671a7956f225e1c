// The teeth of a pet: one strike at a time. The clip of its attack tells when it bites or shoots.
//
//   const auto enemy = combat->FindNearestEnemy(4);
//   if (enemy && combat->CanAttack()) combat->StartAttackWithTarget(enemy);
#pragma once
#include <vector>

#include "combat/hits/struck.h"
#include "combat/launched/effects.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Collider;
}

namespace game {

class EnemyBase;
class EnemyHitbox;
class Hitbox;
class PetAnimationHandler;
class PetController;
class PetProjectile;

class PetCombatController : public Component {
 public:
  // Nearest to its character, which has to see it: as far as the weapon in its hands reaches; within `minRange` without one.
  Ref<EnemyBase> FindNearestEnemy(float minRange) const;
  float DistanceTo(EnemyBase& enemy) const;  // to its body, along the ground

  bool CanAttack() const;
  void StartAttackWithTarget(Ref<EnemyBase> target);
  void CancelAttack();
  bool IsAttacking() const { return isAttacking_; }
  Ref<EnemyBase> CurrentTarget() const { return currentTarget_; }

  // ---- what the clip of its attack tells ----
  void OnAttackStartEvent();
  void OnAttackHitEvent();
  void OnAttackEndEvent();

  void OnCreated() override;
  void OnUpdate() override;
  void OnDisabled() override { CancelAttack(); }

 private:
  void RotateTowardsTarget();
  void EnableHitboxes();
  void DisableAllHitboxes();
  void OnHitboxCollided(Ref<Collider> other, Vector3 contactPoint, Hitbox& by);
  void FireProjectile();
  void FinishAttack();

  std::vector<Ref<EnemyHitbox>> meleeHitboxes;
  Ref<PetProjectile> projectile;                       // a template
  std::vector<Ref<SceneObject>> projectileFirePoints;  // none: the pet itself
  float projectileSpeed = 15, projectileLifetime = 5;
  bool projectileHoming = false;
  float projectileHomingTurnRate = 360;  // degrees a second
  Effects onStartAttackVFX, onHitAttackVFX, onEndAttackVFX;
  DESCRIBE(PetCombatController, meleeHitboxes, projectile, projectileFirePoints, projectileSpeed, projectileLifetime,
           projectileHoming, projectileHomingTurnRate, onStartAttackVFX, onHitAttackVFX, onEndAttackVFX)

  Ref<PetController> petController_;
  Ref<PetAnimationHandler> animationHandler_;
  bool isAttacking_ = false;
  Ref<EnemyBase> currentTarget_;
  double attackStartTime_ = 0;
  double lastAttackTime_ = -1000;  // the first may come at once
  Struck hitTargets_;              // since its jaws opened
};

}  // namespace game

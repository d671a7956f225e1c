// The teeth of a pet: one strike at a time. The clip of its attack tells when it bites or shoots.
#pragma once
#include <vector>

#include "combat/hits/hitbox.h"
#include "combat/hits/struck.h"
#include "combat/launched/effects.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyHitbox;
class PetController;
class PlayerInstance;

class PetCombatController : public Component {
 public:
  // The nearest enemy that its character can strike; none when there is none within the range of the weapon in its
  // hands, or within this when its hands are empty.
  Ref<SceneObject> FindNearestEnemy(float minRange) const;
  bool CanAttack() const;
  void StartAttackWithTarget(Ref<SceneObject> target);
  void CancelAttack();
  bool IsAttacking() const { return isAttacking_; }
  Ref<SceneObject> CurrentTarget() const { return currentTarget_; }

  // ---- what the clip of its attack tells ----
  void OnAttackStartEvent();
  void OnAttackHitEvent();
  void OnAttackEndEvent();

  void OnCreated() override;
  void OnUpdate() override;
  void OnDisabled() override { CancelAttack(); }

 private:
  std::vector<Ref<EnemyHitbox>> meleeHitboxes;
  Ref<SceneObject> projectilePrefab;  // a template with a PetProjectile
  std::vector<Ref<SceneObject>> projectileFirePoints;
  float projectileSpeed = 15, projectileLifetime = 5;
  bool projectileHoming = false;
  float projectileHomingTurnRate = 360;  // degrees a second
  Effects onStartAttackVFX, onHitAttackVFX, onEndAttackVFX;
  DESCRIBE(PetCombatController, meleeHitboxes, projectilePrefab, projectileFirePoints, projectileSpeed,
           projectileLifetime, projectileHoming, projectileHomingTurnRate, onStartAttackVFX, onHitAttackVFX,
           onEndAttackVFX)

  bool isAttacking_ = false;
  Ref<SceneObject> currentTarget_;
};

}  // namespace game

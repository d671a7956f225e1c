// Shoots: any of its attacks that reaches its target.
#pragma once
#include "enemies/attacks/enemy_combat.h"
#include "enemies/attacks/projectile_burst.h"

namespace game {

// Answers the hooks of EnemyCombat from a list of projectile attacks and leaves the shooting to
// burst_. A burst outlives an attack that ends normally, but not one that is cancelled, nor a
// reset.
class EnemyProjectileCombat final : public EnemyCombat {
 public:
  void SetCombatData(const EnemyData& data) override;
  int GetAttackCount() const override { return static_cast<int>(projectileAttacks.size()); }
  const AttackDefinition* FindAttack(int index) const override;
  std::optional<ProjectileAttackDefinition> TryGetProjectileAttackDefinition(int index) const override;

  void SetActiveProjectileAttack(int index, bool active);  // bosses choose by their phase
  void FireCurrentProjectile();                            // once in an attack

 private:
  // Clears only the flag: shots of the previous burst may still be coming, and go on until the
  // next burst starts.
  void OnAttackStarted() override { burstStarted_ = false; }
  void HandleAttackHitEvent() override { FireCurrentProjectile(); }
  void OnAttackCancelled() override { burst_.Stop(); }
  void ResetCombatState() override;
  float GetFallbackAttackRange() const override { return 10; }
  bool IsThere(int index) const { return index >= 0 && index < GetAttackCount(); }

  std::vector<ProjectileAttackDefinition> projectileAttacks;
  Ref<EnemyProjectilePool> defaultProjectilePool;  // of attacks without one
  DESCRIBE_MORE(EnemyProjectileCombat, EnemyCombat, projectileAttacks, defaultProjectilePool)

  ProjectileBurst burst_;
  // Stays true until the next attack begins, so that several hit events in one clip fire once.
  bool burstStarted_ = false;
};

}  // namespace game

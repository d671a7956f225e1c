// Strikes, shoots and lets the ground burst. Attacks are numbered melee first, then projectiles, then areas. The one with
// the highest priority comes first; among equals areas, then projectiles, then claws.
//
// Bosses switch its attacks on and off, change the one that is under way, and let others go off by hand. Each of these
// operations takes the place of an attack among its kind; one that is not there is ignored.
// Nothing in the game calls OverrideCurrentProjectileAttackDefinition and OverrideCurrentAreaAttackDefinition yet.
#pragma once
#include <deque>

#include "enemies/attacks/enemy_melee_combat.h"
#include "enemies/attacks/projectile_burst.h"

namespace game {

enum class HybridAttackKind { None = 0, Melee = 1, Projectile = 2, Area = 3 };

class EnemyHybridCombat final : public EnemyMeleeCombat {
 public:
  void SetCombatData(const EnemyData& data) override;
  int GetAttackCount() const override { return GetAreaAttackStartIndex() + Count(areaAttacks); }
  const AttackDefinition* FindAttack(int index) const override;
  std::optional<ProjectileAttackDefinition> TryGetProjectileAttackDefinition(int index) const override;
  std::optional<AreaAttackDefinition> TryGetAreaAttackDefinition(int index) const override;
  int GetAreaAttackStartIndex() const { return MeleeCount() + Count(projectileAttacks); }
  HybridAttackKind GetCurrentAttackType() const { return KindOf(currentAttackIndex_); }
  const ProjectileAttackDefinition& CurrentProjectileAttack() const { return currentProjectileAttack_; }
  const AreaAttackDefinition& CurrentAreaAttack() const { return currentAreaAttack_; }  // while one is under way

  // ---- which may be chosen ----
  void SetActiveMeleeAttack(int index, bool active);
  void SetActiveProjectileAttack(int index, bool active);
  void SetActiveAoEAttack(int index, bool active);

  // ---- the attack that is under way ----
  void OverrideCurrentMeleeAttackDefinition(const MeleeAttackDefinition& attack) { currentMeleeAttack_ = attack; }
  void OverrideCurrentProjectileAttackDefinition(const ProjectileAttackDefinition& attack) {
    currentProjectileAttack_ = attack;
  }
  void OverrideCurrentAreaAttackDefinition(const AreaAttackDefinition& attack) { currentAreaAttack_ = attack; }
  void OverrideMeleeAttackHitbox(std::vector<Ref<EnemyHitbox>> hitboxes);
  void OverrideMeleeAttackHitbox(int index, std::vector<Ref<EnemyHitbox>> hitboxes);  // and from now on
  void OverrideCurrentProjectileAttackFirePos(Ref<SceneObject> muzzle);
  void OverrideCurrentAoEAttackTarget(Ref<SceneObject> target);
  void OverrideAoEAttackRadius(int index, float radius);  // from now on
  void ResetProjectileBurst() { burstStarted_ = false; }  // its next hit event fires again

  // ---- whatever is under way ----
  void FireProjectileAttackManually(int index);
  void PrepareTargetsForAoeAttack(int index);
  void LaunchAoEAttackManually(int index);  // at those
  const std::vector<Vector3>& CachedAoePositions() const { return cachedAoePositions_; }

 private:
  template <class Attacks>
  static int Count(const Attacks& attacks) {
    return static_cast<int>(attacks.size());
  }
  HybridAttackKind KindOf(int index) const;
  int SelectAttackIndex() const override;
  bool TrySelectAndStartAttack() override;
  void OnAttackStarted() override;
  void HandleAttackHitEvent() override;
  void OnAttackCancelled() override;
  void ResetCombatState() override;
  void HandleStateChanged(EnemyState state) override;
  const AttackDefinition* TryGetCurrentAttackDefinition() const override;
  float ReachOf(const AttackDefinition& attack) const override { return attack.maxRange; }
  float GetFallbackAttackRange() const override;

  void ChoosePlaces(const AreaAttackDefinition& attack);
  void StartAreaBurst(const AreaAttackDefinition& attack);
  struct AreaBurst {
    AreaAttackDefinition attack;
    std::vector<Vector3> places;  // of its zones; empty: where their target is then
    Routine routine;
  };
  bool PlaceZone(const AreaBurst& burst, int number);

  std::vector<ProjectileAttackDefinition> projectileAttacks;
  std::vector<AreaAttackDefinition> areaAttacks;
  DESCRIBE_MORE(EnemyHybridCombat, EnemyMeleeCombat, projectileAttacks, areaAttacks)

  ProjectileAttackDefinition currentProjectileAttack_;
  AreaAttackDefinition currentAreaAttack_;
  ProjectileBurst burst_;
  bool burstStarted_ = false;
  std::vector<Vector3> cachedAoePositions_;
  std::deque<AreaBurst> areaBursts_;  // those that are over serve again
};

}  // namespace game

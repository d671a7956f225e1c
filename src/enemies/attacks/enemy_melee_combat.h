// Strikes with claws, jaws and clubs: it takes its attacks in turn. While one lasts, the events of its clip open and close
// the hitboxes.
#pragma once
#include "enemies/attacks/enemy_combat.h"

namespace engine {
class Collider;
}

namespace game {

class Hitbox;
class PlayerInstance;

// Holds the attacks twice: meleeAttacks as configured, and currentMeleeAttack_, copied when one
// starts. Hitboxes, warnings and damage follow the copy, so a subclass can alter a running attack
// without changing later ones.
class EnemyMeleeCombat : public EnemyCombat {
 public:
  void SetCombatData(const EnemyData& data) override;
  int GetAttackCount() const override { return MeleeCount(); }
  const AttackDefinition* FindAttack(int index) const override;
  std::optional<MeleeAttackDefinition> TryGetMeleeAttackDefinition(int index) const override;

  const MeleeAttackDefinition& CurrentMeleeAttack() const { return currentMeleeAttack_; }  // while one is under way
  void OnCurrentMeleeAttackCheckHit() override;
  void OnAttackDoneCheckHitEvent() override { CloseHitboxes(); }

 protected:
  int SelectAttackIndex() const override;
  void OnAttackStarted() override;
  void HandleAttackStartEvent() override;
  // Does not check the kind of attack itself; EnemyHybridCombat sorts by kind before it calls
  // this.
  void HandleAttackHitEvent() override { OpenHitboxes(); }
  void OnAttackFinished() override;
  void OnAttackCancelled() override;
  void ResetCombatState() override;
  float ReachOf(const AttackDefinition& attack) const override;
  void UpdateAdaptiveHitboxVfx() override;

  int MeleeCount() const { return static_cast<int>(meleeAttacks.size()); }
  // Needs at least one melee attack, since it divides by their count; callers loop up to
  // MeleeCount(), which keeps to that. With 4 attacks and turn 3, after = 2 gives 1.
  int NextMeleeAttack(int after) const { return (nextMeleeAttackIndex_ + after) % MeleeCount(); }  // in turn
  bool IsMelee(int index) const { return index >= 0 && index < MeleeCount(); }
  void CloseHitboxes();

  std::vector<MeleeAttackDefinition> meleeAttacks;
  DESCRIBE_MORE(EnemyMeleeCombat, EnemyCombat, meleeAttacks)

  MeleeAttackDefinition currentMeleeAttack_;

 private:
  void OpenHitboxes();
  void OnHitboxCollided(Ref<Collider> touched, Vector3 where, Hitbox& by);
  void StrikeCharacter(const Ref<PlayerInstance>& character, Vector3 where);
  void StrikeEnemy(const Ref<EnemyBase>& other);

  // Index of the attack to try first; stays within the list because it is set by remainder or to
  // 0.
  int nextMeleeAttackIndex_ = 0;
};

}  // namespace game

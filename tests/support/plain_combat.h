// The least that an enemy needs to fight: one attack, which lands when its clip says so. Each test program that uses it
// registers it in one of its files: COMPONENT(game::PlainCombat).
#pragma once
#include "combat/hits/combat_shared_attributes.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/time.h"

namespace game {

// Fights through one flag, isAttacking_. UpdateCombat sets it when the pause is over and the
// target within reach, and triggers the clip; the clip's events then open the hitbox, close it and
// end the attack. Until the end event, a cancel, a clear or a reset takes the flag back, no other
// attack begins. The public counters let a test see what happened.
class PlainCombat final : public EnemyCombat {
 public:
  float reach = 1.8f, pause = 1.5f;
  int attacks = 0, blows = 0, ends = 0, cancelled = 0;
  bool isChasing = false;

  void OnCreated() override { enemy_ = Get<EnemyBase>(); }

  bool IsPerformingAttack() override { return isAttacking_; }
  bool HasValidAttackInRange() override { return engine::Time::Now() >= next_ && CanStillAttackAtThisDistance(); }
  bool CanStillAttackAtThisDistance() override {
    const auto& target = enemy_->playerTransform;
    return target && engine::Distance(target->Position(), Position()) <= reach;
  }
  // A unit inside the reach, but never less than 1: a reach of 1.8 gives 1, a reach of 3 gives 2.
  float GetPreferredChaseDistance(float) override { return std::max(reach - 1, 1.0f); }
  float GetAttackTimeOut() override { return 2; }
  bool IsChasingDuringAttack() override { return isChasing && isAttacking_; }

  void OnCombatStateEntered() override { Face(true); }
  void UpdateCombat() override {
    if (isAttacking_ || !HasValidAttackInRange()) return;
    isAttacking_ = true;
    ++attacks;
    if (enemy_->animationHandler) enemy_->animationHandler->TriggerAttack();
  }
  void OnCombatStateExited() override { Face(false); }
  void CancelCurrentAttack() override {
    // Adds one only if an attack was under way. The pause isn't started here, only by the end
    // event, so the next attack may follow at once.
    cancelled += isAttacking_;
    isAttacking_ = false;
  }
  void ClearAttackOnChangeState() override { isAttacking_ = false; }
  void ResetCombat() override { isAttacking_ = false, next_ = 0; }

  void OnAttackStartEvent() override {}
  void OnAttackHitEvent() override {
    if (const auto claw = GetInChildren<EnemyHitbox>()) claw->Activate({this, &PlainCombat::OnHit});
  }
  void OnCurrentMeleeAttackCheckHit() override {}
  void OnAttackDoneCheckHitEvent() override {
    if (const auto claw = GetInChildren<EnemyHitbox>()) claw->Deactivate();
  }
  void OnAttackEndEvent() override {
    isAttacking_ = false;
    next_ = engine::Time::Now() + double{pause};
    ++ends;
  }

 private:
  void Face(bool on) {
    if (enemy_->movementHandler) enemy_->movementHandler->SetRotationTarget(on ? enemy_->playerTransform : nullptr);
  }
  void OnHit(engine::Ref<engine::Collider> touched, engine::Vector3, Hitbox&) {
    const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(touched);
    // Other enemies and things that can't be hurt don't count as blows, and Damageable is used
    // only after this check.
    if (!target.IsResolved || target.Enemy) return;
    ++blows;
    target.Damageable->ReceiveAttack(CombatSharedAttributes::GenerateEnemyAttackPayload(enemy_, false), enemy_);
  }

  engine::Ref<EnemyBase> enemy_;
  bool isAttacking_ = false;
  double next_ = 0;
};

}  // namespace game

// How an enemy fights: which of its attacks it begins, and when; how it faces its target meanwhile; and when it may
// strike again. What happens when an attack lands is up to the kinds: claws, projectiles, zones.
//
// Its mind asks and tells it. The events of its clips say how far an attack has come:
//   start -> hit (-> hit anew) -> the claws' window closes -> end
// Only the end event finishes an attack, and only then its cooldown begins. One that is cancelled leaves none.
// Nothing in the game calls SetCanAttack yet.
#pragma once
#include <optional>
#include <vector>

#include "combat/hits/struck.h"
#include "enemies/attacks/attack_definition.h"
#include "enemies/mind/enemy_state.h"
#include "engine/base/component.h"
#include "engine/base/ease.h"
#include "engine/base/wired_event.h"

namespace game {

class EnemyAnimationHandler;
class EnemyBase;
class EnemyMovement;

class EnemyCombat : public Component {
 public:
  static constexpr int CreationOrder = -10;  // after the mind, which it tells how near it has to come

  // ---- its attacks, numbered from 0 ----
  virtual void SetCombatData(const EnemyData& data) = 0;  // their numbers; the root tells it before a life
  virtual int GetAttackCount() const = 0;
  virtual const AttackDefinition* FindAttack(int index) const = 0;  // none outside
  // Copies, by their place among their kind.
  virtual std::optional<MeleeAttackDefinition> TryGetMeleeAttackDefinition(int) const { return {}; }
  virtual std::optional<ProjectileAttackDefinition> TryGetProjectileAttackDefinition(int) const { return {}; }
  virtual std::optional<AreaAttackDefinition> TryGetAreaAttackDefinition(int) const { return {}; }

  // ---- asked by the mind ----
  bool IsPerformingAttack() const { return isPerformingAttack_; }
  bool HasValidAttackInRange() const;         // ready, and its target is in reach
  bool CanStillAttackAtThisDistance() const;  // as soon as one is ready
  float GetPreferredChaseDistance() const;
  float GetAttackTimeOut() const;  // seconds after which an attack is taken to be stuck
  bool IsChasingDuringAttack() const;

  // ---- told by the mind ----
  void OnCombatStateEntered();
  void UpdateCombat();  // at every thought in a fight: chooses, begins and goes on with attacks
  void OnCombatStateExited();
  void CancelCurrentAttack();
  void ClearAttackOnChangeState();
  void ResetCombat();  // a new life

  // ---- told by the events of its clips ----
  void OnAttackStartEvent();
  void OnAttackHitEvent();
  virtual void OnCurrentMeleeAttackCheckHit() {}  // strikes all anew that it touches
  virtual void OnAttackDoneCheckHitEvent() {}
  void OnAttackEndEvent();

  // ---- told by bosses ----
  void SetCanAttack(bool can) { canAttack_ = can; }  // until the next life
  void SetActiveCombat(bool active) { CombatActive = active; }
  bool CanStartNextAttack() const;          // there is a breath between two
  void ActiveCoolDownForAttack(int index);  // as if it had just ended
  void StopChasingDuringAttack(bool triggerDoneChasingAnimation);
  void EnsureHasTarget();      // the player's own character, if it has none
  bool HasTargetLeft() const;  // for another land, or into the hall of a mode
  const AttackDefinition& CurrentAttack() const { return currentAttack_; }
  bool IsInCombo() const { return activeComboStepIndex_ >= 0; }

  bool CombatActive = true;            // else it begins nothing
  bool byPassMovementControl = false;  // its boss moves it: the mind does not stop it
  WiredEvent<AttackDefinition> OnAttackHitTargetEvent;

  void OnCreated() override;
  void OnStarted() override;
  void OnUpdate() override;
  void OnDisabled() override;

 protected:
  // ---- what kinds do in their own way ----
  virtual int SelectAttackIndex() const;  // one that is eligible; -1: none
  virtual bool TrySelectAndStartAttack() { return StartAttack(SelectAttackIndex()); }
  virtual void OnAttackStarted() {}
  virtual void HandleAttackStartEvent() {}
  virtual void HandleAttackHitEvent() {}
  virtual void OnAttackFinished() {}
  virtual void OnAttackCancelled() {}
  virtual void ResetCombatState();
  virtual void HandleStateChanged(EnemyState state);
  virtual const AttackDefinition* TryGetCurrentAttackDefinition() const;  // none between attacks
  virtual float ReachOf(const AttackDefinition& attack) const { return attack.maxRange; }
  virtual float GetFallbackAttackRange() const { return 2; }
  virtual void UpdateAdaptiveHitboxVfx() {}

  // Ready, its target within its range, and no later step of a combo.
  bool IsEligible(int index) const;
  bool StartAttack(int index);
  void ChaseDuringAttack(float seconds, const std::string& doneTrigger);
  Ref<SceneObject> Target() const;
  float DistanceToTarget() const;
  // Flat; none when it stands on its target.
  std::optional<Quaternion> GetLookRotationTowardsPlayer(Vector3 origin) const;

  int currentAttackIndex_ = -1;
  float maximumCombatRange_ = 0;
  Struck hitTargets_;  // by the present window

  // What is empty is found on the enemy.
  Ref<EnemyBase> enemyBase;
  Ref<EnemyMovement> movement;
  Ref<EnemyAnimationHandler> animationHandler;

 private:
  bool IsAttackReady(int index) const;
  bool IsInRange(const AttackDefinition& attack) const;
  int FindComboStep(int comboId, int step) const;
  void ContinueCombo();
  void ProgressCombo();
  void CancelCombo() { activeComboStepIndex_ = activeComboId_ = -1; }
  void UpdatePerformingAttack();
  void ClearCurrentAttackState();
  void SetCastSpeed(float castDelay);
  void ResetCooldowns();
  void UpdateCombatDistance();
  void ApplyCombatFacingMode();
  void TurnOnce();

  CombatFacingMode combatFacingModeOutsideAttack = CombatFacingMode::AlwaysInCombat;
  float attackTurnSpeed = 180;  // degrees a second, as an attack begins
  Ease attackStartTurnEase = Ease::OutQuad;
  float timeOutAttack = 2;

 protected:
  DESCRIBE(EnemyCombat, enemyBase, movement, animationHandler, CombatActive, combatFacingModeOutsideAttack,
           attackTurnSpeed, attackStartTurnEase, timeOutAttack, OnAttackHitTargetEvent)

 private:
  std::vector<double> cooldownTimers_;  // when each attack ended last
  double nextAttackTime_ = 0;
  bool isPerformingAttack_ = false, canAttack_ = true, isInCombatState_ = false;
  AttackDefinition currentAttack_;
  int activeComboStepIndex_ = -1, activeComboId_ = -1;
  float minimumCombatRange_ = 0;
  bool facesTarget_ = true;  // during this attack, still
  // How it turns as an attack begins that keeps its heading.
  struct Turn {
    Quaternion from, to;
    float seconds = 0, elapsed = 0;
  };
  std::optional<Turn> startTurn_;
  bool hasTurned_ = false;
  float chasingTimeRemaining_ = 0;
  std::string doneChasingTrigger_;
};

}  // namespace game

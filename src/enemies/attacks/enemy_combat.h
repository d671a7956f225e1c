// How an enemy attacks. Its mind asks and tells it, in the order below, and the events of its clips say when a blow
// lands.
#pragma once
#include "engine/base/component.h"

namespace game {

class EnemyCombat : public engine::Component {
 public:
  static constexpr int CreationOrder = -10;  // after the mind, which it tells how near it has to come

  // ---- asked by the mind ----
  virtual bool IsPerformingAttack() = 0;
  virtual bool HasValidAttackInRange() = 0;         // ready, and the target is in its reach
  virtual bool CanStillAttackAtThisDistance() = 0;  // as soon as one is ready
  virtual float GetPreferredChaseDistance(float currentDistance) = 0;
  virtual float GetAttackTimeOut() = 0;  // seconds after which an attack is taken to be stuck
  virtual bool IsChasingDuringAttack() = 0;

  // ---- told by the mind ----
  virtual void OnCombatStateEntered() = 0;
  virtual void UpdateCombat() = 0;  // at every thought in a fight: chooses, begins and goes on with attacks
  virtual void OnCombatStateExited() = 0;
  virtual void CancelCurrentAttack() = 0;
  virtual void ClearAttackOnChangeState() = 0;
  virtual void ResetCombat() = 0;  // a new life

  // ---- told by the events of its clips ----
  virtual void OnAttackStartEvent() = 0;
  virtual void OnAttackHitEvent() = 0;
  virtual void OnCurrentMeleeAttackCheckHit() = 0;  // strikes all anew that it touches
  virtual void OnAttackDoneCheckHitEvent() = 0;
  virtual void OnAttackEndEvent() = 0;
};

}  // namespace game

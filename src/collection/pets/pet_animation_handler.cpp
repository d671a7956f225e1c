/*
 * Turns what a pet does into parameters of its animator, and hands the events of its attack clip
 * back to the combat controller. Each of the two components looks for its missing partner once,
 * when it is created, and without one its calls reach nobody. At most one gesture is pending,
 * since Trigger clears all four before it sets one.
 */
#include "collection/pets/pet_animation_handler.h"

#include <algorithm>

#include "collection/pets/pet_combat_controller.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"

COMPONENT(game::PetAnimationHandler)
COMPONENT(game::PetAnimationEventBridge)

namespace game {

constexpr AnimatorParameter Velocity = "vel", Pace = "pace", Dance = "Dance", Attack = "Attack", Hit = "Hit",
                            Die = "Die";

void PetAnimationHandler::OnCreated() {
  if (!animator) animator = GetInChildren<Animator>(Search::WithInactive);
}

void PetAnimationHandler::SetVelocity(float targetVelocity) {
  // The step counts by call and not by time: at a rate of 0.02 it takes 50 calls from 0 to 1. So
  // it should be called once a frame.
  currentVelocity_ = MoveTowards(currentVelocity_, std::clamp(targetVelocity, 0.0f, 1.0f), velocityChangeRate);
  if (animator) animator->SetFloat(Velocity, currentVelocity_);
}

void PetAnimationHandler::SetPace(float unitsASecond) {
  if (animator) animator->SetFloat(Pace, unitsASecond);
}

void PetAnimationHandler::TriggerDance() {
  // Only one step towards standing: at the usual rate, a blend of 1 comes down to 0.98.
  SetIdle();
  Trigger(Dance);
}
void PetAnimationHandler::TriggerAttack() { Trigger(Attack); }
void PetAnimationHandler::TriggerHit() { Trigger(Hit); }
void PetAnimationHandler::TriggerDeath() { Trigger(Die); }

// The latest counts: no dance waits until a fight is over.
void PetAnimationHandler::Trigger(AnimatorParameter gesture) {
  ResetTriggers();
  if (animator) animator->SetTrigger(gesture);
}

void PetAnimationHandler::ResetTriggers() {
  if (!animator) return;
  for (const AnimatorParameter gesture : {Dance, Attack, Hit, Die}) animator->ResetTrigger(gesture);
}

void PetAnimationHandler::ResetAnimatorState() {
  ResetTriggers();
  // Cleared along with the animator's own value, or the next SetVelocity would go on from the old
  // speed.
  currentVelocity_ = 0;
  if (!animator) return;
  animator->SetFloat(Velocity, 0);
  animator->Rebind();
  animator->Update(0);
}

void PetAnimationEventBridge::OnCreated() {
  if (!combatController) combatController = GetInParents<PetCombatController>();
}
// Events are passed on unchecked, as the controller itself drops those that come when no strike is
// running.
void PetAnimationEventBridge::OnAttackStartEvent() {
  if (combatController) combatController->OnAttackStartEvent();
}
void PetAnimationEventBridge::OnAttackHitEvent() {
  if (combatController) combatController->OnAttackHitEvent();
}
void PetAnimationEventBridge::OnAttackEndEvent() {
  if (combatController) combatController->OnAttackEndEvent();
}

}  // namespace game

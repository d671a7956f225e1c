// Lets a pet's figure do what the pet does: "vel" blends standing, walking and running.
// Nothing in the game calls TriggerHit yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/motion/animator_controller.h"

namespace engine {
class Animator;
}

namespace game {

class PetCombatController;

class PetAnimationHandler : public Component {
 public:
  void SetVelocity(float targetVelocity);  // 0 to 1, a small step towards it in each frame
  void SetIdle() { SetVelocity(0); }
  void SetWalk() { SetVelocity(0.5f); }
  void SetRun() { SetVelocity(1); }

  void SetPace(float unitsASecond);  // the steps keep to it

  void TriggerDance();
  void TriggerAttack();
  void TriggerHit();
  void TriggerDeath();
  void ResetTriggers();
  void ResetAnimatorState();  // as it stood at first

  void OnCreated() override;

 private:
  Ref<Animator> animator;            // none: that of the figure
  float velocityChangeRate = 0.02f;  // a frame
  DESCRIBE(PetAnimationHandler, animator, velocityChangeRate)

  void Trigger(AnimatorParameter gesture);

  float currentVelocity_ = 0;
};

// Stands beside the figure's animator and leads the events of its attacks to who strikes with them.
class PetAnimationEventBridge : public Component {
 public:
  void OnCreated() override;

 private:
  void OnAttackStartEvent();
  void OnAttackHitEvent();
  void OnAttackEndEvent();

  Ref<PetCombatController> combatController;  // none: that of its parents
  DESCRIBE(PetAnimationEventBridge, combatController)
  CALLABLE(PetAnimationEventBridge, OnAttackStartEvent, OnAttackHitEvent, OnAttackEndEvent)
};

}  // namespace game

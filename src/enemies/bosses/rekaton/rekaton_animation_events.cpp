/*
 * A chase runs as a routine beside the clip and ends by reach, by time, by a clip event, by a new
 * attack or by giving up; all of these go through OnStopChasing. While it lasts, it steers the
 * movement in place of the combat component. The leap is separate: it locks a landing place and
 * lays a warning lane beyond it.
 */
#include "enemies/bosses/rekaton/rekaton_animation_events.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/player_instance.h"

COMPONENT(game::RekatonAnimationEvents)

namespace game {

void RekatonAnimationEvents::OnAttackStartEvent() {
  OnStopChasing();
  // Ending a chase may just have set this trigger, so it is cleared afterwards, lest it carry over
  // into the attack that begins.
  if (enemyAnimator && enemyAnimator->animator) enemyAnimator->animator->ResetTrigger(stopChasingTrigger);
  BossAnimationEvents::OnAttackStartEvent();
}

void RekatonAnimationEvents::GiveUp() {
  OnStopChasing();
  // Once the blow has fallen, the effect is left to finish by itself.
  if (LandingSmashAlertEffect && SecondsToBlow() > 0) LandingSmashAlertEffect->Stop(true);
  BossAnimationEvents::GiveUp();
}

void RekatonAnimationEvents::OnDestroyed() {
  BossAnimationEvents::OnDestroyed();
  // The leap takes the lane off its parent, so it has to be destroyed by hand.
  if (LandingSmashAlertEffect) Destroy(Ref<SceneObject>(LandingSmashAlertEffect->Owner()));
}

// ---- the chase ----

void RekatonAnimationEvents::OnNormalAttack2StartEvent() {
  // This must come first: it ends any chase, and would end the new one too if that had already
  // begun.
  OnAttackStartEvent();
  isChasing_ = true;
  enemyCombatController->byPassMovementControl = true;
  chase_ = StartRoutine(Chase());
}

bool RekatonAnimationEvents::HasReached() const {
  const auto& target = enemyBase->playerTransform;
  // No target counts as reached, which ends the chase and keeps its loop from using a target that
  // is gone.
  return !target || Distance(target->Position(), enemyBase->Position()) <= chaseReachOffset;
}

Task<> RekatonAnimationEvents::Chase() {
  const float speed = enemyBase->ChaseSpeed() * chasePlayerSpeedMultiplier;
  // Each step waits two frames but adds the time of one: at a steady 60 frames a second, 5 seconds
  // are 300 steps, or 600 frames.
  for (float elapsed = 0; elapsed < maxChaseTime && !HasReached(); elapsed += Time::Delta()) {
    enemyMovement->SetRotationTarget(enemyBase->playerTransform);
    enemyMovement->MoveTo(enemyBase->playerTransform->Position(), speed);
    co_await Frames(2);
  }
  OnStopChasing();
}

// He keeps his heading from here on.
void RekatonAnimationEvents::OnStopChasing() {
  // Later calls for the same chase end here, so the trigger is set once.
  if (!std::exchange(isChasing_, false)) return;
  enemyCombatController->byPassMovementControl = false;
  enemyMovement->Stop();
  enemyMovement->SetRotationTarget(nullptr, true);
  if (enemyAnimator) enemyAnimator->SetTrigger(stopChasingTrigger);
  // Stopping comes last because Chase itself may be the caller, and the handle is emptied before
  // it is stopped.
  std::exchange(chase_, {}).Stop();
}

// ---- the leap ----

void RekatonAnimationEvents::OnLockTargetJumpSkill() {
  Do(BossMove::LockLanding);
  if (!LandingSmashAlertEffect) return;
  SceneObject& lane = LandingSmashAlertEffect->Owner();
  const Vector3 place = LockedPlace()->Position(), way = (place - enemyBase->Position()).Flat();
  // If he lands where he stands, there is no direction to look in, so he keeps his own.
  const Quaternion heading = way == Vector3{} ? enemyBase->Owner().Rotation() : Quaternion::Look(way);
  lane.SetParent(nullptr);
  // The lane is moved on by half its length: one 6 long is centred 3 beyond the landing place, and
  // so begins there.
  lane.SetPlace(place + heading * Vector3{0, 0, lane.LocalScale().z / 2}, heading);
  LandingSmashAlertEffect->SetUp(SecondsToBlow());
  LandingSmashAlertEffect->Play();
}

}  // namespace game

#include "enemies/enemy_animation_handler.h"

#include "combat/hits/combat_shared_attributes.h"
#include "enemies/enemy_animation_event_bridge.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"

COMPONENT(game::EnemyAnimationHandler)

namespace game {

using Names = EnemyAnimationHash;

void EnemyAnimationHandler::OnCreated() {
  if (!animator) animator = GetInChildren<Animator>(Search::WithInactive);
  // An attack whose end nobody hears would keep it busy for good.
  if (animator) animator->Owner().GetOrAdd<EnemyAnimationEventBridge>();
}

void EnemyAnimationHandler::ResetAnimatorState() {
  if (!animator) return;
  animator->Rebind();
  animator->Update(Random::Value());  // so that nobody breathes in step
}

void EnemyAnimationHandler::TriggerDeath() {
  if (!animator) return;
  animator->Rebind();  // whatever it was doing
  animator->SetTrigger(Names::Dead);
}

void EnemyAnimationHandler::TriggerDisappear() {
  if (animator) animator->SetTrigger(Names::Disappear);
}
void EnemyAnimationHandler::TriggerTakeDamage() {
  if (animator) animator->SetTrigger(Names::TakeDamage);
}
void EnemyAnimationHandler::TriggerNotice() {
  if (animator) animator->SetTrigger("Notice");
}
// What was to end the last attack, and came too late, does not cut this one short.
void EnemyAnimationHandler::TriggerAttack(const std::string& triggerName) {
  if (!animator) return;
  animator->ForgetEndings();
  animator->SetTrigger(triggerName.empty() ? std::string_view(Names::DefaultAttack) : triggerName);
}
void EnemyAnimationHandler::SetTrigger(const std::string& trigger) {
  if (animator && !trigger.empty()) animator->SetTrigger(trigger);
}
void EnemyAnimationHandler::SetCastSkillSpeed(float speed) {
  if (animator) animator->SetFloat(Names::CastSkillSpeed, speed);
}

}  // namespace game

#include "enemies/enemy_animation_handler.h"

#include "combat/hits/combat_shared_attributes.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"

COMPONENT(game::EnemyAnimationHandler)

namespace game {

using Names = EnemyAnimationHash;

void EnemyAnimationHandler::OnCreated() {
  if (!animator) animator = GetInChildren<Animator>(Search::WithInactive);
}

void EnemyAnimationHandler::ResetAnimatorState() {
  if (!animator) return;
  animator->Rebind();
  animator->Update(0);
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
void EnemyAnimationHandler::TriggerAttack(const std::string& triggerName) {
  if (animator) animator->SetTrigger(triggerName.empty() ? std::string_view(Names::DefaultAttack) : triggerName);
}
void EnemyAnimationHandler::SetCastSkillSpeed(float speed) {
  if (animator) animator->SetFloat(Names::CastSkillSpeed, speed);
}

}  // namespace game

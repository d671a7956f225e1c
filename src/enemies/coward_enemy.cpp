/*
 * A fright, by sight or by a player's blow, starts one countdown, and its end changes the state to
 * Disappear. When the clip of that state reports its end, the enemy is despawned without a death,
 * so nothing is dropped. A player's blow also raises its speed for a while, through a modifier
 * that has this enemy as its source. CalmDown undoes all of this when a life begins and when the
 * enemy is switched off.
 */
#include "enemies/coward_enemy.h"

#include <algorithm>

#include "combat/buffs/character_buffs.h"
#include "combat/stats/character_stats.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_state_machine.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::CowardEnemy)

namespace game {

using enum EnemyState;

void CowardEnemy::OnChecked() {
  EnemyBase::OnChecked();
  const auto atLeast = [](float least, auto&... values) { ((values = std::max(values, least)), ...); };
  atLeast(0, fleeDistance, fleeMoveSpeedBoostDuration, disappearFallbackDelay);
  // The times here must stay above zero: 0 seconds becomes 0.05. A speed multiplier of 0.8 becomes
  // 1, which RunFaster takes as no boost.
  atLeast(0.05f, activeLifetimeSeconds, fleeDestinationRefreshInterval);
  atLeast(0.1f, fleeNavMeshSampleDistance);
  atLeast(1, fleeMoveSpeedMultiplier);
}

void CowardEnemy::OnDisabled() {
  CalmDown();
  EnemyBase::OnDisabled();
}

void CowardEnemy::CalmDown() {
  // With boost_ stopped its RunAsUsual will not come, so the modifier is taken off by hand.
  lifetime_.Stop(), boost_.Stop();
  RunAsUsual();
  isFrightened_ = false;
}

// ---- fright ----

void CowardEnemy::ObjectTakeDamage(float damage, Ref<IDamageSource> attacker) {
  if (!attacker) return;
  // Before the damage, since IsAlive would be false after a fatal blow.
  if (IsAlive() && attacker->Transform()->GetInParents<PlayerInstance>()) BeFrightened(), RunFaster();
  EnemyBase::ObjectTakeDamage(damage, attacker);
}

void CowardEnemy::BeFrightened() {
  // Later frights do not prolong the countdown: seen at 0 and struck at 5 seconds, it still leaves
  // at 8.
  if (!std::exchange(isFrightened_, true)) lifetime_ = CallLater(activeLifetimeSeconds, &CowardEnemy::LeaveTheWorld);
}

// Until the oldest fright that lasts is over.
void CowardEnemy::RunFaster() {
  if (!characterStats || fleeMoveSpeedBoostDuration <= 0 || fleeMoveSpeedMultiplier <= 1) return;
  // Takes off the boost of an earlier blow, so that two blows do not multiply the speed twice.
  RunAsUsual();
  characterStats->AddModifier(std::make_shared<StatModifier>(StatType::MoveSpeed, StatModifierType::PercentMultiply,
                                                             fleeMoveSpeedMultiplier, StatSource(this)));
  boost_ = CallLater(fleeMoveSpeedBoostDuration, &CowardEnemy::RunAsUsual);
}
void CowardEnemy::RunAsUsual() {
  if (characterStats) characterStats->RemoveAllModifiersFromSource(this);
}

// ---- the way out ----

void CowardEnemy::OnPlayerLost() {
  playerTransform = nullptr;
  TargetPlayer = nullptr;
  // Otherwise losing the player would pull it out of its escape and back to patrol.
  if (IsDead() || GetCurrentState() == Disappear) return;
  stateMachine->ChangeState(enemyAI->patrolSpeed > 0 ? Patrol : Idle);
  OnLosePlayer();
}

void CowardEnemy::LeaveTheWorld() {
  if (!IsDead()) stateMachine->ChangeState(Disappear);
}

void CowardEnemy::TriggerDisappearAnimation() {
  if (dissapearVFX) dissapearVFX->Play();
  if (animationHandler) animationHandler->TriggerDisappear();
}

void CowardEnemy::OnDisappearAnimationFinished() {
  // A clip's event may come late; one that finds it dead, in another state or switched off does
  // nothing.
  if (!IsDead() && GetCurrentState() == Disappear && Owner().IsActive()) DespawnWithoutDeath();
}

}  // namespace game

/*
 * Passes the events of an enemy's clips on to its parts: attacks to the combat controller, shots
 * to the projectile combat, leave to move to the movement, and the end of disappearing to the
 * enemy itself. It keeps no state between events, and an event whose part is missing reaches
 * nobody. The start and the hit of an attack also play a sound.
 */
#include "enemies/enemy_animation_event_bridge.h"

#include "combat/launched/effects.h"
#include "core/missing_parts.h"
#include "enemies/attacks/enemy_projectile_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::EnemyAnimationEventBridge)

namespace game {

void EnemyAnimationEventBridge::OnCreated() {
  // EnemyAnimationHandler may add this bridge at run time with nothing assigned; this search is
  // what then connects it.
  FindMissingAbove(*this, enemyBase, enemyMovement, enemyCombatController, enemyAnimator, enemyAudioSource);
}

void EnemyAnimationEventBridge::OnAttackStartEvent() {
  if (enemyCombatController) enemyCombatController->OnAttackStartEvent();
  PlaySound(enemyAudioSource, startAttackAudioClip);
}
void EnemyAnimationEventBridge::OnAttackHitEvent() {
  if (enemyCombatController) enemyCombatController->OnAttackHitEvent();
  PlaySound(enemyAudioSource, hitAttackAudioClip);
}
void EnemyAnimationEventBridge::OnAttackShootEvent() {
  // Looked up at each shot, so an enemy without projectile combat fires nothing.
  const auto shooter = enemyBase ? enemyBase->Get<EnemyProjectileCombat>() : nullptr;
  if (shooter) shooter->FireCurrentProjectile();
}
void EnemyAnimationEventBridge::OnCheckCurrentAttackHitBoxEvent() {
  if (enemyCombatController) enemyCombatController->OnCurrentMeleeAttackCheckHit();
}
void EnemyAnimationEventBridge::OnStopCheckHitBoxEvent() {
  if (enemyCombatController) enemyCombatController->OnAttackDoneCheckHitEvent();
}
void EnemyAnimationEventBridge::OnAttackEndEvent() {
  if (enemyCombatController) enemyCombatController->OnAttackEndEvent();
}
void EnemyAnimationEventBridge::OnAllowToMove() {
  if (enemyMovement) enemyMovement->AllowMovementFromAnimation();
}
void EnemyAnimationEventBridge::OnDisallowToMove() {
  if (enemyMovement) enemyMovement->BlockMovementFromAnimation();
}
void EnemyAnimationEventBridge::OnDisappearEvent() {
  // EnemyBase does nothing here; CowardEnemy despawns itself.
  if (enemyBase) enemyBase->OnDisappearAnimationFinished();
}

}  // namespace game

/*
 * The hook in his hand and the one that flies are two objects that take turns. Release hides the
 * first and launches the second; when that comes back, it calls OnHookReturn, whose trigger leads
 * the animator on, and OnHookReceive shows the hand's hook again. Whether the flying hook is
 * active tells if it is out.
 */
#include "enemies/bosses/shako/shako_animation_events.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/bosses/shako/shako_hook.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/player_instance.h"

COMPONENT(game::ShakoAnimationEvents)

namespace game {

void ShakoAnimationEvents::OnHookRelease() {
  if (hookRenderer) hookRenderer->SetActive(false);
  if (!hookProjectileInstance || !enemyCombatController) return;
  ProjectileAttackDefinition attack;
  attack.attack = enemyCombatController->CurrentAttack();
  attack.projectileSpeed = hookSpeed;
  attack.projectileLifetime = hookLifetime;
  attack.isHoming = hookIsHoming;
  attack.homingTurnRate = homingTurnRate;
  // The fire point is the hook's parent, so it is read before the hook is taken off it below.
  attack.projectileFirePoints = {hookProjectileInstance->Owner().Parent()};

  SceneObject& hook = hookProjectileInstance->Owner();
  hook.SetActive(true);
  hook.SetParent(nullptr);
  hook.SetLocalScale(Vector3::One());
  hookProjectileInstance->Launch(enemyBase, enemyBase->playerTransform, attack);
  if (hookIsHoming) return;
  constexpr float ChestHeight = 0.8f;
  const Vector3 end = enemyBase->Position() + enemyBase->Owner().Forward() * attack.attack.maxRange;
  // A straight throw gets its direction after the launch. With a range of 10 it aims 10 ahead of
  // him and 0.8 above his position, so a hook that starts 2 above it sinks by 1.2 on the way.
  hookProjectileInstance->SetStraightFlightDirection(
      (end + Vector3::Up() * ChestHeight - hook.Position()).Normalized());
}

void ShakoAnimationEvents::OnHookReturn() {
  OnHookReturnedEvent();
  if (enemyAnimator) enemyAnimator->SetTrigger("ReceiveHook");
}

void ShakoAnimationEvents::OnHookReceive() {
  if (hookRenderer) hookRenderer->SetActive(true);
}

bool ShakoAnimationEvents::IsHookOut() const {
  return hookProjectileInstance && hookProjectileInstance->Owner().IsActive();
}

// Whoever hangs on it is free.
void ShakoAnimationEvents::Leave() {
  if (IsHookOut()) hookProjectileInstance->Release();
  // The hand's hook is shown even if none was out, so that he does not come back without it.
  OnHookReceive();
}

void ShakoAnimationEvents::OnDestroyed() {
  BossAnimationEvents::OnDestroyed();
  // In flight the hook has no parent, so it would not go with him.
  if (hookProjectileInstance) Destroy(Ref<SceneObject>(hookProjectileInstance->Owner()));
}

}  // namespace game

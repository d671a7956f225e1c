/*
 * Flies out like other enemy projectiles until it catches a character or has gone its range, then
 * returns to who threw it with whoever it caught. isReturning_ divides the two halves: Work leaves
 * the way out to the base class and the way back to UpdateReturnAndDrag. The caught player's
 * CharacterMover is off meanwhile, and StopDrag turns it on again.
 */
#include "enemies/attacks/hook_projectile.h"

#include <algorithm>

#include "combat/launched/flight.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/character_mover.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"

COMPONENT(game::HookProjectile)

namespace game {

void HookProjectile::Launch(Ref<EnemyBase> shooter, Ref<SceneObject> target, const ProjectileAttackDefinition& attack) {
  constexpr float Shortest = 0.1f;
  isReturning_ = false;
  // At least 0.1, since with a range of zero it would turn back before it had left the muzzle.
  maxTravelRange_ = std::max(attack.attack.maxRange, Shortest);
  firePoint_ = shooter ? shooter->Transform() : nullptr;
  const auto distanceTo = [this](const Ref<SceneObject>& point) {
    return point ? Distance(point->Position(), Position()) : INFINITY;
  };
  // The hook already stands at its muzzle, so the nearest fire point is taken as the one it left.
  // Empty entries count as infinitely far; if there are no others, the shooter itself holds the
  // chain.
  const auto nearest = std::ranges::min_element(attack.projectileFirePoints, {}, distanceTo);
  if (nearest != attack.projectileFirePoints.end() && *nearest) firePoint_ = *nearest;
  EnemyProjectile::Launch(shooter, target, attack);
}

// Whoever hangs on it is let go, whatever ends it.
void HookProjectile::OnDisabled() {
  StopDrag();
  EnemyProjectile::OnDisabled();
}

void HookProjectile::Work(float seconds) {
  if (isReturning_) return UpdateReturnAndDrag(seconds);
  if (!IsDelayed() && Distance(launchPosition_, Position()) >= maxTravelRange_) return TurnBack();
  EnemyProjectile::Work(seconds);
}

void HookProjectile::TurnBack() {
  isReturning_ = true;
  if (projectileCollider) projectileCollider->SetEnabled(catchesOnItsWayBack);
}

void HookProjectile::OnHit(const Ref<PlayerInstance>& character, Vector3) {
  // On the way back it catches only if catchesOnItsWayBack is set and nobody hangs on it yet.
  if ((isReturning_ && !catchesOnItsWayBack) || draggedPlayer_ || character->IsDead()) return;
  isReturning_ = true;
  if (projectileCollider) projectileCollider->SetEnabled(false);
  ApplyDirectDamageToPlayer(character, character->Position());
  // The blow may have killed; then the hook returns empty and the mover stays on.
  if (character->IsDead()) return;
  draggedPlayer_ = character;
  // Taken off the hook's place while dragging, so that the chest and not the feet hangs on it.
  hold_ = AimPoint(character->Owner()) - character->Position();
  if (character->MovementController) character->MovementController->ApplyStagger(playerStaggerDuration);
  if (const auto body = character->Get<CharacterMover>()) body->SetEnabled(false);
}

void HookProjectile::UpdateReturnAndDrag(float seconds) {
  constexpr float Near = 0.2f;
  if (!Shooter()) return Release();
  const SceneObject& shooter = Shooter()->Owner();
  const Vector3 hand = firePoint_ ? firePoint_->Position() : shooter.Position();
  const Vector3 end = hand + shooter.Forward() * releaseDistanceForward;
  // The end is worked out anew each frame and so follows a thrower that moves or turns. At a
  // returnSpeed of 20 a frame of 0.02 seconds brings the hook 0.4 nearer.
  Owner().SetPosition(MoveTowards(Position(), end, returnSpeed * seconds));
  if (Distance(Position(), end) > Near) Owner().LookAt(end);
  if (draggedPlayer_) draggedPlayer_->Owner().SetPosition(Position() - hold_);
  if (Distance(Position(), end) <= Near) StopDrag(), Release();
}

void HookProjectile::StopDrag() {
  // The exchange empties the field, so a second call does nothing.
  const Ref<PlayerInstance> dragged = std::exchange(draggedPlayer_, {});
  const auto body = dragged ? dragged->Get<CharacterMover>() : nullptr;
  if (body) body->SetEnabled(true);
}

void HookProjectile::UpdateChain() {
  if (!chainRenderer) return;
  chainRenderer->SetEnabled(IsAtWork() && firePoint_);
  if (!chainRenderer->IsEnabled()) return;
  chainRenderer->SetCount(2);
  chainRenderer->SetPoint(0, firePoint_->Position());
  chainRenderer->SetPoint(1, Position());
}

}  // namespace game

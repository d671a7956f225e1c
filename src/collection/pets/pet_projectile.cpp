/*
 * Carries one shot from launch to end. Launch copies the data, turns the shot to its target and
 * makes it visible; Work then moves it along its own forward direction by the seconds it is given.
 * A used-up lifetime and a hit on a living enemy both lead to Deactivate, which hides the shot and
 * hands it to EndWork.
 */
#include "collection/pets/pet_projectile.h"

#include "collection/pets/pet_bite.h"
#include "combat/hits/combat_shared_attributes.h"
#include "combat/launched/flight.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::PetProjectile)

namespace game {

void PetProjectile::OnCreated() {
  if (!projectileCollider) projectileCollider = Get<Collider>();
  if (projectileCollider) projectileCollider->SetTrigger(true);
}

void PetProjectile::Launch(const PetProjectileData& projectileData) {
  data_ = projectileData;
  remainingLifetime_ = data_.lifetime;
  if (data_.target) Owner().LookAt(data_.target->PivotTransform()->Position());
  if (projectileCollider) projectileCollider->SetEnabled(true);
  if (body) body->SetActive(true);
  if (trail) trail->Clear(), trail->SetEmitting(true);
  PlayAnew(activeEffects);
  BeginWork();
}

void PetProjectile::Work(float seconds) {
  // The time is taken off before the move, so with 0.05 seconds left a step of 0.1 ends the shot
  // where it is.
  if ((remainingLifetime_ -= seconds) <= 0) return Deactivate();
  // Once the target is dead or gone, the shot keeps its last heading and flies straight on.
  if (data_.isHoming && data_.target && !data_.target->IsDead())
    Flight::TurnTowards(Owner(), data_.target->PivotTransform()->Position(), data_.homingTurnRate * seconds);
  Owner().SetPosition(Position() + Owner().Forward() * (data_.speed * seconds));
}

void PetProjectile::OnContactEntered(Ref<Collider> other) {
  // A contact reported after the end must not bite again.
  if (!IsAtWork()) return;
  const Ref<EnemyBase> enemy = CombatSharedAttributes::TryResolveDamageTarget(other).Enemy;
  if (!enemy || enemy->IsDead()) return;
  Bite(*enemy, data_.owner, data_.damage, data_.damageType, data_.owner ? data_.owner->Position() : Position());
  Deactivate();
}

void PetProjectile::Deactivate() {
  constexpr float UntilItsWakeIsGone = 2;
  if (projectileCollider) projectileCollider->SetEnabled(false);
  if (body) body->SetActive(false);
  if (trail) trail->SetEmitting(false);
  StopAll(activeEffects);
  EndWork(releaseEffect, UntilItsWakeIsGone);
}

}  // namespace game

/*
 * Leads a pet's strike from start to end. StartAttackWithTarget keeps the target and triggers the
 * clip, whose events then open the hitboxes or fire a shot, and at last end the strike through
 * FinishAttack. Meanwhile OnUpdate turns the pet to its target and breaks off a strike that lasts
 * too long. isAttacking_ guards the whole path: events and touches that come without a running
 * strike are dropped.
 */
#include "collection/pets/pet_combat_controller.h"

#include <algorithm>

#include "collection/pets/pet_animation_handler.h"
#include "collection/pets/pet_bite.h"
#include "collection/pets/pet_controller.h"
#include "collection/pets/pet_projectile.h"
#include "combat/hits/combat_shared_attributes.h"
#include "core/pool_extensions.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/targeting/player_targeting_system.h"

COMPONENT(game::PetCombatController)

namespace game {

void PetCombatController::OnCreated() {
  petController_ = Get<PetController>();
  animationHandler_ = Get<PetAnimationHandler>();
}

// ---- whom ----

Ref<EnemyBase> PetCombatController::FindNearestEnemy(float minRange) const {
  const auto player = petController_->Player();
  if (!player || !player->TargetingSystem) return nullptr;
  // With a weapon that reaches 12 and a minRange of 4 the search goes to 12; without a loadout, or
  // with a range of 0, it goes to 4.
  const float weaponRange = player->Loadout ? player->Loadout->GetCurrentMainWeaponRange() : 0;
  return player->TargetingSystem->TryGetClosestTarget(weaponRange > 0 ? weaponRange : minRange).As<EnemyBase>();
}

// Begins with the distance to the enemy's own position and takes a nearer point of its running
// colliders instead: 5 to the middle and 3 to the edge give 3. So a big enemy is within reach at
// its edge. Without such colliders the middle counts.
float PetCombatController::DistanceTo(EnemyBase& enemy) const {
  float nearest = (enemy.Position() - Position()).Flat().Length();
  for (const Ref<Collider>& body : enemy.enemyCollider)
    if (body && body->IsRunning())
      nearest = std::min(nearest, (body->ClosestPoint(Position()) - Position()).Flat().Length());
  return nearest;
}

// ---- a strike ----

bool PetCombatController::CanAttack() const {
  // lastAttackTime_ is set at the start and again at the end, so the pause runs from the end: with
  // a timeout of 2, a strike from 10 to 11 lets the next one come at 13.
  return petController_->attackEnabled && !isAttacking_ &&
         Time::Now() >= lastAttackTime_ + petController_->attackTimeout;
}

void PetCombatController::StartAttackWithTarget(Ref<EnemyBase> target) {
  // The pause isn't looked at here, so the caller has to ask CanAttack first.
  if (!petController_->attackEnabled || !target || isAttacking_) return;
  currentTarget_ = target;
  isAttacking_ = true;
  attackStartTime_ = lastAttackTime_ = Time::Now();
  hitTargets_.Clear();
  if (animationHandler_) animationHandler_->TriggerAttack();
}

void PetCombatController::OnUpdate() {
  if (!isAttacking_) return;
  RotateTowardsTarget();
  // The same timeout also limits the strike itself. A clip whose end event comes later than that
  // is cut off, but a lost event can't leave the pet attacking forever.
  if (Time::Now() - attackStartTime_ > petController_->attackTimeout) CancelAttack();
}

void PetCombatController::RotateTowardsTarget() {
  constexpr float LeastSquare = 0.001f;
  if (!currentTarget_) return;
  const Vector3 way = (currentTarget_->Position() - Position()).Flat();
  // Closer than about 0.03 units there is no usable direction to turn to.
  if (way.SquaredLength() <= LeastSquare) return;
  const float most = petController_->attackTurnSpeed * Time::Delta();
  Owner().SetRotation(RotateTowards(Owner().Rotation(), Quaternion::Look(way), most));
}

void PetCombatController::CancelAttack() {
  // Between strikes nothing may happen here: FinishAttack would set lastAttackTime_ anew and put
  // off the next strike.
  if (isAttacking_) FinishAttack();
}

void PetCombatController::FinishAttack() {
  DisableAllHitboxes();
  currentTarget_ = nullptr;
  lastAttackTime_ = Time::Now();
  isAttacking_ = false;
}

// ---- what its clip tells ----

void PetCombatController::OnAttackStartEvent() {
  if (isAttacking_) PlayAnew(onStartAttackVFX);
}

void PetCombatController::OnAttackHitEvent() {
  if (!isAttacking_) return;
  if (petController_->combatType == PetCombatType::Projectile)
    FireProjectile();
  else
    EnableHitboxes();
  PlayAnew(onHitAttackVFX);
}

void PetCombatController::OnAttackEndEvent() {
  if (!isAttacking_) return;
  FinishAttack();
  PlayAnew(onEndAttackVFX);
}

// ---- its jaws ----

void PetCombatController::EnableHitboxes() {
  // Each opening of the jaws counts anew, so a clip with two hit events can bite the same enemy
  // twice.
  hitTargets_.Clear();
  for (const Ref<EnemyHitbox>& hitbox : meleeHitboxes)
    if (hitbox) hitbox->Activate({this, &PetCombatController::OnHitboxCollided});
}

void PetCombatController::DisableAllHitboxes() {
  for (const Ref<EnemyHitbox>& hitbox : meleeHitboxes)
    if (hitbox) hitbox->Deactivate();
  hitTargets_.Clear();
}

void PetCombatController::OnHitboxCollided(Ref<Collider> other, Vector3, Hitbox&) {
  const Ref<EnemyBase> enemy = CombatSharedAttributes::TryResolveDamageTarget(other).Enemy;
  if (!isAttacking_ || !enemy || enemy->IsDead()) return;
  // Keeps it to one bite for each opening, even if the enemy has several colliders or two hitboxes
  // touch it.
  if (hitTargets_.Add(enemy.GetIdentity()))
    Bite(*enemy, petController_->Player(), petController_->attackDamage, DamageType::Slash, Position());
}

// ---- its shots ----

void PetCombatController::FireProjectile() {
  if (!projectile) return;
  // Without fire points, or if the one picked is null, the shot starts from the pet itself.
  const auto muzzle = projectileFirePoints.empty() ? nullptr : Random::Pick(projectileFirePoints);
  const SceneObject& from = muzzle ? *muzzle : Owner();
  const auto shot = PoolExtensions::GetFromPool(projectile, false);
  // Placed before it is made active, so that it doesn't start out where it was last used.
  shot->Owner().SetPlace(from.Position(), from.Rotation());
  shot->Owner().SetActive(true);
  shot->Launch({.damage = petController_->attackDamage,
                .speed = projectileSpeed,
                .lifetime = projectileLifetime,
                .isHoming = projectileHoming,
                .homingTurnRate = projectileHomingTurnRate,
                .target = currentTarget_,
                .owner = petController_->Player(),
                .damageType = DamageType::Pierce});
}

}  // namespace game

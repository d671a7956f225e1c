/*
 * Splits a shot in two: an order turns the cannon, starts its clip and marks the ground, and the
 * clip's event later launches the ball. Between them target_ stands for the shot that is owed;
 * firing and destruction both clear it. Initialize has to come before the first order, since it
 * brings the attack that the warning and the launch read.
 */
#include "enemies/bosses/drowned_captain/ghost_ship_cannon.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/bosses/drowned_captain/ghost_ship.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/player_instance.h"

COMPONENT(game::GhostShipCannon)

namespace game {

void GhostShipCannon::OnCreated() {
  if (!shipFloating) shipFloating = GetInParents<GhostShip>();
  if (!baseEnemy) baseEnemy = Get<EnemyBase>();
  if (!cannonAnimator) cannonAnimator = GetInChildren<Animator>();
  if (baseEnemy) baseEnemy->OnDeath.Add(this, &GhostShipCannon::Destroy);
}

void GhostShipCannon::OnDestroyed() {
  // The indicator left its parent with the first order and the ball never had the cannon for one,
  // so both must be destroyed by hand. The namespace is needed because the member Destroy hides
  // the free function.
  if (cannonIndicator) engine::Destroy(Ref<SceneObject>(cannonIndicator->Owner()));
  if (ball_) engine::Destroy(Ref<SceneObject>(ball_->Owner()));
}

void GhostShipCannon::Initialize(const ProjectileAttackDefinition& definition, float health) {
  // An inactive cannon stays destroyed here; Respawn is what brings it back.
  if (Owner().IsActiveInScene()) Destroyed = false;
  attack_ = definition;
  if (baseEnemy) baseEnemy->SetOverrideHealth(health);
}

// ---- an order ----

void GhostShipCannon::OrderToShootAtTarget(Ref<EnemyBase> owner, Ref<SceneObject> target) {
  if (!cannonBullet || !firePos || !target) return;
  owner_ = owner;
  target_ = target;
  if (cannonAnimator) cannonAnimator->SetTrigger("Attack");
  TurnTo(target->Position());
  // One ball serves every shot. It is made now, still hidden, because Warn asks it for speed and
  // flight time.
  if (!ball_) {
    ball_ = Instantiate(cannonBullet, firePos->Position(), firePos->Rotation());
    ball_->Owner().SetActive(false);
  }
  if (!cannonIndicator) return;
  // Freed from the cannon, the mark stays where the target stood at the order, however the cannon
  // turns and the ship rocks.
  cannonIndicator->Owner().SetParent(nullptr);
  cannonIndicator->Owner().SetPlace(target->Position(), {});
  Warn();
}

void GhostShipCannon::TurnTo(Vector3 place) {
  const Vector3 way = (place - Position()).Flat();
  // A target straight above or below gives no direction to look in.
  if (way == Vector3{}) return;
  turning_.Cancel();
  turning_ = RotateTo(Owner(), Quaternion::Look(way) * Quaternion::Euler(0, forwardYOffset, 0), rotateToTargetDuration,
                      rotateEase);
}

// For as long as the clip takes to fire and the ball to arrive, where that is known.
void GhostShipCannon::Warn() {
  constexpr float AdaptiveWarning = 2;
  const Vector3 from = firePos->Position(), to = cannonIndicator->Position();
  // The speed is fitted to the distance and stored in attack_, from which ShootAtTarget launches
  // later, so that the shot matches what was worked out here.
  if (addaptiveProjectileSpeed) attack_.projectileSpeed = ball_->GetSpeedToFitTime(from, to, bulletTravelDuration);
  cannonIndicator->SetUp(
      addaptiveProjectileSpeed ? AdaptiveWarning : ball_->GetTimeToTarget(from, to, attack_.projectileSpeed),
      Vector3::One() * attack_.attack.damageSize);
  cannonIndicator->Play();
}

void GhostShipCannon::ShootAtTarget() {
  // The target is cleared after each shot, so one order gives one ball, even if the clip's event
  // comes again.
  if (!target_ || Destroyed) return;
  if (!ball_) ball_ = Instantiate(cannonBullet);
  ball_->Owner().SetPlace(firePos->Position(), firePos->Rotation());
  ball_->Owner().SetActive(true);
  // With an indicator the ball goes to the marked place and not to the target, which can therefore
  // step out of its way.
  ball_->Launch(owner_, cannonIndicator ? Ref<SceneObject>(cannonIndicator->Owner()) : target_, attack_);
  for (const auto& effect : shootMuzzleEffect)
    if (effect) effect->Stop(true, StopKind::AndClear);
  PlayAnew(shootMuzzleEffect);
  if (shipFloating) shipFloating->OnCannonShoot();
  target_ = nullptr;
}

// ---- its end, and its return ----

void GhostShipCannon::Destroy(Ref<PlayerInstance>) {
  if (cannonAnimator) cannonAnimator->Rebind();
  // Has to be asked before target_ is cleared. If the ball has already been launched, its warning
  // stays, for it will still come down.
  if (cannonIndicator && target_) cannonIndicator->Stop(true);  // nothing will come
  target_ = nullptr;
  Destroyed = true;
  Owner().SetActive(false);
}

// No target is left from before the destruction, so a returned cannon holds its fire until the
// next order.
void GhostShipCannon::Respawn() {
  Destroyed = false;
  Owner().SetActive(true);
  if (!baseEnemy) return;
  baseEnemy->Initialize();
  baseEnemy->OnRespawn();
}

}  // namespace game

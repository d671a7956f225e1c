/*
 * Flies a projectile from launch to release, straight, homing or on an arc. Launch() resets the
 * state of the last flight, and after an optional wait StartFlying() sets its direction and
 * collider. From then on each tick moves it until a hit, arrival or the end of its lifetime leads
 * to Release(), which deals any damage in a radius. Ticks come from its own update or from the
 * shared manager. OnDisabled() restores what a launch may have changed, so that the object can be
 * used again.
 */
#include "enemies/attacks/enemy_projectile.h"

#include <array>

#include "combat/launched/flight.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_projectile_update_manager.h"
#include "enemies/enemy_base.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/queries.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyProjectile)

namespace game {

void EnemyProjectile::OnCreated() {
  if (!projectileCollider) projectileCollider = Get<Collider>();
  if (!audioSource) audioSource = Get<AudioSource>();
  if (projectileCollider) projectileCollider->SetTrigger(true), projectileCollider->SetEnabled(false);
  // Kept because SetDelayBeforeFly() overwrites the field; OnDisabled() puts it back.
  templateDelay_ = delayBeforeFly;
  if (releaseEffect) templateReleaseScale_ = releaseEffect->Owner().LocalScale();
}

// Whoever launches it next finds it as its template is.
void EnemyProjectile::OnDisabled() {
  // The exchange lowers the flag as it reads it, so one registration is taken back once.
  if (std::exchange(tickedBySharedManager_, false)) EnemyProjectileUpdateManager::Unregister(this);
  delayBeforeFly = templateDelay_;
  if (releaseEffect) releaseEffect->Owner().SetLocalScale(templateReleaseScale_);
  if (projectileCollider) projectileCollider->SetEnabled(false);
}

// ---- it begins ----

void EnemyProjectile::Launch(Ref<EnemyBase> shooter, Ref<SceneObject> target,
                             const ProjectileAttackDefinition& attack) {
  constexpr float ShortestLife = 0.1f;
  blow_ = EnemyBlow(shooter, attack.attack);
  target_ = target;
  speed_ = attack.projectileSpeed;
  remainingLifetime_ = std::max(attack.projectileLifetime, ShortestLife);
  isHoming_ = attack.isHoming;
  homingTurnRate_ = std::max(attack.homingTurnRate, 0.0f);
  fliesToPlace_ = attack.useCachedTargetPosition;
  burstsAtEnd_ = attack.dealDamageOnReleaseInRadius;
  // damageSize is a diameter: 3 gives a radius of 1.5, and a negative size gives 0.
  releaseDamageRadius_ = std::max(attack.attack.damageSize / 2, 0.0f);
  // Cleared at each launch, so SetStraightFlightDirection() has to be called after Launch() to
  // count.
  fliesStraight_ = false;
  launchPosition_ = Position();
  cachedTargetPosition_ = target ? target->Position() : Position();
  elapsedLaunchTime_ = 0;
  remainingFlyDelay_ = delayBeforeFly;
  // Its place as seen from the shooter, so that it can be carried along while it waits.
  if (shooter) seat_ = shooter->Owner().ToLocal(Position());

  BeginWork();
  if (body) body->SetActive(true);
  if (activeProjectileTrail) activeProjectileTrail->Clear(), activeProjectileTrail->SetEmitting(true);
  PlayAnew(activeProjectileParticle);
  if (releaseEffect) releaseEffect->Stop(true, StopKind::AndClear);
  PlaySound(audioSource, launchClip);
  // If registering fails the flag stays down and OnUpdate() goes on ticking it, so it is moved by
  // one of the two, not both.
  if (useSharedUpdateManager) tickedBySharedManager_ = EnemyProjectileUpdateManager::Register(this);
  if (!IsDelayed()) StartFlying();
}

void EnemyProjectile::OnUpdate() {
  if (!tickedBySharedManager_) TickProjectile();
}

void EnemyProjectile::StartFlying() {
  // Taken again, since the shooter may have carried it elsewhere during the wait.
  launchPosition_ = Position();
  // One that flies to a place gets no collider, so nothing on the way stops it.
  if (projectileCollider) projectileCollider->SetEnabled(!FliesToPlace());
  // An arc faces the point at a hundredth of its way, which approximates the slope at its start.
  // In the other case, 0 seconds leave a homing projectile no time to turn, so it keeps its
  // facing.
  const Vector3 way = trajectoryType == ProjectileTrajectoryType::Parabolic && !fliesStraight_
                          ? Flight::OnArc(launchPosition_, Goal(), parabolicArcHeight, 0.01f) - launchPosition_
                          : GetTravelDirection(0);
  if (way != Vector3{}) Owner().SetForward(way);
  WarnOfLanding();
  OnStartFly();
}

void EnemyProjectile::WarnOfLanding() {
  if (landingWarning && FliesToPlace() && burstsAtEnd_)
    EnemyAttackIndicatorObject::WarnOf(landingWarning, cachedTargetPosition_, 2 * releaseDamageRadius_,
                                       GetTimeToTarget());
}

// ---- it flies ----

void EnemyProjectile::Work(float seconds) {
  if (IsDelayed()) {
    if (asChildOfAttackerWhenDelay && Shooter()) Owner().SetPosition(Shooter()->Owner().ToWorld(seat_));
    if ((remainingFlyDelay_ -= seconds) > 0) return;
    // Must come before StartFlying(), which takes direction and landing warning from this
    // position.
    if (updateTargetCachedPositionAfterDelay) cachedTargetPosition_ = target_ ? target_->Position() : Position();
    StartFlying();
  }
  // Lifetime runs from here on, so waiting uses none of it. The tick that ends the wait already
  // flies its full time.
  if ((remainingLifetime_ -= seconds) <= 0) return Release();
  elapsedLaunchTime_ += seconds;
  if (trajectoryType == ProjectileTrajectoryType::Parabolic && !fliesStraight_)
    FlyArc();
  else
    FlyStraight(seconds);
}

void EnemyProjectile::FlyStraight(float seconds) {
  constexpr float Near = 0.05f;
  const Vector3 way = GetTravelDirection(seconds);
  Flight::MoveTo(Owner(), Position() + way * (speed_ * seconds));
  const float left = (cachedTargetPosition_ - Position()).Flat().Length();
  // Arrival counts once no more than one step is left, or it could fly past: at speed 10 and 0.02
  // seconds that is 0.2. Slow ones use 0.05 instead. Height is left out of the distance.
  if (FliesToPlace() && left <= std::max(speed_ * seconds, Near)) Release(cachedTargetPosition_);
}

void EnemyProjectile::FlyArc() {
  const Vector3 goal = Goal();
  // Progress follows from the time since the start, not from the last position, so the arc can be
  // drawn anew when the target moves. Speed 5 after 1 second on a way of 20 is 0.25 of it.
  const float distance = (goal - launchPosition_).Flat().Length(), flown = speed_ * elapsedLaunchTime_;
  // Also catches a way of length 0 before the division below.
  if (flown >= distance) return Release(goal);
  Flight::MoveTo(Owner(), Flight::OnArc(launchPosition_, goal, parabolicArcHeight, flown / distance));
}

Vector3 EnemyProjectile::Goal() const {
  return fliesToPlace_ || !target_ ? cachedTargetPosition_ : target_->Position();
}

Vector3 EnemyProjectile::GetTravelDirection(float seconds) const {
  Vector3 facing = Level(Owner().Forward()).Normalized();
  // Level() may leave nothing of the facing, for instance if it points straight up; a fixed
  // direction then keeps it moving.
  if (facing == Vector3{}) facing = Vector3::Forward();
  if (fliesStraight_ || (!fliesToPlace_ && (!target_ || !isHoming_))) return facing;
  const Vector3 goal = fliesToPlace_ ? cachedTargetPosition_ : AimPoint(*target_);
  const Vector3 way = Level(goal - Position()).Normalized();
  if (way == Vector3{}) return facing;
  // To a place it heads directly; homing turns by a limited step, so at a rate of 90 and 0.02
  // seconds by at most 1.8.
  return fliesToPlace_ ? way : RotateTowards(facing, way, homingTurnRate_ * seconds);
}

Vector3 EnemyProjectile::AimPoint(const SceneObject& target) {
  const auto character = target.Get<PlayerInstance>();
  const auto chest = character ? character->SightPosition() : nullptr;
  return chest ? chest->Position() : target.Position();
}

void EnemyProjectile::SetStraightFlightDirection(Vector3 direction) {
  if (direction == Vector3{}) return;
  Owner().SetForward(direction);
  fliesStraight_ = true;
  // StartFlying() may have left the collider off for a flight to a place. While it still waits,
  // StartFlying() will see to that later.
  if (projectileCollider && !IsDelayed()) projectileCollider->SetEnabled(true);
}

void EnemyProjectile::SetDelayBeforeFly(float seconds) {
  delayBeforeFly = remainingFlyDelay_ = std::max(seconds, 0.0f);
}

void EnemyProjectile::SetReleaseEffectScale(float scale) {
  if (releaseEffect) releaseEffect->Owner().SetLocalScale(Vector3::One() * scale);
}

// ---- how long it flies ----

float EnemyProjectile::WayBetween(Vector3 from, Vector3 to) const {
  // Arcs are measured along the ground as in FlyArc(), so the time worked out from this fits the
  // real flight.
  const bool alongGround = lockHorizontal || trajectoryType == ProjectileTrajectoryType::Parabolic;
  return (alongGround ? (to - from).Flat() : to - from).Length();
}
float EnemyProjectile::GetTimeToTarget() const {
  // -1 says that there is no fixed place, and so no time of arrival.
  return fliesToPlace_ ? GetTimeToTarget(launchPosition_, cachedTargetPosition_, speed_) : -1;
}
float EnemyProjectile::GetTimeToTarget(Vector3 from, Vector3 to, float speed) const {
  return DivideOrZero(WayBetween(from, to), speed);
}
float EnemyProjectile::GetSpeedToFitTime(Vector3 from, Vector3 to, float seconds) const {
  return DivideOrZero(WayBetween(from, to), seconds);
}

// ---- it hits ----

void EnemyProjectile::OnContactEntered(Ref<Collider> other) {
  if (!IsAtWork() || FliesToPlace() || !targetLayers.Has(other->Owner().Layer())) return;
  if (const auto character = EnemyBlow::FindCharacter(other)) OnHit(character, other->ClosestPoint(Position()));
}

void EnemyProjectile::OnHit(const Ref<PlayerInstance>& character, Vector3 where) {
  // The burst deals the damage in this case; a direct blow as well would hurt the character twice.
  if (burstsAtEnd_) return Release(where);
  ApplyDirectDamageToPlayer(character, where);
  // Without ReleaseOnHit it flies on and may strike others.
  if (ReleaseOnHit) Release(where);
}

void EnemyProjectile::ApplyDirectDamageToPlayer(const Ref<PlayerInstance>& character, Vector3 where) {
  blow_.Land(character, where, Owner());
  PlaySound(audioSource, hitClip);
}

// ---- it ends ----

void EnemyProjectile::Release(Vector3 place) {
  if (!IsAtWork()) return;
  if (projectileCollider) projectileCollider->SetEnabled(false);
  if (activeProjectileTrail) activeProjectileTrail->SetEmitting(false);
  ClearAll(activeProjectileParticle);
  if (body) body->SetActive(false);
  // Has to precede LandAround(), which measures from its object, so the burst is centred on the
  // given place.
  Owner().SetPlace(place, {});
  // The delay gives the release effect time to play; without an effect there is nothing to wait
  // for.
  EndWork(releaseEffect, releaseEffect ? delayRelease : 0);
  if (releaseEffect) PlaySound(audioSource, releaseClip);
  if (burstsAtEnd_ && releaseDamageRadius_ > 0 && blow_.LandAround(Owner(), releaseDamageRadius_, targetLayers) > 0)
    PlaySound(audioSource, hitClip);
  OnProjectileRelease();
}

}  // namespace game

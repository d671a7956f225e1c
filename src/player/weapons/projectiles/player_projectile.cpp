/*
 * Flies a pooled shot from launch to end. Launch resets what the last flight left behind and
 * starts the shot at once or after a delay. Work then runs frame by frame, counts down the
 * lifetime and splits the frame into steps of Move, Strike and the range check. Strike hands what
 * the hitbox overlaps to Hit, which lands blows and spends pierce. Time and range end the flight
 * through Release, spent pierce goes to End directly. Kinds step in through the virtual methods
 * and share shot_, flown_ and struck_ with this code.
 */
#include "player/weapons/projectiles/player_projectile.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "combat/launched/flight.h"
#include "core/missing_parts.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/renderer.h"
#include "engine/sound/audio_source.h"
#include "engine/space/queries.h"
#include "player/player_instance.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::PlayerProjectile)

namespace game {

void PlayerProjectile::OnCreated() {
  FindMissing(*this, hitboxCollider, projectileAudio);
  solids_ = Owner().GetAllInChildren<MeshRenderer>();
  if (hitboxCollider) hitboxCollider->SetTrigger(true), hitboxCollider->SetEnabled(false);  // only its shape counts
}

// ---- it begins ----

void PlayerProjectile::Launch(const ProjectileSpawnInfo& shot) {
  shot_ = shot;
  Follow(shot.followTarget);
  BeginWork();
  remainingLifetime_ = Lifetime();
  remainingDelay_ = delayBeforeFly;
  remainingPierce_ = std::max(shot.pierce, 0);
  flown_ = tickTimer_ = 0;
  struck_.Clear();
  ShowSolids(true);
  for (const Ref<ParticleEffect>& effect : mainEffect)
    if (effect && apdaptiveToLifetime) effect->SetDuration(remainingLifetime_), effect->SetLifetime(remainingLifetime_);
  PlayAnew(mainEffect);
  if (releaseEffect) releaseEffect->Stop(true, StopKind::AndClear);
  PlaySound(projectileAudio, onLaunchClip);
  // Kinds see the new shot_ and pierce here, but launchPos_ is still that of the last flight until
  // StartFlying sets it.
  OnLaunched();
  OnLaunch();
  if (remainingDelay_ <= 0)
    StartFlying();
  else if (asChildOfAttackerWhenDelay && shot_.sourceAttacker)
    Owner().SetParent(shot_.sourceAttacker->Transform());
}

// A speed of 10 over a range of 20 gives 2 seconds when the lifetime follows from the two. Without
// speed or without range it is 0.1, whatever the shot's own lifetime says.
float PlayerProjectile::Lifetime() const {
  constexpr float Least = 0.1f;
  if (shot_.speed <= 0 || shot_.projectileRange <= 0) return Least;
  return std::max(lifetimeBasedOnSpeedAndRange ? shot_.projectileRange / shot_.speed : shot_.lifetime, Least);
}

void PlayerProjectile::StartFlying() {
  Owner().SetParent(nullptr);
  launchPos_ = Position();
  // An arc ends on its target, so that is how far it flies.
  if (trajectoryType == game::TrajectoryType::Parabolic && shot_.followTarget) {
    // With a target 6 away, a range of 10 shrinks to 6. The 0.1 keeps the way above zero, since
    // FlyArc doesn't move at a range of zero.
    const float way = std::max(Distance(launchPos_, shot_.followTarget->Position()), 0.1f);
    shot_.projectileRange = std::min(shot_.projectileRange, way);
  }
  arcEnd_ = launchPos_ + Owner().Forward() * shot_.projectileRange;
  OnStartFly();
}

void PlayerProjectile::ShowSolids(bool shown) {
  for (const Ref<MeshRenderer>& solid : solids_)
    if (solid) solid->SetEnabled(shown);
}

// ---- it flies ----

void PlayerProjectile::Work(float seconds) {
  // Without its attacker or weapon it goes back with no OnRelease, sound or last blow.
  if (!shot_.sourceAttacker || !shot_.sourceWeapon) return ReturnToPool();
  if (remainingDelay_ > 0) {
    if ((remainingDelay_ -= seconds) > 0) return;
    StartFlying();
  }
  if (releaseOnOutOfLifetime && (remainingLifetime_ -= seconds) <= 0) return Release();
  // An arc still comes down where the target was last followed to, as arcEnd_ keeps that place.
  if (shot_.followTarget && HasLostItsTarget()) shot_.followTarget = nullptr;

  // A long frame is flown in as many steps as it has ticks: else quick ones would pass through what is in between.
  const int ticks = TakeTicks(seconds), steps = std::max(ticks, 1);
  for (int step = 0; step < steps && IsAtWork(); ++step) {
    Move(seconds / static_cast<float>(steps));
    if (ticks > 0) Strike();
    if (IsAtWork() && shot_.projectileRange > 0 && flown_ >= shot_.projectileRange) OnRangeReached();
  }
}

void PlayerProjectile::Follow(const Ref<SceneObject>& part) {
  shot_.followTarget = part;
  followed_ = part ? part->GetInParents<IDamageable>() : nullptr;
}

// It doesn't circle around the dead, but flies on.
bool PlayerProjectile::HasLostItsTarget() const {
  return !shot_.followTarget->IsActiveInScene() || (followed_ && followed_->IsDead());
}

int PlayerProjectile::TakeTicks(float seconds) {
  if (shot_.dealDamageRate <= 0 || remainingPierce_ <= 0) return 0;
  tickTimer_ += seconds;
  // With 0.1 between blows, a frame of 0.25 gives 2 ticks and leaves 0.05 for the next frame. Work
  // then moves twice for 0.125 and strikes after each move.
  const float ticks = std::floor(tickTimer_ / shot_.dealDamageRate);
  tickTimer_ -= ticks * shot_.dealDamageRate;
  return static_cast<int>(ticks);
}

void PlayerProjectile::Move(float seconds) {
  if (trajectoryType == game::TrajectoryType::Parabolic) return FlyArc(seconds);
  if (shot_.followTarget && shot_.homingTurnRate > 0)
    Flight::TurnTowards(Owner(), shot_.followTarget->Position(), shot_.homingTurnRate * seconds);
  Advance(shot_.speed * seconds);
}

void PlayerProjectile::Advance(float way) {
  if (shot_.projectileRange > 0) way = std::min(way, shot_.projectileRange - flown_);
  if (way <= 0) return;
  Owner().SetPosition(Position() + Owner().Forward() * way);
  flown_ += way;
}

void PlayerProjectile::FlyArc(float seconds) {
  if (shot_.followTarget) arcEnd_ = shot_.followTarget->Position();
  if (shot_.projectileRange <= 0) return;
  // Speed counts along the range, not along the curve: a range of 10 at speed 5 takes 2 seconds,
  // however high the arc.
  flown_ = std::min(flown_ + shot_.speed * seconds, shot_.projectileRange);
  Flight::MoveTo(Owner(), Flight::OnArc(launchPos_, arcEnd_, arcHeight, flown_ / shot_.projectileRange));
}

void PlayerProjectile::OnRangeReached() {
  // Else a straight one stands still there, as Advance has no way left, and goes on striking until
  // its lifetime or pierce is over.
  if (releaseOnReachRange) Release();
}

// ---- it strikes ----

void PlayerProjectile::Strike() {
  if (!hitboxCollider) return;
  // Whoever stays in the hitbox is struck again at the next tick. Within one tick, struck_ still
  // makes several colliders of one target count once.
  if (!dealDamageToUniqueEnemiesOnly) struck_.Clear();
  std::array<Ref<Collider>, 32> touched;
  const size_t count = Space::OverlapCollider(*hitboxCollider, touched, hittableLayers);
  for (const Ref<Collider>& collider : std::span(touched).first(count))
    if (IsAtWork() && remainingPierce_ > 0) Hit(collider);
  if (IsAtWork() && cuttableLayers.bits != 0)
    CutDown(std::span(touched).first(Space::OverlapCollider(*hitboxCollider, touched, cuttableLayers)));
}

void PlayerProjectile::Hit(const Ref<Collider>& touched) {
  if (!touched || !shot_.sourceAttacker || !shot_.sourceAttacker->CanDealDamageTo(touched)) return;
  const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(touched);
  if (!target.Damageable || target.Damageable->IsDead() || !CanHit(target)) return;
  // Marked after CanHit, so that a target refused now can still be struck later in the flight.
  if (!struck_.Add(target.Target.GetIdentity())) return;

  const Vector3 where = touched->ClosestPoint(Position());
  PlayerBlow::Of(shot_, shot_.sourceAttacker->Position(), shot_.knockBackForce).Land(target, where);
  // A kind that answers true keeps its pierce and skips the effect and the slowdown below.
  if (!IsAtWork() || TryHandlePostHit(target, where)) return;
  if (selfHitEffect) selfHitEffect->Restart();
  // What strikes each only once has no reason to turn round to it.
  if (dealDamageToUniqueEnemiesOnly && target.Target && shot_.followTarget &&
      shot_.followTarget->IsBelow(*target.Target))
    shot_.followTarget = nullptr;
  if (--remainingPierce_ <= 0) return End(where);
  // With pierce 5 and 2 hits before it, the second blow leaves 3, and 5 - 3 == 2 cuts a speed of
  // 10 to 2 at the default 0.2. The third blow no longer matches.
  if (slowDownAfterHit && shot_.pierce - remainingPierce_ == hitsBeforeSlowDown) shot_.speed *= speedAfterSlowdown;
}

// ---- it ends ----

void PlayerProjectile::Release() {
  if (!IsAtWork()) return;
  // Listeners run before End, while the shot and its place are still those of the flight.
  OnRelease();
  End(Position());
}

void PlayerProjectile::End(Vector3 place) {
  if (!IsAtWork()) return;
  if (releaseEffect) Owner().SetPlace(place, resetReleaseVFXRotationOnRelease ? Quaternion() : Owner().Rotation());
  EndWork(releaseEffect, delayReturnToPool);
  ShowSolids(false);
  if (forceStopOnRelease)
    ClearAll(mainEffect);
  else if (stopOnRelease)
    StopAll(mainEffect);
  PlaySound(projectileAudio, onReleaseClip);
  // Strikes around place, not around the object, which was moved there only if it has a release
  // effect.
  if (dealDamageOnRelease)
    PlayerBlow::Of(shot_, place, knockBackEnemiesOnRelease ? releaseKnockBackForce : 0)
        .LandAround(place, releaseDamageRadius, hittableLayers);
}

}  // namespace game

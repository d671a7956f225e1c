/*
 * Gives four projectiles their own flight by overriding hooks of PlayerProjectile, whose Work
 * still drives them. The boomerang turns back at its range or on its last pierce, the chain
 * answers a blow with a jump to the nearest enemy not yet struck, the spinning one flies an orbit
 * instead of a line, and the tornado adds a timed pull. Each sets its state anew in OnLaunched, as
 * pooled objects are launched again.
 */
#include "player/weapons/projectiles/projectile_kinds.h"

#include <array>
#include <cmath>
#include <limits>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/launched/flight.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/queries.h"
#include "player/player_instance.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::PlayerBoomerangProjectile)
COMPONENT(game::PlayerChainProjectile)
COMPONENT(game::PlayerSpinningAroundProjectile)
COMPONENT(game::PlayerTornadoProjectile)

namespace game {

// ---- boomerang ----

// A weapon that floats is worth one blow a throw.
void PlayerBoomerangProjectile::OnLaunched() {
  const bool isFromHand = shot_.sourceWeapon->CurrentMountMode() == WeaponMountMode::MainEquipped;
  isReturning_ = false;
  prey_ = isFromHand ? shot_.followTarget : nullptr;
}

Vector3 PlayerBoomerangProjectile::Home() const {
  return returnToLauncherTransform ? shot_.sourceAttacker->SightPosition()->Position() : launchPos_;
}

// By way of its prey, when that is on this side.
Vector3 PlayerBoomerangProjectile::WayHome() const {
  const Vector3 home = Home() - Position();
  if (!prey_ || !prey_->IsActiveInScene()) return home;
  const Vector3 way = prey_->Position() - Position();
  // With home at -10 and the prey at -4 on one line, the product is 40 and it goes by the prey.
  // With the prey at 2 it is -20, and it goes straight home.
  return Dot(way, home) > 0 ? way : home;
}

void PlayerBoomerangProjectile::Move(float seconds) {
  if (!isReturning_) return Advance(shot_.speed * seconds);
  const Vector3 home = Home();
  Flight::TurnTowards(Owner(), Position() + WayHome(), returnTurnRate * seconds);
  const float way = std::min(shot_.speed * returnSpeedMultiplier * seconds, Distance(home, Position()));
  Owner().SetPosition(Position() + Owner().Forward() * way);
  if (Distance(home, Position()) <= returnReachThreshold) Release();
}

void PlayerBoomerangProjectile::OnRangeReached() {
  // After a turn at full range flown_ stays there, so this is called again on the way back and
  // must do nothing then.
  if (!isReturning_) StartReturnPhase();
}

void PlayerBoomerangProjectile::StartReturnPhase() {
  constexpr float AllAround = 180;
  isReturning_ = true;
  struck_.Clear();
  if (resetPierceOnReturn) remainingPierce_ = std::max(shot_.pierce, 0);
  Flight::TurnTowards(Owner(), Position() + WayHome(), AllAround);
}

bool PlayerBoomerangProjectile::TryHandlePostHit(const CachedDamageTarget&, Vector3) {
  if (isReturning_) prey_ = nullptr;
  // With pierce 3, the third blow finds 1 left and turns it round instead of ending it. True keeps
  // Hit from spending that one, so without a reset it returns with 1.
  if (isReturning_ || !returnOnPierceDepleted || remainingPierce_ > 1) return false;
  StartReturnPhase();
  return true;
}

// ---- chain ----

void PlayerChainProjectile::OnLaunched() {
  next_ = shot_.followTarget ? shot_.followTarget->GetInParents<EnemyBase>() : nullptr;
  remainingChains_ = std::max(shot_.pierce, 0);
  chained_.Clear();
}

bool PlayerChainProjectile::CanHit(const CachedDamageTarget& target) {
  if (!onlyHitCurrentTargetBeforeChaining || !target.Enemy) return true;
  // While next_ can be struck, other enemies are passed through. Once it can't, any enemy not
  // struck yet will do.
  return !chained_.Has(target.Enemy.GetIdentity()) && (!CanBeStruck(next_) || target.Enemy == next_);
}

bool PlayerChainProjectile::TryHandlePostHit(const CachedDamageTarget& target, Vector3 where) {
  if (target.Enemy) {
    chained_.Add(target.Enemy.GetIdentity());
    flown_ = 0;
  }
  // A jump leaves the pierce unspent, so remainingChains_ alone counts: pierce 3 allows three
  // jumps and so four blows.
  if (TryJump(where)) return true;
  Release();
  ClearAll(StopInstantlyVFX);
  return false;
}

bool PlayerChainProjectile::TryJump(Vector3 from) {
  constexpr float AllAround = 180;
  next_ = remainingChains_ > 0 ? FindNext(from) : nullptr;
  if (!next_) return false;
  --remainingChains_;
  // Hit returns before its own restart of this effect when a jump succeeds.
  if (selfHitEffect) selfHitEffect->Restart();
  Follow(AimPointOf(next_, Owner()));
  Flight::TurnTowards(Owner(), shot_.followTarget->Position(), AllAround);
  return true;
}

Ref<EnemyBase> PlayerChainProjectile::FindNext(Vector3 from) const {
  std::array<Ref<Collider>, 64> touched;
  const float reach = farthestJump > 0 ? std::min(farthestJump, shot_.projectileRange) : shot_.projectileRange;
  const size_t count = Space::OverlapSphere(from, reach, touched, chainTargetLayers);
  Ref<EnemyBase> nearest;
  float least = std::numeric_limits<float>::infinity();
  for (const Ref<Collider>& collider : std::span(touched).first(count)) {
    const auto enemy = CombatSharedAttributes::TryResolveDamageTarget(collider).Enemy;
    if (!CanBeStruck(enemy) || chained_.Has(enemy.GetIdentity())) continue;
    const float distance = Distance(collider->ClosestPoint(from), from);
    if (distance < least) least = distance, nearest = enemy;
  }
  return nearest;
}

// ---- spinning around ----

void PlayerSpinningAroundProjectile::OnLaunched() {
  const Vector3 way = Owner().Forward();
  // Forward (1, 0, 0) gives 90, and turning (0, 0, radius_) by 90 leads back to that side: the
  // orbit opens the way it was fired.
  angle_ = std::atan2(way.x, way.z) * RadiansToDegrees;
  radius_ = elapsed_ = 0;
}

void PlayerSpinningAroundProjectile::Move(float seconds) {
  elapsed_ += seconds;
  angle_ += orbitSpeed * seconds;
  // By default it reaches radius 2 after 0.4 seconds, holds it until 3, and is at 12 one second
  // later.
  if (elapsed_ < timeBeforeSecondExpand)
    radius_ = MoveTowards(radius_, orbitRadius, initialExpandSpeed * seconds);
  else
    radius_ += secondExpandSpeed * seconds;
  const Vector3 center = orbitAroundAttacker ? shot_.sourceAttacker->SightPosition()->Position() : launchPos_,
                before = Position();
  Flight::MoveTo(Owner(), center + Quaternion::Euler(0, angle_, 0) * Vector3{0, 0, radius_});
  // Counts the straight way between two steps, the attacker's own movement included, so that the
  // range check in Work can end the spiral.
  flown_ += Distance(before, Position());
}

// ---- tornado ----

void PlayerTornadoProjectile::Work(float seconds) {
  // Comes first, as it may end the flight. During the launch delay it returns early, yet the pull
  // goes on.
  PlayerProjectile::Work(seconds);
  if (IsAtWork() && pull_.IsDue(pullRate)) Pull();
}

void PlayerTornadoProjectile::Pull() {
  std::array<Ref<Collider>, 32> touched;
  Struck pulled;
  const size_t count = Space::OverlapSphere(Position(), pullRadius, touched, hittableLayers);
  for (const Ref<Collider>& collider : std::span(touched).first(count)) {
    const auto enemy = CombatSharedAttributes::TryResolveDamageTarget(collider).Enemy;
    if (!enemy || enemy->IsDead() || !enemy->CanBePushed() || !enemy->movementHandler) continue;
    // By default 5 times 0.1 makes 0.5 a pull, so another pullRate keeps the same strength per
    // second. An enemy with several colliders is pulled once.
    if (pulled.Add(enemy.GetIdentity())) enemy->movementHandler->TryPullTowards(Position(), pullInForce * pullRate);
  }
}

}  // namespace game

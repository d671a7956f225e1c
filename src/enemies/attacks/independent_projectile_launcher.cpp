/*
 * Fires an attack of the enemy behind a projectile as a series of shots, from launchPos or from
 * that enemy's place. Launch finds the combat and keeps the attack and the enemy in fields, which
 * LaunchOne then reads for each shot. The pattern sends them at the target, evenly around a
 * circle, or at random.
 */
#include "enemies/attacks/independent_projectile_launcher.h"

#include "combat/launched/in_turn.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/attacks/enemy_projectile_pool.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"

COMPONENT(game::IndependentProjectileLauncher)

namespace game {

void IndependentProjectileLauncher::OnCreated() {
  if (!ownerProjectile) ownerProjectile = Get<EnemyProjectile>();
}

// Its projectile may have been sent by another enemy than the last time.
void IndependentProjectileLauncher::Launch() {
  const auto sender = ownerProjectile ? ownerProjectile->Shooter() : nullptr;
  const auto combat = owner ? owner : sender ? sender->combatHandler.As<EnemyHybridCombat>() : nullptr;
  const auto attack = combat ? combat->TryGetProjectileAttackDefinition(attackIndex) : std::nullopt;
  // The attack must bring its own pool, as no default is filled in here.
  if (!attack || attack->attack.deactivated || !attack->projectilePoolOverride) return;
  enemy_ = combat->Get<EnemyBase>();
  attack_ = *attack;
  StartRoutine(
      InTurn(attack_.projectileCount, attack_.projectileFireRate, [this](int number) { return LaunchOne(number); }));
}

// Without its enemy or pool it returns false and the series ends; a pool that has nothing to give
// costs only that one shot.
bool IndependentProjectileLauncher::LaunchOne(int number) {
  if (!enemy_ || !attack_.projectilePoolOverride) return false;
  const SceneObject& from = launchPos ? *launchPos : enemy_->Owner();
  const bool isAimed = launchPattern == ProjectileLaunchPattern::Targeting;
  const Vector3 way = isAimed ? from.Forward() : GetStraightFlightDirection(number);
  const auto projectile =
      attack_.projectilePoolOverride->Launch(enemy_, attack_, from.Position(), Quaternion::Look(way));
  if (!projectile) return true;
  projectile->SetDamageMultiplier(damageMultiplier);
  // Has to follow the launch, which has just aimed the projectile at the target.
  if (!isAimed) projectile->SetStraightFlightDirection(way);
  return true;
}

Vector3 IndependentProjectileLauncher::GetStraightFlightDirection(int number) const {
  const Vector3 flat = (launchPos ? *launchPos : enemy_->Owner()).Forward().Flat();
  // Eight shots in the radial pattern lie 45 degrees apart, so number 2 is turned by 90.
  const float angle =
      launchPattern == ProjectileLaunchPattern::Random
          ? Random::Between(0.0f, 360.0f)
          : 360.0f * static_cast<float>(number) / static_cast<float>(std::max(attack_.projectileCount, 1));
  // A forward that points straight up or down has no level part, so a fixed forward takes its
  // place.
  return Quaternion::Euler(0, angle, 0) * (flat == Vector3{} ? Vector3::Forward() : flat.Normalized());
}

}  // namespace game

/*
 * Turns one attack into shots. Fire gathers targets once through Aims, then sends all shots at
 * once or starts FireInTurn, which waits between them. Both ask Aims for the target of each
 * volley, and FireOne takes a projectile from the pool, works out its place and direction, and
 * launches it with a new ShotOf. With a muzzle given, shots leave from there; without one they
 * leave from the weapon's fire points, and the shooter turns to the targets of volleys fired in
 * turn.
 */
#include "player/weapons/projectiles/projectile_volleys.h"

#include <algorithm>
#include <array>

#include "combat/hits/combat_shared_attributes.h"
#include "engine/space/character_mover.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "player/weapons/projectiles/player_projectile_pool.h"
#include "player/weapons/targeting/player_targeting_system.h"

namespace game {
namespace {

int CountOf(const AutoAttackDefinition& attack) { return std::max(attack.ProjectileCount, 1); }
// One hand after the other, with what is held in both.
int FirePointOf(const RuntimeAttackEntry& entry) { return std::max(entry.AttackIndex, 0); }

// Whom the volleys of one attack fly at.
class Aims {
 public:
  Aims(const ProjectileVolleys& attack, int volleys, const Ref<IDamageable>& first)
      : targeting_(attack.shooter->TargetingSystem),
        range_(attack.entry->Attack->Range),
        first_(first),
        isFromHand_(!attack.muzzle) {
    // No more than 16 targets are asked for, however many volleys there are.
    const auto room = std::span(several_).first(std::min(several_.size(), static_cast<size_t>(volleys)));
    isRandom_ = attack.entry->Attack->WeaponAttackType == AttackType::RandomTargetsProjectile;
    if (!targeting_) return;
    if (isRandom_)
      count_ = targeting_->TryGetRandomTargets(range_, room);
    else if (attack.entry->Attack->ProjectileTargetMultiple)
      count_ = targeting_->GetClosestTargets(range_, room);
  }
  // Checked anew for each volley, as a target may die between two. A random attack gets nothing
  // when its target is gone. Others go round: with 2 found, 5 volleys take 0, 1, 0, 1, 0. One that
  // can't be struck is replaced by the first target, then by the closest.
  Ref<IDamageable> Of(int volley) const {
    const auto number = static_cast<size_t>(volley);
    if (isRandom_) return number < count_ && CanBeStruck(several_[number]) ? several_[number] : nullptr;
    if (count_ > 0 && CanBeStruck(several_[number % count_])) return several_[number % count_];
    if (CanBeStruck(first_)) return first_;
    return targeting_ ? targeting_->TryGetClosestTarget(range_) : nullptr;
  }
  bool AreRandom() const { return isRandom_; }
  // Without a target: a weapon that floats keeps those.
  bool MayFlyAnywhere() const { return isRandom_ && isFromHand_; }

 private:
  Ref<PlayerTargetingSystem> targeting_;
  float range_;
  Ref<IDamageable> first_;
  bool isFromHand_;
  bool isRandom_;
  std::array<Ref<IDamageable>, 16> several_;
  size_t count_ = 0;
};

// Those who stand a little lower are aimed at on the level: what seeks them finds its way down by itself. But not to the
// foot of a wall.
Vector3 WayTo(const SceneObject& target, const SceneObject& from) {
  constexpr float Steep = 0.3f;
  Vector3 way = target.Position() - from.Position();
  // At 5 away, a target up to 1.5 lower is shot at on the level, while one 2 lower is aimed down
  // at.
  if (way.y < 0 && -way.y <= Steep * way.Flat().Length()) way.y = 0;
  return way;
}
// What only flies straight on follows the slope below it, to where another hero will be by then.
Vector3 WayOfThrow(const SceneObject& target, const SceneObject& from, const SceneObject& shooter, float speed) {
  Vector3 way = target.Position() - from.Position();
  // At 10 away and speed 20, it aims ahead by half a second of the target's velocity.
  if (const auto runner = target.Get<CharacterMover>(); runner && speed > 0)
    way += runner->Velocity() * (way.Flat().Length() / speed);
  // Set last, as the velocity added above may have a height too. Measured from the shooter, so the
  // muzzle's height doesn't tilt the throw.
  way.y = target.Position().y - shooter.Position().y;
  return way;
}

// Whoever stands as near as the muzzle would be shot over, or past: such a shot begins in the shooter's middle.
bool IsPointBlank(Vector3 target, Vector3 muzzle, Vector3 shooter) {
  constexpr float Margin = 0.4f;
  // With the muzzle 1 away from the shooter, a target nearer than 1.4 counts. Heights are left
  // out.
  return Distance(target.Flat(), shooter.Flat()) < Distance(muzzle.Flat(), shooter.Flat()) + Margin;
}

// Made for each shot, so volleys fired later get a payload from the stats of that moment.
ProjectileSpawnInfo ShotOf(const ProjectileVolleys& volleys) {
  const RuntimeAttackEntry& entry = *volleys.entry;
  const AutoAttackDefinition& attack = *entry.Attack;
  return {.sourceAttacker = volleys.shooter,
          .sourceWeapon = entry.WeaponInstance,
          .attackType = attack.WeaponAttackType,
          .projectileRange = attack.Range + volleys.extraRange,
          .payload = CombatSharedAttributes::GeneratePlayerAttackPayload(
              volleys.shooter->Stats, entry.GetWeaponRuntimeData().get(), entry.IsSkill),
          .speed = attack.ProjectileSpeed,
          .homingTurnRate = attack.HomingTurnRate,
          .lifetime = attack.ProjectileLifetime,
          .pierce = attack.ProjectilePierce,
          .knockBackForce = attack.CauseKnockBack ? attack.KnockBackForce : 0,
          .dealDamageRate = attack.DamageDealInterval};
}

// Without a target it flies off anywhere.
void FireOne(const ProjectileVolleys& volleys, const Ref<IDamageable>& target, int number, int firePoint) {
  const AutoAttackDefinition& attack = *volleys.entry->Attack;
  const auto projectile = attack.ProjectilePool->TrySpawn();
  if (!projectile) return;

  const auto muzzle = volleys.muzzle ? volleys.muzzle : volleys.entry->WeaponInstance->FirePoint(firePoint);
  const SceneObject& body = volleys.muzzle ? *volleys.muzzle : volleys.shooter->Owner();
  ProjectileSpawnInfo shot = ShotOf(volleys);
  Vector3 start = muzzle->Position();
  Quaternion way = Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0);
  // Four shots go at 0, 90, 180 and 270 degrees. They get no followTarget, even when there is a
  // target.
  if (attack.WeaponAttackType == AttackType::ShootProjectileRadial) {
    way = Quaternion::Euler(0, 360.0f * static_cast<float>(number) / static_cast<float>(CountOf(attack)), 0);
  } else if (target) {
    constexpr float LeastSquare = 0.1f;
    const SceneObject& goal = *target->Transform();
    const Vector3 ahead = projectile->SeeksItsTarget()
                              ? WayTo(goal, body)
                              : WayOfThrow(goal, body, volleys.shooter->Owner(), attack.ProjectileSpeed);
    // Nearer than about 0.32 there is hardly a direction to look in, so that of the body is taken.
    way = ahead.SquaredLength() > LeastSquare ? Quaternion::Look(ahead) : body.Rotation();
    shot.followTarget = AimPointOf(target, volleys.shooter->Transform());
    const Vector3 aim = shot.followTarget->Position(), shooter = volleys.shooter->Position();
    if (!volleys.muzzle && IsPointBlank(aim, start, shooter)) {
      // Keeps the muzzle's height, and the way has to be worked out again from the new start.
      start = {shooter.x, start.y, shooter.z};
      way = Quaternion::Look(aim - start);
    }
  }
  // Comes before Launch, which may start the flight at once and then reads position and forward
  // direction.
  projectile->Owner().SetPlace(start, way);
  projectile->Launch(shot);
}

// Takes both by value: the routine goes on after Fire has returned and needs its own copies across
// the waits.
Task<> FireInTurn(ProjectileVolleys volleys, Aims aims) {
  const RuntimeAttackEntry& entry = *volleys.entry;
  for (int number = 0; number < CountOf(*entry.Attack); ++number) {
    if (number > 0) co_await Seconds(entry.Attack->ProjectileRate);
    // Asked again after each wait, in which the shooter may have died or the weapon gone.
    if (!volleys.shooter || volleys.shooter->IsDead() || !entry.WeaponInstance) co_return;
    const Ref<IDamageable> target = aims.Of(number);
    // Without a target a random attack skips this turn, any other gives up the rest.
    if (!target && !aims.AreRandom()) co_return;
    // Whoever holds the weapon turns to each of them.
    const auto combat = volleys.muzzle ? nullptr : volleys.shooter->CombatController;
    if (combat) combat->UpdateLockedFacingTarget(NearestPartOf(target, volleys.shooter->Transform()));
    // Volleys in turn move on by one fire point each, while those fired at once share one.
    if (target || aims.MayFlyAnywhere()) FireOne(volleys, target, number, FirePointOf(entry) + number);
  }
}

}  // namespace

bool ProjectileVolleys::Fire(Component& host, const Ref<IDamageable>& target) const {
  const AutoAttackDefinition& attack = *entry->Attack;
  const int count = CountOf(attack);
  const Aims aims(*this, count, target);
  // Radial shots need a first target too, though they don't fly at it.
  if (!attack.ProjectilePool || (!aims.Of(0) && !aims.MayFlyAnywhere())) return false;
  if (count > 1 && attack.ProjectileRate > 0) return host.StartRoutine(FireInTurn(*this, aims)), true;
  for (int number = 0; number < count; ++number)
    if (const auto next = aims.Of(number); next || aims.MayFlyAnywhere())
      FireOne(*this, next, number, FirePointOf(*entry));
  // Says that the attack was begun, even if the pool gave no projectile.
  return true;
}

}  // namespace game

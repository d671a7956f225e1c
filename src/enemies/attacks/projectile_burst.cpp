/*
 * Fires the shots of one attack through a routine on the component that starts it. Start keeps the
 * shooter and a copy of the attack; Fire then aims each shot anew at the target of that moment.
 */
#include "enemies/attacks/projectile_burst.h"

#include "combat/launched/in_turn.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/attacks/enemy_projectile_pool.h"
#include "enemies/enemy_base.h"

namespace game {

bool ProjectileBurst::Start(Component& owner, const Ref<EnemyBase>& shooter, const ProjectileAttackDefinition& attack) {
  if (!attack.projectilePoolOverride || !shooter) return false;
  // The old burst ends before the fields change, so none of its shots leaves with the new attack.
  // A refusal above leaves it running.
  Stop();
  shooter_ = shooter;
  attack_ = attack;
  routine_ = owner.StartRoutine(
      InTurn(attack.projectileCount, attack.projectileFireRate, [this](int shot) { return Fire(shot); }));
  return true;
}

bool ProjectileBurst::Fire(int shot) const {
  if (!shooter_ || !shooter_->IsAlive() || !attack_.projectilePoolOverride) return false;
  const auto& muzzles = attack_.projectileFirePoints;
  // With three muzzles shot 4 leaves from index 1, since 4 % 3 = 1.
  const auto muzzle = muzzles.empty() ? nullptr : muzzles[static_cast<size_t>(shot) % muzzles.size()];
  const SceneObject& from = muzzle ? *muzzle : shooter_->Owner();
  const Ref<SceneObject>& target = shooter_->playerTransform;
  const Vector3 way = target ? EnemyProjectile::AimPoint(*target) - from.Position() : Vector3();
  attack_.projectilePoolOverride->Launch(shooter_, attack_, from.Position(),
                                         way == Vector3{} ? from.Rotation() : Quaternion::Look(way));
  return true;
}

}  // namespace game

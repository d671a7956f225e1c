/*
 * Leaves a burning hitbox along the way of a shot, and plays and detaches the effect of an orb
 * that gathers power.
 */
#include "player/weapons/projectiles/projectile_effects.h"

#include "combat/hits/attack_vfx.h"
#include "engine/base/register.h"
#include "player/player_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "player/weapons/zones/player_damage_over_time_hitbox.h"

COMPONENT(game::GunSkillBulletTrail)
COMPONENT(game::OrbFireBurstEffect)

namespace game {

void GunSkillBulletTrail::OnCreated() {
  if (!trailHitBox) trailHitBox = Get<PlayerDamageOverTimeHitbox>();
  if (!targetProjectile) targetProjectile = GetInParents<PlayerProjectile>();
}

// Has to run while the projectile still holds this flight's shot, as place, range, payload and
// attacker are read from it. Off its parent, the trail stays where it is put when the projectile
// moves on.
void GunSkillBulletTrail::SetUp() {
  const ProjectileSpawnInfo& shot = targetProjectile->Shot();
  const Vector3 from = targetProjectile->LaunchPos();
  trailHitBox->Stop();  // that of its last shot
  Owner().SetParent(nullptr);
  Owner().SetPlace(from, Quaternion::Look(targetProjectile->Position() - from));
  trailHitBox->SetSizeZ(shot.projectileRange);
  trailHitBox->Setup(shot.lifetime, shot.payload, shot.sourceAttacker);
  trailHitBox->Begin();
}

void OrbFireBurstEffect::OnLaunch() {
  if (CastVFX) CastVFX->Play();
}
void OrbFireBurstEffect::OnFly() {
  if (CastVFX) CastVFX->Detach();
}

}  // namespace game

/*
 * Starts lasting damage in the name of a projectile's shooter. SetUp stops the earlier run, hands
 * over the shooter and the lifetime, and only then begins; if either component is lacking, it does
 * nothing.
 */
#include "enemies/bosses/pitcherlurk/pitcherlurk_projectile_dmg_over_time.h"

#include "enemies/attacks/enemy_damage_over_time_hitbox.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"

COMPONENT(game::PitcherlurkProjectileDmgOverTime)

namespace game {

void PitcherlurkProjectileDmgOverTime::OnCreated() {
  if (!Projectile) Projectile = GetInParents<EnemyProjectile>();
  if (!DoT) DoT = Get<EnemyDamageOverTimeHitbox>();
}

void PitcherlurkProjectileDmgOverTime::SetUp() {
  if (!Projectile || !DoT) return;
  DoT->Stop();  // of its flight before
  DoT->SetUp(Projectile->Shooter(), lifeTime, true);
  DoT->Begin();
}

}  // namespace game

/*
 * Ties an image to its enemy and its animation events, and carries the news of a lantern's hit
 * back to whoever threw it.
 */
#include "enemies/bosses/lanternback/lanternback_clone.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/bosses/lanternback/lanternback_animation_events.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"

COMPONENT(game::LanternbackClone)
COMPONENT(game::LanternbackCloneLantern)

namespace game {

void LanternbackClone::OnCreated() {
  if (!ThisEnemy) ThisEnemy = Get<EnemyBase>();
  if (!ThisEnemyAnimationEvents) ThisEnemyAnimationEvents = GetInChildren<LanternbackAnimationEvents>();
}

void LanternbackCloneLantern::OnHit() {
  const auto thrower = Get<EnemyProjectile>()->Shooter();
  // The events may sit on a child of the thrower, so the search goes downwards. If the thrower is
  // gone or has none, the hit has no effect.
  const auto owner = thrower ? thrower->Owner().GetInChildren<LanternbackAnimationEvents>() : nullptr;
  if (owner) owner->OnLanternHitGround(Position());
}

}  // namespace game

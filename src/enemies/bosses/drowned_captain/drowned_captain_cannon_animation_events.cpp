/*
 * Passes a clip's shoot event on to the cannon, which decides whether there is still a target to
 * fire at.
 */
#include "enemies/bosses/drowned_captain/drowned_captain_cannon_animation_events.h"

#include "combat/launched/effects.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/bosses/drowned_captain/ghost_ship_cannon.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::DrownedCaptainCannonAnimationEvents)

namespace game {

void DrownedCaptainCannonAnimationEvents::OnCreated() {
  EnemyAnimationEventBridge::OnCreated();
  // A cannon set in the template wins over the one found among the parents.
  if (!cannon) cannon = GetInParents<GhostShipCannon>();
}

void DrownedCaptainCannonAnimationEvents::OnShoot() {
  // The sound doesn't depend on the cannon: it is asked for even if no shot follows.
  PlaySound(enemyAudioSource, shootSFX);
  if (cannon) cannon->ShootAtTarget();
}

}  // namespace game

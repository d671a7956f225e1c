/*
 * One hook is launched again and again: at the end of a flight it goes back to the hand bone,
 * tells its owner and switches itself off.
 */
#include "enemies/bosses/shako/shako_hook.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/bosses/shako/shako_animation_events.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/picture/line.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::ShakoHook)

namespace game {

// He hauls it in faster than he threw it.
void ShakoHook::Launch(Ref<EnemyBase> shooter, Ref<SceneObject> target, const ProjectileAttackDefinition& attack) {
  HookProjectile::Launch(shooter, target, attack);
  // A throw at 20 comes back at 30.
  returnSpeed = 1.5f * attack.projectileSpeed;
}

void ShakoHook::ReturnToPool() {
  if (parentHandBone) {
    Owner().SetParent(parentHandBone);
    Owner().SetLocalPosition({});
    Owner().SetLocalRotation({});
  }
  // The owner is told while the hook is still active, so IsHookOut() is still true during that
  // call.
  if (animationEventsBridge) animationEventsBridge->OnHookReturn();
  Owner().SetActive(false);
}

}  // namespace game

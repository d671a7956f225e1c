/*
 * Adjusts attack definitions while the clips play. Each slash settles whether the current melee
 * attack knocks back, and the smash doubles the force and stagger of the area attack before it
 * strikes through its own hitbox.
 */
#include "enemies/bosses/paladin/paladin_animation_events.h"

#include <cmath>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/one_shot_hitbox.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::PaladinAnimationEvents)

namespace game {

void PaladinAnimationEvents::ApplyKnockbackToNormalAttack(bool knockback) {
  auto slashes = Combat().TryGetMeleeAttackDefinition(normalAttackIndex);
  if (!slashes) return;
  slashes->attack.applyKnockback = knockback;
  Combat().OverrideCurrentMeleeAttackDefinition(*slashes);
}

void PaladinAnimationEvents::OnSmashDown() {
  auto smash = Combat().TryGetAreaAttackDefinition(skillAttackIndex);
  if (!smash || !RamDownHitbox) return;
  AttackDefinition& attack = smash->attack;
  attack.applyKnockback = true;
  // The sign is dropped before doubling, so a force of -3 and one of 3 both become 6.
  attack.knockbackForce = 2 * std::abs(attack.knockbackForce);
  attack.staggerDuration *= 2;
  EnemyBlow blow(enemyBase, attack);
  // Read after the doubling: a stagger of 0.5 seconds makes a push of 1 second.
  blow.pushSeconds = attack.staggerDuration;
  RamDownHitbox->SetScale(attack.damageSize);
  RamDownHitbox->Strike(blow, attack);
}

}  // namespace game

/*
 * Restarts the effect of a slash when it strikes, and does nothing if it has none.
 */
#include "enemies/bosses/raid/bishop_slash_hitbox.h"

#include "enemies/attacks/enemy_hitbox.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::BishopSlashHitbox)

namespace game {

void BishopSlashHitbox::Active() {
  if (SlashVFX) SlashVFX->Restart();
}

}  // namespace game

/*
 * Starts one particle effect anew when PlayerHealth tells of a hit, placed at SpawnPos or the
 * component's own position. A hit told without a direction uses the character's forward.
 */
#include "player/effects/player_hit_effects_builtin.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "player/health/player_health.h"

COMPONENT(game::PlayerHitEffectsBuiltin)

namespace game {

void PlayerHitEffectsBuiltin::OnCreated() {
  if (!hitEffect) hitEffect = GetInChildren<ParticleEffect>(Search::WithInactive);
  if (!playerHealth) playerHealth = GetInParents<PlayerHealth>();
  if (!playerHealth) return;
  playerHealth->OnHitWithPosition.Add(this, &PlayerHitEffectsBuiltin::OnHit);
  playerHealth->OnHitWithPositionAndDirection.Add(this, &PlayerHitEffectsBuiltin::PlayHitEffect);
}

// Out of the middle of the character, wherever it was touched.
void PlayerHitEffectsBuiltin::PlayHitEffect(Vector3, Vector3 hitDirection) {
  // The subscriptions stand from creation on, so a hit can be told while the component isn't
  // running.
  if (!IsRunning() || !hitEffect) return;
  SceneObject& effect = hitEffect->Owner();
  effect.SetPosition(SpawnPos ? SpawnPos->Position() : Position());
  // A zero vector points nowhere; the effect then keeps its last rotation.
  if (hitDirection != Vector3{}) effect.SetRotation(Quaternion::Look(hitDirection));
  effect.SetActive(true);
  hitEffect->Restart();
}

}  // namespace game

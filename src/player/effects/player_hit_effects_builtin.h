// Sparks that fly away from whoever strikes the character.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class PlayerHealth;

class PlayerHitEffectsBuiltin : public Component {
 public:
  void OnCreated() override;

 private:
  void OnHit(Vector3 where) { PlayHitEffect(where, Owner().Forward()); }
  void PlayHitEffect(Vector3 where, Vector3 hitDirection);

  // What is empty is found on the character.
  Ref<ParticleEffect> hitEffect;
  Ref<PlayerHealth> playerHealth;
  Ref<SceneObject> SpawnPos;
  DESCRIBE(PlayerHitEffectsBuiltin, hitEffect, playerHealth, SpawnPos)
};

}  // namespace game

// What burns behind the Rook where he has stormed along: flames that stay, and the ground that they hurt on.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class EnemyBase;
class EnemyDamageOverTimeHitbox;

class RookSkillTrail final : public Component {
 public:
  void Follow(Ref<EnemyBase> rook, float seconds);  // from where he is now; each flame burns so long
  void DetachFlameTrail();                          // it ends where he is

  void OnUpdate() override;
  void OnDisabled() override { rook_ = nullptr; }

 private:
  Ref<EnemyDamageOverTimeHitbox> flameTrailHitbox;
  Ref<ParticleEffect> flameTrailsParticles;
  DESCRIBE(RookSkillTrail, flameTrailHitbox, flameTrailsParticles)

  Ref<EnemyBase> rook_;  // as long as it follows him
};

}  // namespace game

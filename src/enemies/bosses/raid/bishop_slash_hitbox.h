// One slash of the Bishop's light, lying on the ground.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class EnemyHitbox;

class BishopSlashHitbox final : public Component {
 public:
  void Active();  // it is seen to strike

  Ref<EnemyHitbox> HitBox;
  Ref<ParticleEffect> SlashVFX;
  DESCRIBE(BishopSlashHitbox, HitBox, SlashVFX)
};

}  // namespace game

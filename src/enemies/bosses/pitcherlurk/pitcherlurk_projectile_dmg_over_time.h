// What the Pitcherlurk spits goes on hurting where it lands. Its projectile calls SetUp when it has come down.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyDamageOverTimeHitbox;
class EnemyProjectile;

class PitcherlurkProjectileDmgOverTime final : public Component {
 public:
  void SetUp();

  void OnCreated() override;

 private:
  Ref<EnemyProjectile> Projectile;  // none: the one it belongs to
  Ref<EnemyDamageOverTimeHitbox> DoT;
  float lifeTime = 5;
  DESCRIBE(PitcherlurkProjectileDmgOverTime, Projectile, DoT, lifeTime)
  CALLABLE(PitcherlurkProjectileDmgOverTime, SetUp)
};

}  // namespace game

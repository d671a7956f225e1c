// The hook that Shako throws. There is only one: it catches whom it meets, also on its way back, and returns into his hand.
#pragma once
#include "enemies/attacks/hook_projectile.h"

namespace game {

class ShakoAnimationEvents;

class ShakoHook final : public HookProjectile {
 public:
  void Launch(Ref<EnemyBase> shooter, Ref<SceneObject> target, const ProjectileAttackDefinition& attack) override;

 private:
  void ReturnToPool() override;

  Ref<SceneObject> parentHandBone;
  Ref<ShakoAnimationEvents> animationEventsBridge;
  DESCRIBE_MORE(ShakoHook, HookProjectile, parentHandBone, animationEventsBridge)
};

}  // namespace game

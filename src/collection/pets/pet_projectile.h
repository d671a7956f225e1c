// What a pet spits at its enemies: it hits one of them, or fades.
#pragma once
#include "combat/launched/launched.h"
#include "kinds/damage_type.h"

namespace engine {
class Collider;
class Trail;
}  // namespace engine

namespace game {

class EnemyBase;
class PlayerInstance;

struct PetProjectileData {
  float damage = 0;
  float speed = 0;     // units a second
  float lifetime = 0;  // seconds
  bool isHoming = false;
  float homingTurnRate = 0;  // degrees a second
  Ref<EnemyBase> target;     // none: straight ahead
  Ref<PlayerInstance> owner;
  DamageType damageType = DamageType::Pierce;
};

class PetProjectile : public Launched {
 public:
  void Launch(const PetProjectileData& projectileData);

  void OnCreated() override;
  void OnContactEntered(Ref<Collider> other) override;

 protected:
  void Work(float seconds) override;

 private:
  void Deactivate();

  Ref<Collider> projectileCollider;  // none: its own
  Ref<SceneObject> body;             // seen until its end
  Effects activeEffects;
  Ref<ParticleEffect> releaseEffect;
  Ref<Trail> trail;
  DESCRIBE(PetProjectile, projectileCollider, body, activeEffects, releaseEffect, trail)

  PetProjectileData data_;
  float remainingLifetime_ = 0;
};

}  // namespace game

// One of the drowned captain's cannons: an enemy of its own, which can be shot to pieces until he has it mended. It aims when
// he orders it to, and its own clip fires.
#pragma once
#include "combat/launched/effects.h"
#include "enemies/attacks/attack_definition.h"
#include "engine/base/component.h"
#include "engine/base/ease.h"
#include "engine/base/tween.h"

namespace engine {
class Animator;
}

namespace game {

class EnemyAttackIndicatorObject;
class EnemyBase;
class EnemyProjectile;
class GhostShip;
class PlayerInstance;

class GhostShipCannon final : public Component {
 public:
  void Initialize(const ProjectileAttackDefinition& definition, float health);
  // The ground warns of the place where the target is now.
  void OrderToShootAtTarget(Ref<EnemyBase> owner, Ref<SceneObject> target);
  void ShootAtTarget();  // once an order
  void Destroy(Ref<PlayerInstance> killer);
  void Respawn();

  void OnCreated() override;
  void OnDestroyed() override;

  bool Destroyed = false;

 private:
  void TurnTo(Vector3 place);
  void Warn();

  Ref<GhostShip> shipFloating;  // none: the one that it stands on, if it does
  Ref<EnemyBase> baseEnemy;
  Ref<EnemyProjectile> cannonBullet;
  Ref<SceneObject> firePos;
  Effects shootMuzzleEffect;
  Ref<Animator> cannonAnimator;
  Ref<EnemyAttackIndicatorObject> cannonIndicator;
  bool addaptiveProjectileSpeed = false;  // every ball flies equally long
  float bulletTravelDuration = 2;
  float rotateToTargetDuration = 0.3f;
  Ease rotateEase = Ease::OutCubic;
  float forwardYOffset = 180;  // degrees from its front to its muzzle
  DESCRIBE(GhostShipCannon, shipFloating, baseEnemy, cannonBullet, firePos, shootMuzzleEffect, cannonAnimator,
           cannonIndicator, addaptiveProjectileSpeed, bulletTravelDuration, rotateToTargetDuration, rotateEase,
           forwardYOffset)

  ProjectileAttackDefinition attack_;
  TweenHandle turning_;
  Ref<EnemyBase> owner_;
  Ref<SceneObject> target_;
  Ref<EnemyProjectile> ball_;  // it removes itself after its flight
};

}  // namespace game

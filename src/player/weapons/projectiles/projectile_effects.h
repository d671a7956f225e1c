// What some projectiles do beside flying. Their templates wire it to the projectile's events.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerAttackVFX;
class PlayerDamageOverTimeHitbox;
class PlayerProjectile;

// A shot that leaves a burning way behind it: from where it was fired, as long as its range.
class GunSkillBulletTrail : public Component {
 public:
  void SetUp();  // by its OnRelease

  void OnCreated() override;

 private:
  Ref<PlayerDamageOverTimeHitbox> trailHitBox;
  Ref<PlayerProjectile> targetProjectile;  // none: that of its parents
  DESCRIBE(GunSkillBulletTrail, trailHitBox, targetProjectile)
  CALLABLE(GunSkillBulletTrail, SetUp)
};

// Power that gathers while the projectile waits, and stays behind when it flies.
class OrbFireBurstEffect : public Component {
 public:
  void OnLaunch();
  void OnFly();

 private:
  Ref<PlayerAttackVFX> CastVFX;
  DESCRIBE(OrbFireBurstEffect, CastVFX)
  CALLABLE(OrbFireBurstEffect, OnLaunch, OnFly)
};

}  // namespace game

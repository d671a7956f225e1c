// Makes the hero the fastest of all. It is steered as ever; these keys do the rest:
//
//   Left Shift   on the run: faster by another bit, without an end          Left Ctrl   back to the usual speed
//   C            bullet time: the world slows down, the hero does not       V           ends it
//   X            a quick circle, with a whirlwind left in its middle
//   Z            off to one side and back from the other, through all who stand in the way
//
// To see it: ./play --content tests/content --scene Showcase, and M to change from the flying hero to this one.
#pragma once
#include <string>

#include "combat/hits/struck.h"
#include "combat/launched/effects.h"
#include "devtools/showcases/showcase_mod.h"
#include "engine/content/layers.h"

namespace game {

class Hitbox;
class PlayerAreaDamageZonePool;
class PlayerHitbox;

class SpeedShowcaseMod final : public ShowcaseMod {
 public:
  float CurrentSpeed() const { return currentSpeed_; }
  bool IsInSkill() const { return tornado_.IsRunning() || worldWrap_.IsRunning(); }

  void ActivateBulletTime();
  void ResetBulletTime();
  void ResetBoostState();
  void StartTornadoSkill();
  void CancelTornadoSkill() { tornado_.Stop(); }
  void StartWorldWrapSkill();
  void CancelWorldWrapSkill() { worldWrap_.Stop(); }

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override { Run(currentSpeed_ = baseMoveSpeed); }
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisabled() override;

 private:
  class Skill;
  void Run(float speed);  // in the hero's own time
  void Boost();
  Vector3 FacedWay() const;
  void HoldHeight(float height);
  void GoTowards(Vector3 way, float atMost = 1e6f);

  Task<> Tornado();
  Vector3 CircleWay(Vector3 center) const;
  void SpawnWhirlwind(Vector3 center);

  Task<> WorldWrap();
  Task<> RunTo(Vector3 target, float seconds, bool strikes);
  void StrikeAlong(Vector3 way);
  void OnReturnHit(Ref<Collider> touched, Vector3 where, Hitbox& hitbox);

  float boostAmountPerPressFirstTime = 1, boostAmountPerPress = 1;
  float bulletTimeScale = 0.2f;
  Effects boostParticles;

  std::string tornadoSkillKey = "X";
  float tornadoCircleRadius = 2, tornadoCircleDuration = 0.8f, tornadoSpeedMultiplier = 1.5f,
        tornadoOrbitCorrection = 3;
  bool tornadoClockwise = true;
  LayerMask tornadoExcludeLayers;  // what the character passes through during a skill
  Ref<PlayerAreaDamageZonePool> tornadoZonePool;
  Ref<PlayerWeaponInstance> tornadoSourceWeapon;
  DamageType tornadoDamageType = DamageType::Slash;
  float tornadoDamageMultiplier = 1.5f, tornadoRadius = 2.5f, tornadoTickInterval = 0.2f, tornadoLifetime = 2;
  bool tornadoCauseKnockBack = true;

  std::string worldWrapSkillKey = "Z";
  float worldWrapOutboundDistance = 8, worldWrapOutboundDuration = 0.2f;
  float worldWrapReturnDelay = 0.15f, worldWrapReturnDistance = 8, worldWrapReturnDuration = 0.3f;
  Ref<PlayerHitbox> worldWrapReturnHitbox;
  DamageType worldWrapDamageType = DamageType::Slash;
  float worldWrapReturnDamageMultiplier = 1.5f;
  bool worldWrapReturnCauseKnockBack = true;
  LayerMask worldWrapReturnHittableLayers = LayerMask::All();
  Ref<ParticleEffect> worldWrapStopParticle;
  Ref<PlayerWeaponInstance> worldWrapSourceWeapon;
  float worldWrapLandingDamageMultiplier = 2, worldWrapLandingRadius = 3;
  bool worldWrapLandingCauseKnockBack = true;
  LayerMask worldWrapLandingHittableLayers = LayerMask::All();
  DESCRIBE_MORE(SpeedShowcaseMod, ShowcaseMod, boostAmountPerPressFirstTime, boostAmountPerPress, bulletTimeScale,
                boostParticles, tornadoSkillKey, tornadoCircleRadius, tornadoCircleDuration, tornadoSpeedMultiplier,
                tornadoOrbitCorrection, tornadoClockwise, tornadoExcludeLayers, tornadoZonePool, tornadoSourceWeapon,
                tornadoDamageType, tornadoDamageMultiplier, tornadoRadius, tornadoTickInterval, tornadoLifetime,
                tornadoCauseKnockBack, worldWrapSkillKey, worldWrapOutboundDistance, worldWrapOutboundDuration,
                worldWrapReturnDelay, worldWrapReturnDistance, worldWrapReturnDuration, worldWrapReturnHitbox,
                worldWrapDamageType, worldWrapReturnDamageMultiplier, worldWrapReturnCauseKnockBack,
                worldWrapReturnHittableLayers, worldWrapStopParticle, worldWrapSourceWeapon,
                worldWrapLandingDamageMultiplier, worldWrapLandingRadius, worldWrapLandingCauseKnockBack,
                worldWrapLandingHittableLayers)

  float currentSpeed_ = 5, appliedSpeed_ = 5;
  int boosts_ = 0;  // since the last reset
  float fixedStep_ = 0;
  Routine tornado_, worldWrap_;
  Struck struck_;
};

}  // namespace game

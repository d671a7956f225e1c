// Lets the hero fly. Arrow keys, WASD or the joystick steer it in the air as on the ground; these keys do the rest:
//
//   Space          takes off: at once on the run, higher the longer it was held when it stands. In the air: climbs
//   Left Ctrl      sinks; pressed twice, it drops like a stone
//   Left Shift     flies twice as fast
//   X              the meteor dive: straight up, a breath, and down again, wherever it is
//
// Who lands hard hurts all around. To see it: ./play --content tests/content --scene Showcase
#pragma once
#include <optional>
#include <string>

#include "combat/launched/effects.h"
#include "devtools/showcases/showcase_mod.h"
#include "engine/content/layers.h"

namespace game {

class FlightShowcaseMod final : public ShowcaseMod {
 public:
  void BeginTakeoff() { BeginTakeoff(false, 0); }
  void BeginTakeoff(bool charged, float targetHeight);
  void StartChargedTakeoff();
  void CancelChargedTakeoff();
  void ReleaseChargedTakeoff();
  void TriggerQuickLanding();
  void ForceLand(bool withImpact);
  void BeginMeteorDiveSkill();
  void CancelMeteorDiveSkill(bool restoreMovement);

  bool IsFlying() const { return stage_ >= Stage::Cruising; }
  bool IsDiving() const { return stage_ >= Stage::DiveRising; }
  float GetCurrentFlightSpeed() const { return isFast_ ? highSpeed : flightSpeed; }
  // Below a place; the fallback where there is none.
  float ResolveGroundHeight(Vector3 position, float fallback) const;

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisabled() override;

 private:
  enum class Stage { Grounded, Charging, Cruising, Climbing, Dropping, DiveRising, DiveFalling };

  // ---- a frame of each stage ----
  void StayGrounded();
  void LeaveGround(Stage stage);
  void Fly();
  void Dive();
  void Rise(float speed);
  void Fall(float speed);
  void ChooseSpeed();
  void HoldHeight();

  // ---- its landing ----
  void Settle();
  void Strike(Vector3 place, float impact);

  // ---- how it looks and sounds ----
  float LeanAngle() const;
  void Lean();
  void SoundLoop(bool heard);
  void WatchManoeuvres();
  void PlayRise() const { PlayAnew(meteorTakeoffParticles.empty() ? flightStartParticles : meteorTakeoffParticles); }
  void PlayPlunge() const;
  void StopDiveEffects() const;
  void HoldCamera(bool turns);
  void FreeCamera();

  float flightSpeed = 7, highSpeed = 14;
  std::string takeoffAndAscendKey = "Space", descendKey = "Left Ctrl", highSpeedKey = "Left Shift",
              meteorDiveSkillKey = "X";
  float landingSnapDistance = 0.2f, groundedRaycastDistance = 100;
  LayerMask groundLayers = LayerMask::All();
  float chargedTakeoffMinHeight = 2, chargedTakeoffMaxHeight = 10, chargedTakeoffMaxHoldTime = 1.5f;
  float chargedTakeoffAscendSpeed = 20;
  float descendDoubleTapWindow = 0.3f, quickLandingFallSpeed = 40;
  float meteorDiveSpaceHeight = 80, meteorDiveAscendSpeed = 60, meteorDiveHoverDuration = 0.15f,
        meteorDiveFallSpeed = 120;

  Ref<SceneObject> tiltTarget;  // none: the animator's object
  float slowFlightTiltAngle = 15, fastFlightTiltAngle = 35, ascendingTiltAngle = -20, descendingTiltAngle = 25,
        quickLandingTiltAngle = 180, tiltSmoothing = 10;

  float highSpeedLandingThreshold = 12, landingDamageSpeedThreshold = 12;
  DamageType landingDamageType = DamageType::Strike;
  float landingDamageMultiplier = 2, landingDamageRadius = 3;
  bool landingDamageCauseKnockBack = true;
  LayerMask landingDamageHittableLayers = LayerMask::All();
  Ref<PlayerWeaponInstance> landingSourceWeapon;

  bool sonicBoomRequiresHighSpeed = true;
  float sonicBoomTurnAngle = 70, sonicBoomMoveThreshold = 0.6f, sonicBoomRiseThreshold = 0.75f,
        sonicBoomDiveThreshold = -0.75f, sonicBoomCooldown = 0.75f;

  Effects flightStartParticles, chargedTakeoffParticles, highSpeedParticles, quickLandingStartParticles,
      meteorTakeoffParticles, meteorRammingParticles, meteorDiveParticles, meteorLandingParticles;
  Ref<ParticleEffect> highSpeedLandingParticle, sonicBoomEffect;
  Ref<AudioSource> audioSource, flightLoopAudioSource;
  Ref<SoundClip> takeoffAudioClip, chargedTakeoffAudioClip, quickLandingStartAudioClip, landingAudioClip,
      sonicBoomAudioClip, flightLoopAudioClip;
  DESCRIBE_MORE(FlightShowcaseMod, ShowcaseMod, flightSpeed, highSpeed, takeoffAndAscendKey, descendKey, highSpeedKey,
                meteorDiveSkillKey, landingSnapDistance, groundedRaycastDistance, groundLayers, chargedTakeoffMinHeight,
                chargedTakeoffMaxHeight, chargedTakeoffMaxHoldTime, chargedTakeoffAscendSpeed, descendDoubleTapWindow,
                quickLandingFallSpeed, meteorDiveSpaceHeight, meteorDiveAscendSpeed, meteorDiveHoverDuration,
                meteorDiveFallSpeed, tiltTarget, slowFlightTiltAngle, fastFlightTiltAngle, ascendingTiltAngle,
                descendingTiltAngle, quickLandingTiltAngle, tiltSmoothing, highSpeedLandingThreshold,
                landingDamageSpeedThreshold, landingDamageType, landingDamageMultiplier, landingDamageRadius,
                landingDamageCauseKnockBack, landingDamageHittableLayers, landingSourceWeapon,
                sonicBoomRequiresHighSpeed, sonicBoomTurnAngle, sonicBoomMoveThreshold, sonicBoomRiseThreshold,
                sonicBoomDiveThreshold, sonicBoomCooldown, flightStartParticles, chargedTakeoffParticles,
                highSpeedParticles, quickLandingStartParticles, meteorTakeoffParticles, meteorRammingParticles,
                meteorDiveParticles, meteorLandingParticles, highSpeedLandingParticle, sonicBoomEffect, audioSource,
                flightLoopAudioSource, takeoffAudioClip, chargedTakeoffAudioClip, quickLandingStartAudioClip,
                landingAudioClip, sonicBoomAudioClip, flightLoopAudioClip)

  Stage stage_ = Stage::Grounded;
  bool isFast_ = false;
  float height_ = 0, ground_ = 0;        // where it is held, and what lies below
  float climb_ = 0, verticalSpeed_ = 0;  // what it is told, -1 to 1, and what came of it
  float goal_ = 0;                       // the height that a charged takeoff or a dive rises to
  double chargeStart_ = 0, lastDescendPress_ = -999, lastBoom_ = -999;
  float hoverLeft_ = 0;
  Vector3 anchor_;  // of a dive

  Quaternion lean_;
  Vector3 lastWay_;  // of the frame before
  float lastClimb_ = 0;
  bool isLoopHeard_ = false;

  struct CameraBefore {
    bool followedPosition, followedRotation;
    Quaternion rotation;
    float smoothSpeed;
  };
  std::optional<CameraBefore> cameraBefore_;  // while it is held
};

}  // namespace game

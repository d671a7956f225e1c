// How the flying hero leans, sounds and lands.
#include <cmath>

#include "devtools/showcases/flight_showcase_mod.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/camera/gameplay_camera.h"
#include "player/effects/player_effect_handler.h"
#include "player/player_instance.h"
#include "player/weapons/player_blow.h"

namespace game {

// The first case that fits wins, so the order counts. A drop also has climb_ at -1, and would lean
// by descendingTiltAngle if the stage were not asked first.
float FlightShowcaseMod::LeanAngle() const {
  if (!IsFlying()) return 0;
  if (stage_ == Stage::Dropping || stage_ == Stage::DiveFalling) return quickLandingTiltAngle;
  if (climb_ != 0) return climb_ > 0 ? ascendingTiltAngle : descendingTiltAngle;
  if (!IsMoving()) return 0;
  return isFast_ ? fastFlightTiltAngle : slowFlightTiltAngle;
}

// On top of the pose that the animator has just shown.
void FlightShowcaseMod::Lean() {
  // Goes a share of the way that is left: with a smoothing of 10 and a frame of 0.02 s, a fifth of
  // it. lean_ is kept apart from the pose, so it eases on from frame to frame whatever the
  // animator shows.
  lean_ = Slerp(lean_, Quaternion::Euler(LeanAngle(), 0, 0), tiltSmoothing * Time::Delta());
  if (tiltTarget && !(lean_ == Quaternion{})) tiltTarget->SetLocalRotation(lean_ * tiltTarget->LocalRotation());
}

// Nobody hears steps in the air.
void FlightShowcaseMod::SoundLoop(bool heard) {
  // Called each frame, but goes on only when the answer changes; else the clip would start over
  // each time. The steps are switched before the loop's source and clip are asked for, so they
  // fall silent even where there is no loop to play.
  if (std::exchange(isLoopHeard_, heard) == heard) return;
  if (player && player->EffectHandler) player->EffectHandler->SetMovementAudioActive(!heard);
  if (!flightLoopAudioSource || !flightLoopAudioClip) return;
  if (!heard) return flightLoopAudioSource->Pause();
  flightLoopAudioSource->clip = flightLoopAudioClip;
  flightLoopAudioSource->loop = true;
  flightLoopAudioSource->Play();
}

void FlightShowcaseMod::WatchManoeuvres() {
  // Too weak a push counts as no direction at all, so setting off from rest is not a turn.
  const Vector3 way = MoveAmount() >= sonicBoomMoveThreshold ? MoveDirection() : Vector3{};
  // Both memories are renewed before any return, so a manoeuvre made during the cooldown is not
  // made up for later.
  const Vector3 lastWay = std::exchange(lastWay_, way);
  const float lastClimb = std::exchange(lastClimb_, climb_);
  const bool turns = way != Vector3{} && lastWay != Vector3{} && AngleBetween(way, lastWay) >= sonicBoomTurnAngle;
  // Only the crossing counts: with a threshold of 0.75, climb_ going from 0 to 1 is a rise, and
  // staying at 1 is not.
  const bool rises = lastClimb < sonicBoomRiseThreshold && climb_ >= sonicBoomRiseThreshold;
  const bool dives = lastClimb > sonicBoomDiveThreshold && climb_ <= sonicBoomDiveThreshold;
  const bool canBoom =
      sonicBoomAudioClip && (isFast_ || !sonicBoomRequiresHighSpeed) && Time::Now() - lastBoom_ >= sonicBoomCooldown;
  if (!canBoom || !(turns || rises || dives)) return;
  lastBoom_ = Time::Now();
  PlaySound(audioSource, sonicBoomAudioClip);
  if (sonicBoomEffect) sonicBoomEffect->Restart();
}

void FlightShowcaseMod::PlayPlunge() const {
  StopAll(meteorTakeoffParticles);
  // Where no ramming effects are set, those of the quick landing stand in.
  PlayAnew(meteorRammingParticles.empty() ? quickLandingStartParticles : meteorRammingParticles);
  PlayAnew(meteorDiveParticles);
}

void FlightShowcaseMod::StopDiveEffects() const {
  for (const Effects* effects :
       {&meteorTakeoffParticles, &meteorRammingParticles, &meteorDiveParticles, &meteorLandingParticles})
    StopAll(*effects);
}

// ---- the camera, which a dive leaves behind ----

void FlightShowcaseMod::HoldCamera(bool turns) {
  constexpr float Slow = 0.1f;
  if (!gameplayCamera) return;
  GameplayCamera& camera = *gameplayCamera;
  // A dive calls this twice, on its way up and again as it falls. Only the first call saves the
  // settings; the second would save the held ones, and FreeCamera would then bring those back.
  if (!cameraBefore_)
    cameraBefore_ = {camera.followPosition, camera.followRotation, camera.Owner().LocalRotation(), camera.smoothSpeed};
  camera.followPosition = false;
  camera.followRotation = turns;
  camera.smoothSpeed = Slow;
}

void FlightShowcaseMod::FreeCamera() {
  // Nothing was held in a plain flight, so ForceLand may call this after any landing. Forgetting
  // the saved settings at the end lets the next dive save new ones.
  if (!cameraBefore_ || !gameplayCamera) return;
  gameplayCamera->followPosition = cameraBefore_->followedPosition;
  gameplayCamera->followRotation = cameraBefore_->followedRotation;
  gameplayCamera->Owner().SetLocalRotation(cameraBefore_->rotation);
  gameplayCamera->smoothSpeed = cameraBefore_->smoothSpeed;
  cameraBefore_.reset();
}

// ---- its landing ----

void FlightShowcaseMod::Strike(Vector3 place, float impact) {
  // The effect and the damage have thresholds of their own. With the default numbers both are 12:
  // sinking slowly comes to about 3.5 + 7 = 10.5 and does neither, sinking fast to 7 + 14 = 21 and
  // does both.
  constexpr float KnockBack = 2;
  if (highSpeedLandingParticle && impact >= highSpeedLandingThreshold) {
    highSpeedLandingParticle->Owner().SetPosition(place);
    highSpeedLandingParticle->Restart();
  }
  if (impact < landingDamageSpeedThreshold) return;
  const PlayerBlow blow = MakeBlow(landingDamageType, landingDamageMultiplier, AttackType::AreaPulse,
                                   landingDamageCauseKnockBack ? KnockBack : 0, landingSourceWeapon);
  blow.LandAround(place, landingDamageRadius, landingDamageHittableLayers);
}

}  // namespace game

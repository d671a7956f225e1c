/*
 * Moves the hero through the stages of a flight, from the ground into the air and back. Each
 * update reads the keys and changes only the wanted height, height_, and the stage; the late
 * update then puts the hero at that height, after which it sees to the sound and the lean. Gravity
 * is off from LeaveGround until Settle, so in between nothing but height_ is meant to carry the
 * hero. Landings go through ForceLand, which measures the impact before Settle wipes the speeds it
 * is made of. A dive also takes the steering and the camera, and both must be given back.
 */
#include "devtools/showcases/flight_showcase_mod.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"
#include "engine/screen/input.h"
#include "engine/sound/audio_source.h"
#include "engine/space/character_mover.h"
#include "engine/space/queries.h"
#include "player/camera/gameplay_camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::FlightShowcaseMod)

// How it looks and sounds, and what its landing does: flight_effects.cpp.
namespace game {

// Lifts settings to their least values. The order counts, for some limits are settings themselves
// and must be lifted first: with a base speed of 5, a flight speed of 3 and a high speed of 4 both
// end at 5.
void FlightShowcaseMod::OnChecked() {
  const auto atLeast = [](float& value, float least) { value = std::max(value, least); };
  atLeast(landingSnapDistance, 0.01f), atLeast(groundedRaycastDistance, 1);
  atLeast(flightSpeed, baseMoveSpeed), atLeast(highSpeed, flightSpeed), atLeast(chargedTakeoffAscendSpeed, flightSpeed);
  atLeast(chargedTakeoffMinHeight, 0.1f), atLeast(chargedTakeoffMaxHeight, chargedTakeoffMinHeight);
  atLeast(chargedTakeoffMaxHoldTime, 0.05f), atLeast(descendDoubleTapWindow, 0.05f);
  atLeast(quickLandingFallSpeed, 1), atLeast(meteorDiveSpaceHeight, 2), atLeast(meteorDiveHoverDuration, 0);
  atLeast(meteorDiveAscendSpeed, 1), atLeast(meteorDiveFallSpeed, 1);

  atLeast(slowFlightTiltAngle, 0), atLeast(fastFlightTiltAngle, slowFlightTiltAngle), atLeast(tiltSmoothing, 0.01f);
  quickLandingTiltAngle = std::clamp(quickLandingTiltAngle, -360.0f, 360.0f);
  atLeast(landingDamageMultiplier, 0.01f), atLeast(landingDamageRadius, 0.01f), atLeast(landingDamageSpeedThreshold, 0);
  sonicBoomTurnAngle = std::clamp(sonicBoomTurnAngle, 10.0f, 180.0f);
  sonicBoomMoveThreshold = std::clamp(sonicBoomMoveThreshold, 0.0f, 1.0f);
  sonicBoomRiseThreshold = std::clamp(sonicBoomRiseThreshold, 0.0f, 1.0f);
  sonicBoomDiveThreshold = std::clamp(sonicBoomDiveThreshold, -1.0f, 0.0f);
  atLeast(sonicBoomCooldown, 0.05f);
}

void FlightShowcaseMod::OnCreated() {
  ShowcaseMod::OnCreated();
  // Comes after the base class has run, for that is what looks for a missing animator.
  if (!tiltTarget && animator) tiltTarget = animator->Owner();
  if (!flightLoopAudioSource) flightLoopAudioSource = audioSource;
  ground_ = ResolveGroundHeight(Position(), Position().y);
}

void FlightShowcaseMod::OnEnabled() { ApplyMoveSpeed(baseMoveSpeed); }
// Without an impact nobody is hurt, but gravity, steering and camera are still given back.
void FlightShowcaseMod::OnDisabled() { ForceLand(false); }

void FlightShowcaseMod::OnUpdate() {
  if (!movementController || !characterCollider) return;
  if (player && player->IsDead()) return ForceLand(false);
  // A dive takes the whole frame: the other keys are not read, and isFast_ stays as the dive set
  // it, false.
  if (IsDiving()) return Dive();
  if (Input::WasPressed(meteorDiveSkillKey)) return BeginMeteorDiveSkill();
  IsFlying() ? Fly() : StayGrounded();
  ChooseSpeed();
}

// The ray starts 1.5 above the place, so ground slightly higher than the feet is found too; with a
// reach of 100 it ends 98.5 below them. Up to eight hits are looked through for the nearest,
// leaving out the hero's own colliders, which would otherwise pass for ground.
float FlightShowcaseMod::ResolveGroundHeight(Vector3 position, float fallback) const {
  constexpr float Above = 1.5f;
  std::array<SpaceHit, 8> hits;
  const size_t count = Space::RayAll(position + Vector3::Up() * Above, -Vector3::Up(), groundedRaycastDistance, hits,
                                     groundLayers, Triggers::Ignored);
  const SpaceHit* nearest = nullptr;
  for (const SpaceHit& hit : std::span(hits).first(count)) {
    const bool isOwn = !hit.collider || hit.collider == characterCollider || hit.collider->Owner().IsBelow(Owner());
    if (!isOwn && (!nearest || hit.distance < nearest->distance)) nearest = &hit;
  }
  return nearest ? nearest->point.y : fallback;
}

// ---- off the ground ----

void FlightShowcaseMod::StayGrounded() {
  ground_ = ResolveGroundHeight(Position(), Position().y);
  // Running off while charging gives up the charge and takes off at once, without the added
  // height.
  if (stage_ == Stage::Charging && IsMoving()) {
    CancelChargedTakeoff();
    BeginTakeoff();
  } else if (stage_ == Stage::Charging) {
    if (!Input::IsHeld(takeoffAndAscendKey)) ReleaseChargedTakeoff();
  } else if (Input::WasPressed(takeoffAndAscendKey)) {
    IsMoving() ? BeginTakeoff() : StartChargedTakeoff();
  }
}

void FlightShowcaseMod::StartChargedTakeoff() {
  stage_ = Stage::Charging;
  chargeStart_ = Time::Now();
  PlayAnew(chargedTakeoffParticles);
  PlaySound(audioSource, chargedTakeoffAudioClip);
}

void FlightShowcaseMod::CancelChargedTakeoff() {
  if (stage_ == Stage::Charging) stage_ = Stage::Grounded;
  StopAll(chargedTakeoffParticles);
}

void FlightShowcaseMod::ReleaseChargedTakeoff() {
  // Half the longest hold gives half the range: 0.75 s of 1.5 s, between 2 and 10, is a rise of 6.
  // Holding longer than the longest adds nothing.
  const float held = static_cast<float>(Time::Now() - chargeStart_) / chargedTakeoffMaxHoldTime;
  const float rise = Lerp(chargedTakeoffMinHeight, chargedTakeoffMaxHeight, std::clamp(held, 0.0f, 1.0f));
  BeginTakeoff(true, std::max(Position().y, ground_) + rise);
}

void FlightShowcaseMod::BeginTakeoff(bool charged, float targetHeight) {
  // Goes first, for it sets the height_ that goal_ is compared with below.
  LeaveGround(charged ? Stage::Climbing : Stage::Cruising);
  // Set before the speed is asked for, which depends on it. ChooseSpeed then finds no change in
  // the same frame and doesn't start the particles again.
  isFast_ = Input::IsHeld(highSpeedKey);
  goal_ = std::max(targetHeight, height_);
  ApplyMoveSpeed(GetCurrentFlightSpeed());
  PlayAnew(flightStartParticles);
  if (isFast_) PlayAnew(highSpeedParticles);
}

void FlightShowcaseMod::LeaveGround(Stage stage) {
  StopAll(chargedTakeoffParticles);
  ground_ = ResolveGroundHeight(Position(), Position().y);
  height_ = std::max(Position().y, ground_);
  stage_ = stage;
  // The last flight's direction is forgotten, or the first frame of this one could pass for a
  // sharp turn and boom.
  lastWay_ = {}, lastClimb_ = 0;
  movementController->UseGravity = false;
  PlaySound(audioSource, takeoffAudioClip);
}

// ---- in the air ----

void FlightShowcaseMod::Fly() {
  const bool climbs = Input::IsHeld(takeoffAndAscendKey), sinks = Input::IsHeld(descendKey);
  if (Input::WasPressed(descendKey)) {
    // A second press within the window changes the stage here, so the drop begins in this very
    // frame, below.
    if (Time::Now() - lastDescendPress_ <= descendDoubleTapWindow) TriggerQuickLanding();
    lastDescendPress_ = Time::Now();
  }
  // Over a gap the last known ground stays, rather than the hero's own height, which would count
  // as touching down.
  ground_ = ResolveGroundHeight(Position(), ground_);
  if (stage_ == Stage::Dropping) return Fall(quickLandingFallSpeed);
  // The sink key breaks off a charged climb, and the hero cruises from where it is.
  if (stage_ == Stage::Climbing && !sinks) return Rise(chargedTakeoffAscendSpeed);
  stage_ = Stage::Cruising;
  // Both keys together cancel out to 0.
  climb_ = static_cast<float>(climbs) - static_cast<float>(sinks);
  // Climbs and sinks at half the flight speed: 3.5 a second at the default 7, and 7 when fast.
  height_ = std::max(height_ + climb_ * GetCurrentFlightSpeed() / 2 * Time::Delta(), ground_);
  // Lands only while sinking, so one can skim the ground without being put down.
  if (sinks && height_ <= ground_ + landingSnapDistance) ForceLand(true);
}

void FlightShowcaseMod::Rise(float speed) {
  climb_ = 1;
  // Stops at goal_ without overshooting, and never goes below the ground, even where that lies
  // higher than the goal.
  height_ = std::max(std::min(height_ + speed * Time::Delta(), goal_), ground_);
  if (height_ < goal_) return;
  climb_ = 0;
  // A rising dive keeps its stage, for Dive itself sees that the goal is reached and starts the
  // hover.
  if (stage_ == Stage::Climbing) stage_ = Stage::Cruising;
}

void FlightShowcaseMod::Fall(float speed) {
  climb_ = -1;
  height_ -= speed * Time::Delta();
  if (height_ > ground_ + landingSnapDistance) return;
  // ForceLand makes the impact from this speed, so it must be set first: a quick landing at 40
  // with a flight speed of 7 strikes with 47.
  verticalSpeed_ = -speed;
  ForceLand(true);
}

void FlightShowcaseMod::TriggerQuickLanding() {
  if (!IsFlying() || IsDiving()) return;
  stage_ = Stage::Dropping;
  PlayAnew(quickLandingStartParticles);
  PlaySound(audioSource, quickLandingStartAudioClip);
}

void FlightShowcaseMod::ChooseSpeed() {
  const bool isFast = IsFlying() && Input::IsHeld(highSpeedKey);
  // Speed and particles change only when the key's answer does. After a landing Settle has already
  // cleared isFast_, so nothing happens here.
  if (std::exchange(isFast_, isFast) == isFast) return;
  ApplyMoveSpeed(IsFlying() ? GetCurrentFlightSpeed() : baseMoveSpeed);
  isFast ? PlayAnew(highSpeedParticles) : StopAll(highSpeedParticles);
}

// ---- the meteor dive ----

void FlightShowcaseMod::BeginMeteorDiveSkill() {
  if (IsDiving() || !movementController || !characterCollider) return;
  StopAll(highSpeedParticles);
  StopDiveEffects();
  // Must come before the goal is set, for it measures the ground anew.
  LeaveGround(Stage::DiveRising);
  isFast_ = false;
  anchor_ = Position();
  // Counted from the ground, not from the hero: with 80, one who already flies at 50 above it
  // rises 30, and one who is higher goes straight to the hover.
  goal_ = ground_ + meteorDiveSpaceHeight;
  hoverLeft_ = meteorDiveHoverDuration;
  TakeOver();
  movementController->LockFacingDirection(player->Owner().Forward());
  ApplyMoveSpeed(std::max(flightSpeed, meteorDiveAscendSpeed));
  PlayRise();
  HoldCamera(false);
}

void FlightShowcaseMod::Dive() {
  if (stage_ == Stage::DiveFalling) {
    ground_ = ResolveGroundHeight(Position(), ground_);
    return Fall(meteorDiveFallSpeed);
  }
  if (height_ < goal_) return Rise(meteorDiveAscendSpeed);
  // The hover starts the frame after the goal is reached; with no time set, the fall is chosen at
  // once.
  if ((hoverLeft_ -= Time::Delta()) > 0) return;
  stage_ = Stage::DiveFalling;
  HoldCamera(true);
  PlayPlunge();
}

// Without its movement it is left in the air, for whoever lands it next.
void FlightShowcaseMod::CancelMeteorDiveSkill(bool restoreMovement) {
  if (!IsDiving()) return;
  StopDiveEffects();
  FreeCamera();
  // Still counts as flying, so a later ForceLand runs in full and gives back steering and gravity.
  stage_ = Stage::Cruising;
  if (restoreMovement) Settle();
}

// ---- where it is held ----

void FlightShowcaseMod::OnLateUpdate() {
  if (IsFlying()) {
    HoldHeight();
    if (climb_ != 0 || IsMoving()) ShowPace(boostedAnimatorMoveSpeed);
    if (!IsDiving()) WatchManoeuvres();
  }
  SoundLoop(IsFlying() && (climb_ != 0 || IsMoving()));
  Lean();
}

// Runs after the update has chosen height_. In a dive the place across the ground comes from
// anchor_, so the hero can't drift; else rising ground lifts height_ and the hero is not flown
// into a slope.
void FlightShowcaseMod::HoldHeight() {
  constexpr float Least = 1e-4f;
  Vector3 place = IsDiving() ? anchor_ : Position();
  if (!IsDiving()) {
    movementController->LockFacingDirection(MoveDirection());  // none: it looks where it will
    height_ = std::max(height_, ResolveGroundHeight(place, ground_));
  }
  // Taken before PutAt, while the position is still the old one. The least time keeps a frame of
  // no length from dividing by zero.
  verticalSpeed_ = (height_ - Position().y) / std::max(Time::Delta(), Least);
  place.y = height_;
  PutAt(place);
}

// ---- back on the ground ----

void FlightShowcaseMod::Settle() {
  stage_ = Stage::Grounded;
  isFast_ = false;
  climb_ = verticalSpeed_ = 0;
  // Far in the past, so a press from this flight can't be the first half of a double press in the
  // next.
  lastDescendPress_ = -999;
  if (!movementController) return;
  GiveBack();
  // A plain flight locks the facing too, in HoldHeight, but never took the steering, so GiveBack
  // would leave it locked.
  movementController->UnlockFacingDirection();
  movementController->UseGravity = true;
  ApplyMoveSpeed(baseMoveSpeed);
}

void FlightShowcaseMod::ForceLand(bool withImpact) {
  // Done even on the ground, where a charge may be under way; the rest is for one who flies.
  CancelChargedTakeoff();
  if (!IsFlying()) return;
  // Impact and stage are read here because Settle clears them both.
  const float impact = std::abs(verticalSpeed_) + GetCurrentFlightSpeed();
  const bool isMeteor = stage_ == Stage::DiveFalling && withImpact;
  Vector3 place = Position();
  place.y = ground_ = ResolveGroundHeight(place, ground_);
  StopAll(highSpeedParticles);
  StopDiveEffects();
  SoundLoop(false);
  FreeCamera();
  Settle();
  PutAt(place);
  ShowPace(1);
  lean_ = {};
  if (withImpact) Strike(place, impact);
  if (isMeteor) {
    ClearAll(meteorDiveParticles);
    // After StopDiveEffects, which would stop these as well.
    PlayAnew(meteorLandingParticles);
  }
  PlaySound(audioSource, landingAudioClip);
}

}  // namespace game

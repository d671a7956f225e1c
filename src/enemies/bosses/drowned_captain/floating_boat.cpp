/*
 * Places an object anew in each late update, from a captured base and the current time. Nothing
 * adds up from frame to frame, so it can't drift, but the base has to be captured while the object
 * lies at rest.
 */
#include "enemies/bosses/drowned_captain/floating_boat.h"

#include <cmath>

#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::FloatingBoat)

namespace game {

void FloatingBoat::AssignShipTransform(Ref<SceneObject> ship) {
  boatTransform = ship;
  CaptureBase();
}

void FloatingBoat::CaptureBase() {
  base_ = {boatTransform->Position(), boatTransform->Rotation()};
  isCaptured_ = true;
}

void FloatingBoat::OnStarted() {
  // A base that was assigned before the start is kept; capturing again might take a place in
  // mid-swing for the middle.
  if (!isCaptured_) AssignShipTransform(boatTransform ? boatTransform : Ref<SceneObject>(Owner()));
}

void FloatingBoat::OnLateUpdate() {
  if (!isCaptured_ || !boatTransform) return;
  const auto [position, rotation] = FloatingPlace();
  boatTransform->SetPlace(position, rotation);
}

FloatingBoat::Place FloatingBoat::FloatingPlace() const {
  const auto swing = [now = Time::Now()](const Curve& curve, double offset, double seconds) {
    // With 4 seconds a swing, time 6 gives 1.5, which PingPong turns into 0.5 on the way back.
    // Less 0.5, a curve from 0 to 1 swings evenly about the base: a height of 0.5 means 0.25 up
    // and down.
    const double swings = std::fmod(DivideOrZero(now + offset, seconds), 2);  // there and back
    return curve.At(PingPong(static_cast<float>(swings), 1)) - 0.5f;
  };
  const float sway = swing(swayCurve, swayPhaseOffset, swayCycleDuration) * swayDistance;
  const float bob = swing(bobCurve, bobPhaseOffset, bobCycleDuration) * bobHeight;
  const float roll = swing(rollCurve, rollPhaseOffset, rollCycleDuration) * rollAngle;
  const float pitch = swing(pitchCurve, pitchPhaseOffset, pitchCycleDuration) * pitchAngle;
  return {base_.position + Vector3{sway, bob, 0}, base_.rotation * Quaternion::AngleAxis(pitch, Vector3::Right()) *
                                                      Quaternion::AngleAxis(roll, Vector3::Forward())};
}

}  // namespace game

/*
 * Turns the wheels by how far the object really moved, not by a speed it was told. Each update
 * smooths the measured velocity, derives from it one roll angle and one steering target for all
 * wheels, and lets Turn build every rotation from the wheel's rest pose. That pose and the first
 * position come from OnCreated, so it has to run before the first update.
 */
#include "collection/pets/pet_wheels_control.h"

#include <algorithm>
#include <cmath>

#include "collection/pets/pet_movement.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::PetWheelsControl)

namespace game {

static Quaternion AxisRotation(PetWheelsControl::Axis axis, float degrees) {
  switch (axis) {
    case PetWheelsControl::Axis::X: return Quaternion::AngleAxis(degrees, Vector3::Right());
    case PetWheelsControl::Axis::Y: return Quaternion::AngleAxis(degrees, Vector3::Up());
    case PetWheelsControl::Axis::Z: return Quaternion::AngleAxis(degrees, Vector3::Forward());
  }
  return {};
}

void PetWheelsControl::OnCreated() {
  movement_ = Get<PetMovement>();
  lastPosition_ = Position();
  for (Wheel& wheel : wheels)
    if (wheel.wheelTransform) wheel.initialLocalRotation = wheel.wheelTransform->LocalRotation();
}

void PetWheelsControl::OnUpdate() {
  const float seconds = Time::Delta();
  FollowVelocity(seconds);
  // At 1.88 units a second, a step of 0.5 seconds covers 0.94 units, which is half of the
  // circumference 1.88 and so 180 degrees.
  const float turn = 360 * DivideOrZero(smoothedVelocity_.Length() * seconds, wheelCircumference);
  rollAngle_ = Repeat(rollAngle_ + turn, 360);
  const float steerTarget = SteerTarget();
  for (Wheel& wheel : wheels)
    if (wheel.wheelTransform) Turn(wheel, steerTarget, seconds);
}

void PetWheelsControl::FollowVelocity(float seconds) {
  constexpr float Shortest = 0.0001f;
  // The lower bound keeps a step of zero seconds from dividing by zero.
  const Vector3 velocity = (Position() - lastPosition_) / std::max(seconds, Shortest);
  lastPosition_ = Position();
  // With a smoothing of 0.5 it goes half the way each time: from 0 towards 4 it reaches 2, then 3.
  smoothedVelocity_ = Lerp(smoothedVelocity_, velocity, 1 - velocitySmoothing);
}

float PetWheelsControl::SteerTarget() const {
  constexpr float Slowest = 0.05f;
  if (smoothedVelocity_.Length() <= Slowest || !movement_ || !movement_->IsMoving) return 0;
  const float angle = SignedAngle(Owner().Forward(), smoothedVelocity_, Vector3::Up());
  return std::clamp(angle, -maxSteerAngle, maxSteerAngle);
}

void PetWheelsControl::Turn(Wheel& wheel, float steerTarget, float seconds) const {
  constexpr float Straight = 0.5f;
  Quaternion rotation = wheel.initialLocalRotation;
  if (wheel.rollable) rotation = rotation * AxisRotation(wheel.rollAxis, rollAngle_);
  if (wheel.isSteerable) {
    // A target within half a degree counts as straight, and the wheel then follows at the rate for
    // returning.
    const float rate = std::abs(steerTarget) > Straight ? wheel.steerSpeed : returnToCenterSpeed;
    // At a speed of 8 and a step of 0.02 seconds it covers 0.16 of the angle still missing.
    wheel.currentSteerAngle = Lerp(wheel.currentSteerAngle, steerTarget, rate * seconds);
    rotation = rotation * AxisRotation(wheel.steerAxis, wheel.currentSteerAngle);
  }
  wheel.wheelTransform->SetLocalRotation(rotation);
}

}  // namespace game

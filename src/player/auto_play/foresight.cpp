/*
 * Smooths the speed and turning rate seen from frame to frame, and extends them along an arc to
 * guess a later place.
 */
#include "player/auto_play/foresight.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"

namespace game {

void Foresight::Watch(Vector3 place) {
  constexpr float Fastest = 12, Haste = 8, HasteOfTurn = 2.5f, MostTurn = 200;
  const float seconds = Time::Delta();
  const Vector3 step = (place - std::exchange(place_, place)).Flat();
  // place_ has already moved on, so the next step is measured from the new place and the jump
  // never enters the speed.
  if (seconds <= 0 || step.Length() > Fastest * seconds) return;  // he was put elsewhere, or pushed
  const Vector3 before = velocity_;
  velocity_ += (step / seconds - velocity_) * std::min(Haste * seconds, 1.0f);
  const bool runs = before.Length() > 1 && velocity_.Length() > 1;
  const float turn =
      runs ? std::clamp(SignedAngle(before, velocity_, Vector3::Up()) / seconds, -MostTurn, MostTurn) : 0;
  turn_ += (turn - turn_) * std::min(HasteOfTurn * seconds, 1.0f);
}

// The chord of his bend.
Vector3 Foresight::In(float seconds) const {
  const float half = turn_ * seconds / 2, radians = half * Pi / 180;
  // Turning 90 degrees a second for 2 seconds gives 0.64 of the straight length; near zero the
  // division is avoided.
  const float shorter = std::abs(radians) > 0.01f ? std::sin(radians) / radians : 1;
  return place_ + Quaternion::Euler(0, half, 0) * velocity_ * (seconds * shorter);
}

}  // namespace game

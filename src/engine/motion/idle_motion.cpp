/*
 * Moves or turns an object a little every frame: one component sets a sine offset from a fixed
 * place, the other adds a small turn to the present rotation. Both can let a Variation redraw
 * their pace at intervals.
 */
#include "engine/motion/idle_motion.h"

#include <cmath>
#include <numbers>

#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::IdlePositioning)
COMPONENT(engine::IdleRotation)

namespace engine {

static Vector3 DirectionOf(MotionAxis axis, Vector3 custom) {
  switch (axis) {
    case MotionAxis::Up: return {0, 1, 0};
    case MotionAxis::Down: return {0, -1, 0};
    case MotionAxis::Left: return {-1, 0, 0};
    case MotionAxis::Right: return {1, 0, 0};
    case MotionAxis::Custom: break;
  }
  return custom.Normalized();
}

void Variation::GoOn(float& value, float least, float most, float interval) {
  time_ += Time::Delta();
  // Until the first interval is over, the value stays as it was set.
  if (time_ < interval) return;
  time_ = 0;
  value = Random::Between(least, most);
}

void IdlePositioning::OnUpdate() {
  if (useSpeedVariation) variation_.GoOn(frequency, minFrequency, maxFrequency, variationInterval);
  elapsed_ += Time::Delta();
  // Counted in whole rounds: an offset of 90 degrees is 0.25 of a round, where the sine is 1.
  const double rounds = phaseOffset / 360 + elapsed_ * frequency;
  const Vector3 way =
      DirectionOf(motionAxis, customAxis) * (amplitude * static_cast<float>(std::sin(rounds * 2 * std::numbers::pi)));
  Owner().SetPosition(rest_ + (motionSpace == MotionSpace::Self ? Owner().Rotation() * way : way));
}

void IdleRotation::OnUpdate() {
  if (useSpeedVariation) variation_.GoOn(currentSpeed_, minSpeed, maxSpeed, variationInterval);
  const Quaternion turn = Quaternion::Euler(rotationAxis.Normalized() * (currentSpeed_ * Time::Delta()));
  const bool isOwn = rotationSpace == MotionSpace::Self;
  // A turn multiplied on the right is about the object's own axes, on the left about the world's.
  // Normalizing keeps rounding errors from adding up.
  Owner().SetRotation((isOwn ? Owner().Rotation() * turn : turn * Owner().Rotation()).Normalized());
}

}  // namespace engine

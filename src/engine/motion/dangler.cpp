/*
 * Lets an object swing after its parent's movement: a spring draws the free end towards where the
 * resting rotation would put it, and the object is then turned to point at that end. The end lives
 * in the world, so it lags behind by itself.
 */
#include "engine/motion/dangler.h"

#include <algorithm>
#include <cmath>

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::Dangler)

namespace engine {

void Dangler::OnCreated() { rest_ = Owner().LocalRotation(); }

void Dangler::OnEnabled() {
  const auto parent = Owner().Parent();
  end_ = End(parent ? parent->Rotation() * rest_ : rest_);
  velocity_ = {};
}

Vector3 Dangler::End(Quaternion rest) const { return Position() + rest * (Owner().Scale() * tip); }

void Dangler::OnAfterAnimation() {
  constexpr float LongestStep = 1 / 60.0f, MostTime = 0.1f;
  const auto parent = Owner().Parent();
  const Quaternion rest = parent ? parent->Rotation() * rest_ : rest_;
  const Vector3 place = Position(), goal = End(rest), hanging = goal - place;
  const float length = hanging.Length();
  if (Distance(end_, goal) > length * 4) end_ = goal, velocity_ = {};  // its figure was put elsewhere
  // Short steps keep the spring steady in long frames: 0.04 seconds become two of 1/60 and a rest.
  for (float left = std::min(Time::Delta(), MostTime); left > 0; left -= LongestStep) {
    const float step = std::min(left, LongestStep);
    velocity_ = (velocity_ + (goal - end_) * (stiffness * step)) * std::exp(-damping * step);
    end_ += velocity_ * step;
  }
  const Vector3 way = RotateTowards(hanging, (end_ - place).Normalized() * length, widest);
  // The end is put back at full length and within the widest angle.
  end_ = place + way;
  Owner().SetRotation(Quaternion::FromTo(hanging, way) * rest);
}

}  // namespace engine

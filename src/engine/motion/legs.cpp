/*
 * Keeps a stepping cycle for the parts that don't hang on the waist, and mixes it into the poses
 * of the whole figure. Find has to choose the parts first; GoOn then advances the turn and the
 * cycle, and PutOn applies them.
 */
#include "engine/motion/legs.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Legs::Find(const Figure& figure, size_t parts, int waist) {
  *this = {};
  waist_ = hips_ = static_cast<size_t>(std::max(waist, 0));
  if (waist < 0) return;
  for (size_t i = 0; i < parts; ++i) {
    if (figure.HangsOn(i, waist_)) continue;
    parts_.push_back(i);
    // Of the parts that carry the waist, the nearest one becomes the hips, in whatever order they
    // come.
    if (figure.HangsOn(waist_, i) && (hips_ == waist_ || figure.HangsOn(i, hips_))) hips_ = i;
  }
  if (hips_ == waist_) parts_.clear();  // nothing carries it, or it isn't there
}

void Legs::GoOn(float way, float seconds, double passes) {
  Turn(way, seconds);
  const double ahead = back_ > 0.5f ? -passes : passes;
  // Wraps both ways: from 0.1, a step of -0.3 gives 0.8.
  at_ += ahead - std::floor(at_ + ahead);
}

void Legs::Turn(float way, float seconds) {
  constexpr float BackFrom = 110, AheadFrom = 70;  // between them they go on as they do
  constexpr float SecondsToChange = 0.15f;
  constexpr float Quickest = 1000;  // degrees a second: who turns back on the spot still steps round
  const auto turnTo = [](float angle) {
    constexpr float Most = 70;
    return std::clamp(angle, -Most, Most);
  };
  // Two limits keep the legs from flickering between both ways of stepping when the angle hovers
  // around one of them.
  backsOff_ = std::abs(way) > (backsOff_ ? AheadFrom : BackFrom);
  back_ = MoveTowards(back_, backsOff_ ? 1.0f : 0.0f, seconds / SecondsToChange);
  turn_ = MoveTowards(turn_, Lerp(turnTo(way), turnTo(AngleDifference(180, way)), back_), Quickest * seconds);
}

void Legs::PutOn(std::span<PartPose> poses, std::span<const PartPose> stepping, float share) const {
  const Quaternion before = poses[hips_].rotation;
  for (const size_t part : parts_) {
    PartPose pose = stepping[part];
    if (part == hips_) pose.rotation = Quaternion::Euler(0, turn_, 0) * pose.rotation;
    MixIn(poses[part], pose, share);
  }
  Quaternion& waist = poses[waist_].rotation;
  // Undoes the new turn of the hips, so that hips times waist gives the same rotation as before
  // the mixing.
  waist = poses[hips_].rotation.Inverse() * before * waist;
}

}  // namespace engine

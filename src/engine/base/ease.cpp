/*
 * Turns progress from 0 to 1 into eased progress, and reads values off curves made of keys. Apply
 * splits the enumerator's number into a family and a direction, so In needs one formula per family
 * and the other directions are derived from it. Curve::At first brings a time beyond the keys back
 * among them as before or after says, then blends the two neighbouring keys and their slopes.
 */
#include "engine/base/ease.h"

#include <algorithm>
#include <cmath>

#include "engine/base/math.h"

namespace engine {
namespace {

constexpr float Overshoot = 1.70158f;

float BounceOut(float t) {
  constexpr float Strength = 7.5625f, Width = 2.75f;
  if (t < 1 / Width) return Strength * t * t;
  // The later bounces are the same parabola, moved to a new middle and raised so that neighbours
  // meet at 1: at t = 1 / Width the second gives 0.25 + 0.75.
  const float middle = t < 2 / Width ? 1.5f : t < 2.5f / Width ? 2.25f : 2.625f;
  const float floor = t < 2 / Width ? 0.75f : t < 2.5f / Width ? 0.9375f : 0.984375f;
  t -= middle / Width;
  return Strength * t * t + floor;
}

// The way in of each family; the way out is its mirror image, and "in and out" joins half of each.
float In(int family, float t) {
  switch (family) {
    case 0: return 1 - std::cos(t * Pi / 2);
    case 1: return t * t;
    case 2: return t * t * t;
    case 3: return t * t * t * t;
    case 4: return t * t * t * t * t;
    case 5: return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    case 6: return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    case 7: return t <= 0 || t >= 1 ? t : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    case 8: return t * t * ((Overshoot + 1) * t - Overshoot);
    default: return 1 - BounceOut(1 - t);
  }
}

}  // namespace

float Apply(Ease ease, float t) {
  if (ease == Ease::Linear) return t;
  // The order of Ease matters here: OutCubic is 8, so (8 - 1) / 3 = 2 picks t * t * t, and 7 % 3 =
  // 1 its mirror image.
  const int family = (static_cast<int>(ease) - 1) / 3;
  switch ((static_cast<int>(ease) - 1) % 3) {
    case 0: return In(family, t);
    case 1: return 1 - In(family, 1 - t);
    default: return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
  }
}

float OutBack(float t, float overshoot) {
  const float back = t - 1;
  return 1 + (overshoot + 1) * back * back * back + overshoot * back * back;
}

float SmoothStep(float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  return t * t * (3 - 2 * t);
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  const float first = keys.front().time, last = keys.back().time, length = last - first;
  const Beyond beyond = time < first ? before : after;
  if ((time < first || time > last) && length > 0) {
    if (beyond == Beyond::Repeat) time = first + Repeat(time - first, length);
    if (beyond == Beyond::PingPong) time = first + PingPong(time - first, length);
  }
  if (time <= first) return keys.front().value;
  if (time >= last) return keys.back().value;
  // With keys sorted by time and a time strictly between first and last, there is a key on both
  // sides and width is above 0, even where keys share a time.
  const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
  const CurveKey &a = *(next - 1), &b = *next;
  const float width = b.time - a.time, t = (time - a.time) / width, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * width * a.slopeOut + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * width * b.slopeIn;
}

Curve Curve::EaseInOut(float fromTime, float from, float toTime, float to) {
  return {{{fromTime, from, 0, 0}, {toTime, to, 0, 0}}};
}

Curve Curve::Line(float fromTime, float from, float toTime, float to) {
  const float slope = toTime == fromTime ? 0 : (to - from) / (toTime - fromTime);
  return {{{fromTime, from, slope, slope}, {toTime, to, slope, slope}}};
}

}  // namespace engine

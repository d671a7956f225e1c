/*
 * Looks for a place where a new number covers as little as possible of the others. Take projects
 * the places still in use, and the one kept free, into the camera's view, tries fixed offsets
 * around the wanted place and records its choice with an end time. SizeInCrowd counts the same
 * records. Nothing is ever removed: records run out or are overwritten.
 */
#include "player/effects/number_places.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/camera.h"

namespace game {
namespace {

// Of a number, as the camera sees it: in shares of its distance.
struct Seen {
  Vector2 middle, size;
};

Seen SeenBy(const SceneObject& camera, Vector3 place, Vector2 size) {
  const Vector3 way = place - camera.Position();
  // Measured along the view, as perspective does. The minimum prevents a division by zero and
  // keeps places behind the camera from being mirrored.
  const float distance = std::max(Dot(way, camera.Forward()), 0.1f);
  return {Vector2{Dot(way, camera.Right()), Dot(way, camera.Up())} / distance, size / distance};
}

float Overlap(const Seen& a, const Seen& b) {
  // Half of both widths less the distance of the middles: widths of 0.2 and 0.4 with middles 0.25
  // apart overlap by 0.05. Zero or less means that they lie apart.
  const float x = (a.size.x + b.size.x) / 2 - std::abs(a.middle.x - b.middle.x);
  const float y = (a.size.y + b.size.y) / 2 - std::abs(a.middle.y - b.middle.y);
  return x > 0 && y > 0 ? x * y : 0;
}

// From the wanted place outwards, in widths and heights of the number.
constexpr Vector2 Ways[] = {{0, 0},     {0.6f, 0.3f}, {-0.6f, 0.3f}, {0, 1},       {1.1f, 0},
                            {-1.1f, 0}, {0.6f, 1.3f}, {-0.6f, 1.3f}, {0, 2},       {1.1f, 1},
                            {-1.1f, 1}, {0.6f, 2.3f}, {-0.6f, 2.3f}, {0, 3},       {1.1f, 2},
                            {-1.1f, 2}, {1.7f, 0.5f}, {-1.7f, 0.5f}, {0.6f, 3.3f}, {-0.6f, 3.3f}};

}  // namespace

Vector3 NumberPlaces::Take(Vector3 wanted, Vector2 size, float seconds) {
  const auto camera = Camera::Main();
  if (!camera) return wanted;
  const SceneObject& eye = camera->Owner();
  // One more than taken_ holds, for the place kept free.
  std::array<Seen, std::tuple_size_v<decltype(taken_)> + 1> others;
  size_t count = 0;
  others[count++] = SeenBy(eye, kept_.place, kept_.size);
  for (const Taken& taken : taken_)
    if (taken.until > Time::Now()) others[count++] = SeenBy(eye, taken.place, taken.size);

  Vector3 best = wanted;
  float least = INFINITY;
  for (const Vector2 way : Ways) {
    const Vector3 place = wanted + eye.Right() * (way.x * size.x) + eye.Up() * (way.y * size.y);
    const Seen seen = SeenBy(eye, place, size);
    float covered = 0;
    for (size_t i = 0; i < count; ++i) covered += Overlap(seen, others[i]);
    // Only a smaller overlap replaces the best, so among equals the earlier entry of Ways wins,
    // and the order of that table is the order of preference.
    if (covered < least) best = place, least = covered;
    if (least == 0) break;
  }
  // Goes round: the 25th number overwrites the oldest record, even if that has not run out.
  taken_[next_++ % taken_.size()] = {best, size, Time::Now() + seconds};
  return best;
}

float NumberPlaces::SizeInCrowd() const {
  constexpr float Few = 9, Smallest = 0.45f;
  const auto count = std::ranges::count_if(taken_, [](const Taken& taken) { return taken.until > Time::Now(); });
  // Up to 8 running numbers leave the full size, 17 give 9 / 18 = 0.5, and from 19 on the minimum
  // holds.
  return std::clamp(Few / (static_cast<float>(count) + 1), Smallest, 1.0f);
}

}  // namespace game

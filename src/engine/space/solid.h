// Exact tests between convex shapes. Internal to space.
//
// Every shape is a core (a point, a line, a triangle or a box, also a skewed one) rounded by a radius, so one search
// serves all pairs.
#pragma once
#include <array>

#include "engine/base/math.h"
#include "engine/space/collider.h"

namespace engine {

struct Solid {
  enum class Core : uint8_t { Point, Line, Triangle, Box };
  Core core = Core::Point;
  float radius = 0;
  Vector3 center;                // of a triangle: its first corner
  std::array<Vector3, 3> edges;  // from the centre half way along; of a triangle: to the other two corners

  static Solid Sphere(Vector3 center, float radius) { return {Core::Point, radius, center, {}}; }
  static Solid Capsule(Vector3 oneEnd, Vector3 otherEnd, float radius) {
    return {Core::Line, radius, (oneEnd + otherEnd) * 0.5f, {(otherEnd - oneEnd) * 0.5f}};
  }
  static Solid Box(Vector3 center, Vector3 x, Vector3 y, Vector3 z) { return {Core::Box, 0, center, {x, y, z}}; }
  static Solid PlacedBox(const Matrix& place, Vector3 center, Vector3 size) {
    return Box(place.Point(center), place.Direction({size.x / 2, 0, 0}), place.Direction({0, size.y / 2, 0}),
               place.Direction({0, 0, size.z / 2}));
  }
  static Solid Triangle(Vector3 a, Vector3 b, Vector3 c) { return {Core::Triangle, 0, a, {b - a, c - a}}; }

  int EdgeCount() const { return static_cast<int>(core); }
  Bounds GetBounds() const;
};

// How far `a`, moved by `shift`, is from `b`.
struct Gap {
  double distance;  // negative: how far `a` must go to part them
  Vector3 normal;   // from b to a
  Vector3 point;    // the nearest one of b
};
Gap Between(const Solid& a, const Solid& b, Vector3 shift = {});
bool Touch(const Solid& a, const Solid& b, Vector3 shift = {});

// What stops `a` on its way.
struct Stop {
  float part = 1;       // of the way
  bool atOnce = false;  // they touched before it moved
  Vector3 normal;       // from b to a
  Vector3 point;
};
bool Sweep(const Solid& a, Vector3 way, const Solid& b, Stop& stop);

inline bool Overlap(const Bounds& a, const Bounds& b) {
  return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.y <= b.max.y && b.min.y <= a.max.y && a.min.z <= b.max.z &&
         b.min.z <= a.max.z;
}
inline Vector3 Least(Vector3 a, Vector3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
inline Vector3 Most(Vector3 a, Vector3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }
inline Bounds Join(const Bounds& a, const Bounds& b) { return {Least(a.min, b.min), Most(a.max, b.max)}; }
inline Bounds Along(const Bounds& box, Vector3 way) { return Join(box, {box.min + way, box.max + way}); }

}  // namespace engine

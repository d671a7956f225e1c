// Where one can walk: a mesh over the solid ground of all loaded scenes, kept up to date in the background.
// All questions are answered in the call.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// Areas 0 to 15 of the ground, as bits. Ground is area 0 where no NavArea says otherwise.
using AreaMask = uint32_t;
constexpr AreaMask AllAreas = ~AreaMask{0};

enum class PathStatus : uint8_t {
  Complete,
  Partial,  // leads to the nearest point that can be reached
  Invalid   // one of its ends is not on the mesh
};

// Keep one and use it again: its list then costs nothing.
struct NavPath {
  PathStatus status = PathStatus::Invalid;
  std::vector<Vector3> corners;  // with both ends
  float Length() const;
  void Clear() { status = PathStatus::Invalid, corners.clear(); }
};

class Navigation {
 public:
  static std::optional<Vector3> Nearest(Vector3 point, float within, AreaMask areas = AllAreas);
  // The same, but not on an island of a few steps, from which no way leads on.
  static std::optional<Vector3> NearestWay(Vector3 point, float within, AreaMask areas = AllAreas);
  static bool FindPath(Vector3 from, Vector3 to, NavPath& path, AreaMask areas = AllAreas);  // false when it is Invalid
  // Where a straight walk ends that something stops; none when the way is free.
  static std::optional<Vector3> Blocked(Vector3 from, Vector3 to, AreaMask areas = AllAreas);

  static bool IsUpToDate();  // nothing is left to build
  static void BuildNow();    // finishes the mesh inside the call
};

}  // namespace engine

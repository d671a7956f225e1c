// Lays flat things on the ground: zones, warnings, shadows.
//
//   GroundAlignment().Lay(zone, GroundAlignment::Corners(radius));
#pragma once
#include <array>
#include <span>

#include "core/prelude.h"
#include "engine/base/scene_object.h"
#include "engine/content/layers.h"

namespace game {

struct GroundAlignment {
  LayerMask ground = Layers::Walkable();
  float above = 0.5f, below = 5;  // how far from its place the ground is looked for

  // The ground under a place; the place itself where there is none.
  Vector3 Under(Vector3 place) const;
  // Tilts and lifts an object onto the ground under its corners, which are offsets from its place. It keeps its yaw, and
  // no corner ends below the ground. Without ground it stays as it is.
  void Lay(SceneObject& object, std::span<const Vector3> corners) const;

  static std::array<Vector3, 4> Corners(float halfSize);
};

}  // namespace game

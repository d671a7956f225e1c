// The triangles of a mesh collider, ready for questions. Internal to space.
#pragma once
#include <vector>

#include "engine/space/box_tree.h"
#include "engine/space/solid.h"

namespace engine {

struct SurfaceTree {
  explicit SurfaceTree(const MeshSurface& mesh);
  std::vector<std::array<Vector3, 3>> triangles;
  Bounds bounds;
  BoxTree tree;
};

// A surface somewhere in the world.
struct PlacedSurface {
  const SurfaceTree* surface = nullptr;
  Matrix place, inverse;

  Bounds GetBounds() const;
  // Calls visit(triangle) for those that may meet a box of the world, until it answers true.
  template <class Call>
  bool Visit(const Bounds& box, Call&& visit) const;

 private:
  std::vector<uint32_t>& FindIn(const Bounds& box) const;
};

Bounds Placed(const Bounds& box, const Matrix& place);

template <class Call>
bool PlacedSurface::Visit(const Bounds& box, Call&& visit) const {
  for (const uint32_t index : FindIn(box)) {
    const auto& [a, b, c] = surface->triangles[index];
    const Solid triangle = Solid::Triangle(place.Point(a), place.Point(b), place.Point(c));
    if (Overlap(triangle.GetBounds(), box) && visit(triangle)) return true;
  }
  return false;
}

}  // namespace engine

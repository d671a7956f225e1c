// The triangles of a mesh collider, ready for questions. Internal to space.
#pragma once
#include <array>
#include <vector>

#include "engine/space/solid.h"

namespace engine {

// Sorted so that those near one another lie together. Each node holds all that follow it up to `next`.
struct SurfaceTree {
  using Triangle = std::array<Vector3, 3>;

  explicit SurfaceTree(const MeshSurface& mesh);
  const Bounds& Box() const { return box_; }
  // Calls visit(triangle) for those that may meet the box, until it answers true.
  template <class Call>
  bool Visit(const Bounds& box, Call&& visit) const;

 private:
  struct Node {
    Bounds box;
    uint32_t next = 0;
    uint32_t first = 0, end = 0;  // its own triangles; none: those of the nodes within it
  };
  void Sort(uint32_t first, uint32_t end);

  std::vector<Triangle> triangles_;
  std::vector<Node> nodes_;
  Bounds box_;
};

// A surface somewhere in the world.
struct PlacedSurface {
  const SurfaceTree* surface = nullptr;
  Matrix place, inverse;

  Bounds GetBounds() const;
  // Calls visit(triangle) for those that may meet a box of the world, until it answers true.
  template <class Call>
  bool Visit(const Bounds& box, Call&& visit) const;
};

Bounds Placed(const Bounds& box, const Matrix& place);

template <class Call>
bool SurfaceTree::Visit(const Bounds& box, Call&& visit) const {
  for (size_t i = 0; i < nodes_.size();) {
    const Node& node = nodes_[i];
    if (!Overlap(node.box, box)) {
      i = node.next;
      continue;
    }
    for (uint32_t triangle = node.first; triangle < node.end; ++triangle)
      if (visit(triangles_[triangle])) return true;
    ++i;
  }
  return false;
}

template <class Call>
bool PlacedSurface::Visit(const Bounds& box, Call&& visit) const {
  return surface->Visit(Placed(box, inverse), [&](const SurfaceTree::Triangle& corners) {
    const auto& [a, b, c] = corners;
    const Solid triangle = Solid::Triangle(place.Point(a), place.Point(b), place.Point(c));
    return Overlap(triangle.GetBounds(), box) && visit(triangle);
  });
}

}  // namespace engine

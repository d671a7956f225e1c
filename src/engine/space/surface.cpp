#include "engine/space/surface.h"

#include <stdexcept>

namespace engine {

SurfaceTree::SurfaceTree(const MeshSurface& mesh) {
  if (mesh.triangles.size() % 3) throw std::invalid_argument("a surface needs three points a triangle");
  triangles.reserve(mesh.triangles.size() / 3);
  for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
    const auto point = [&](size_t corner) { return mesh.points.at(mesh.triangles[i + corner]); };
    triangles.push_back({point(0), point(1), point(2)});
    const Solid solid = Solid::Triangle(point(0), point(1), point(2));
    bounds = i ? Join(bounds, solid.GetBounds()) : solid.GetBounds();
    tree.Add(solid.GetBounds(), static_cast<uint32_t>(i / 3));
  }
  tree.BalanceAll();
}

Bounds Placed(const Bounds& box, const Matrix& place) {
  return Solid::PlacedBox(place, box.Center(), box.Size()).GetBounds();
}

Bounds PlacedSurface::GetBounds() const { return Placed(surface->bounds, place); }

std::vector<uint32_t>& PlacedSurface::FindIn(const Bounds& box) const {
  static std::vector<uint32_t> found;  // keeps its memory
  found.clear();
  surface->tree.Find(Placed(box, inverse), found);
  return found;
}

}  // namespace engine

/*
 * Turns a mesh into a flat list of nested boxes, so that a question can step over whole groups of
 * triangles. The constructor copies the corners and sorts them by halves, parents before children,
 * which makes the first box that of the whole surface. Placing a box turns it and takes the
 * upright box around the result.
 */
#include "engine/space/surface.h"

#include <algorithm>
#include <stdexcept>

#include "engine/space/collider.h"

namespace engine {

static Bounds BoxOf(const SurfaceTree::Triangle& triangle) {
  const auto& [a, b, c] = triangle;
  return Solid::Triangle(a, b, c).GetBounds();
}

SurfaceTree::SurfaceTree(const MeshSurface& mesh) {
  if (mesh.triangles.size() % 3) throw std::invalid_argument("a surface needs three points a triangle");
  triangles_.reserve(mesh.triangles.size() / 3);
  for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
    // Throws when an index lies beyond the points.
    const auto point = [&](size_t corner) { return mesh.points.at(mesh.triangles[i + corner]); };
    triangles_.push_back({point(0), point(1), point(2)});
  }
  nodes_.reserve(triangles_.size());
  if (!triangles_.empty()) Sort(0, static_cast<uint32_t>(triangles_.size()));
  if (!nodes_.empty()) box_ = nodes_.front().box;
}

// Parts them in the middle of their longest side, again and again.
void SurfaceTree::Sort(uint32_t first, uint32_t end) {
  constexpr uint32_t Few = 2;
  const auto begin = triangles_.begin();
  Bounds box = BoxOf(begin[first]);
  for (uint32_t i = first + 1; i < end; ++i) box = Join(box, BoxOf(begin[i]));
  // Kept as an index, because the halves add nodes and may move the list.
  const size_t place = nodes_.size();
  nodes_.push_back({.box = box});
  if (end - first <= Few) {
    nodes_[place].first = first, nodes_[place].end = end;
  } else {
    const Vector3 size = box.Size();
    const auto side = size.x >= size.y && size.x >= size.z ? &Vector3::x : size.y >= size.z ? &Vector3::y : &Vector3::z;
    // Three times the centre, which sorts just like the centre.
    const auto at = [side](const Triangle& corners) { return corners[0].*side + corners[1].*side + corners[2].*side; };
    const uint32_t middle = first + (end - first) / 2;
    std::ranges::nth_element(begin + first, begin + middle, begin + end, {}, at);
    Sort(first, middle), Sort(middle, end);
  }
  // Set after both halves are in, so a skip lands behind them all.
  nodes_[place].next = static_cast<uint32_t>(nodes_.size());
}

Bounds Placed(const Bounds& box, const Matrix& place) {
  return Solid::PlacedBox(place, box.Center(), box.Size()).GetBounds();
}

Bounds PlacedSurface::GetBounds() const { return Placed(surface->Box(), place); }

}  // namespace engine

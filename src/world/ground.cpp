/*
 * Turns the lists of a piece of ground into heights, a mesh to draw and a surface to walk on, then
 * answers questions about height and colour at points of the world. OnChecked refuses lists that
 * do not fit before Build uses them; the later code indexes without further checks of their sizes.
 * Build needs its order: the shape reads the heights, and the surface reuses the points and
 * triangles of the shape.
 */
#include "world/ground.h"

#include <stdexcept>

#include "engine/base/register.h"
#include "engine/picture/renderer.h"
#include "engine/space/collider.h"

COMPONENT(game::Ground)

namespace game {

void Ground::OnChecked() {
  if (rises.empty()) return;  // the template
  const auto side = paint.size();
  const auto isRow = [&](size_t length) { return [=](const std::string& row) { return row.size() == length; }; };
  const auto isKnown = [&](char letter) {
    return letter >= FirstLetter && static_cast<size_t>(letter - FirstLetter) < palette.size();
  };
  // With a paint of 3 rows of 3 letters, there must be 25 rises, since the heights have one more
  // corner on each side, and open must be empty or hold 2 rows of 2 cells.
  if (side < 2 || rises.size() != (side + 2) * (side + 2) || !std::ranges::all_of(paint, isRow(side)) ||
      (!open.empty() && (open.size() != side - 1 || !std::ranges::all_of(open, isRow(side - 1)))))
    throw std::runtime_error("the ground's lists do not fit together");
  for (const std::string& row : paint)
    if (!std::ranges::all_of(row, isKnown)) throw std::runtime_error("the ground's palette lacks a colour");
  Build();
}

void Ground::OnCreated() {
  if (!mesh_) Build();  // a copy
  if (const auto renderer = Get<MeshRenderer>()) renderer->SetMesh(Ref<Mesh>(*mesh_));
}

std::vector<float> Ground::HeightsFrom(const std::vector<int>& rises, size_t row) {
  std::vector<float> result(rises.size());
  int height = 0;
  for (size_t i = 0; i < rises.size(); ++i) {
    // The sum starts anew with each row. For a row of 3, the rises 10, 5, -3, 20, 1, 0 become
    // 0.10, 0.15, 0.12, 0.20, 0.21, 0.21. Adding whole hundredths keeps rounding errors from
    // piling up along a row.
    height = rises[i] + (i % row ? height : 0);
    result[i] = static_cast<float>(height) / 100;
  }
  return result;
}

// Takes a while, so it is done while the scene loads, and not in the moment in which it comes to life.
void Ground::Build() {
  heights_ = HeightsFrom(rises, paint.size() + 2);
  const MeshShape shape = MakeShape();
  mesh_ = std::make_unique<Mesh>(shape);
  MakeSurface(shape);
}

MeshShape Ground::MakeShape() const {
  MeshShape shape;
  const int corners = Corners();
  for (int z = 0; z < corners; ++z)
    for (int x = 0; x < corners; ++x) {
      shape.points.push_back({static_cast<float>(x) * step, Height(x, z), static_cast<float>(z) * step});
      // The slope comes from the neighbours on both sides, two steps apart. Heights of 1 in the
      // west and 2 in the east give -1 for x, so the normal leans west, away from the rise. At the
      // border the neighbours come from the extra ring of corners.
      shape.normals.push_back({Height(x - 1, z) - Height(x + 1, z), 2 * step, Height(x, z - 1) - Height(x, z + 1)});
      shape.colors.push_back(ColorOf(paint[static_cast<size_t>(z)][static_cast<size_t>(x)], palette));
    }
  for (int z = 0; z + 1 < corners; ++z)
    for (int x = 0; x + 1 < corners; ++x) {
      // Here a is the south-western corner and b the one north of it. With 4 corners a side, the
      // cell at x 1, z 2 has a = 9 and b = 13, which gives the triangles 9, 13, 14 and 9, 14, 10.
      const auto a = static_cast<uint32_t>(z * corners + x), b = a + static_cast<uint32_t>(corners);
      shape.triangles.insert(shape.triangles.end(), {a, b, b + 1, a, b + 1, a + 1});
    }
  return shape;
}

void Ground::MakeSurface(const MeshShape& shape) const {
  const auto collider = Get<MeshCollider>();
  if (!collider) return;
  auto surface = std::make_shared<MeshSurface>();
  surface->points = shape.points;
  const int cells = Corners() - 1;
  for (int z = 0; z < cells; ++z)
    for (int x = 0; x < cells; ++x)
      if (IsOpen(x, z)) {
        // Relies on MakeShape writing six indices for each cell, row by row: with 3 cells a side,
        // the cell at x 1, z 2 begins at index 42. All points are kept, so the indices stay right
        // when closed cells are left out.
        const auto first = shape.triangles.begin() + 6 * (z * cells + x);
        surface->triangles.insert(surface->triangles.end(), first, first + 6);
      }
  collider->SetSurface(std::move(surface));
}

// ---- heights ----

bool Ground::Covers(Vector3 point) const {
  const Vector3 place = point - Owner().Position();
  const float side = static_cast<float>(Corners() - 1) * step;
  return place.x >= 0 && place.z >= 0 && place.x <= side && place.z <= side;
}

float Ground::HeightAt(Vector3 point) const {
  const Vector3 origin = Owner().Position(), place = (point - origin) / step;
  // A point on the far edge belongs to the last cell: with 4 corners and a step of 1, x = 3 falls
  // in cell 2 with toEast = 1.
  const int last = Corners() - 2, x = std::clamp(static_cast<int>(place.x), 0, last),
            z = std::clamp(static_cast<int>(place.z), 0, last);
  const float toEast = place.x - static_cast<float>(x), toNorth = place.z - static_cast<float>(z), low = Height(x, z),
              high = Height(x + 1, z + 1);
  // Each cell is two triangles, parted from its south-western to its north-eastern corner.
  const float rise = toEast > toNorth ? toEast * (Height(x + 1, z) - low) + toNorth * (high - Height(x + 1, z))
                                      : toNorth * (Height(x, z + 1) - low) + toEast * (high - Height(x, z + 1));
  // For example, toEast 0.75 and toNorth 0.25 lie in the south-eastern triangle. With low 0, a
  // south-eastern height of 1 and high 4, the rise is 0.75 * 1 + 0.25 * 3 = 1.5.
  return origin.y + low + rise;
}

size_t Ground::ColorAt(Vector3 point) const {
  const Vector3 place = (point - Owner().Position()) / step;
  const auto corner = [last = paint.size() - 1](float at) {
    // Rounds to the nearest corner, so 1.4 gives 1 and 1.6 gives 2. Places beyond the edges take
    // the corner at the edge.
    return std::min(static_cast<size_t>(std::max(at + 0.5f, 0.0f)), last);
  };
  return static_cast<size_t>(paint[corner(place.z)][corner(place.x)] - FirstLetter);
}

Ref<Ground> Ground::Below(Vector3 point) {
  Ref<Ground> result;
  VisitAll<Ground>(Search::Active, [&](Ground* ground) {
    if (!ground->Covers(point)) return false;
    result = Ref<Ground>(ground);
    return true;
  });
  return result;
}

}  // namespace game

// Rows of hexagons that stand on a corner, odd rows shifted by half a hexagon.
// Nothing in the game calls IsCellValid and WorldToCell yet.
#pragma once
#include <algorithm>
#include <cmath>
#include <compare>

#include "core/prelude.h"
#include "engine/base/math.h"
#include "engine/base/numbers.h"

namespace game {

struct HexCell {
  int column = 0, row = 0;
  DESCRIBE(HexCell, column, row)
  auto operator<=>(const HexCell&) const = default;
};

struct HexGrid {
  static constexpr float Sqrt3 = 1.7320508f;

  Vector3 origin;  // of the first one's middle
  Vector2 extent;  // along x and z
  float hexSize;   // from the middle to a corner

  int Columns() const { return std::max(1, static_cast<int>(std::ceil(extent.x / (Sqrt3 * hexSize)))); }
  int Rows() const { return std::max(1, static_cast<int>(std::ceil(extent.y / (1.5f * hexSize)))); }
  bool IsCellValid(HexCell cell) const {
    return cell.column >= 0 && cell.column < Columns() && cell.row >= 0 && cell.row < Rows();
  }
  Vector3 CellToWorld(HexCell cell) const {
    const float shift = 0.5f * static_cast<float>(cell.row & 1);
    return {origin.x + (static_cast<float>(cell.column) + shift) * Sqrt3 * hexSize, 0,
            origin.z + 1.5f * hexSize * static_cast<float>(cell.row)};
  }
  HexCell WorldToCell(Vector3 point) const {
    const float x = point.x - origin.x, z = point.z - origin.z;
    const float q = (x * Sqrt3 / 3 - z / 3) / hexSize, r = z * 0.6666667f / hexSize, s = -q - r;
    int column = RoundHalfToEven<int>(q), row = RoundHalfToEven<int>(r);
    const int third = RoundHalfToEven<int>(s);
    // The three add up to 0: the one that was rounded most follows from the others.
    const auto off = [](float exact, int rounded) { return std::abs(static_cast<float>(rounded) - exact); };
    if (off(q, column) > off(s, third) && off(q, column) > off(r, row))
      column = -third - row;
    else if (off(s, third) <= off(r, row))
      row = -column - third;
    return {column + (row - (row & 1)) / 2, row};
  }
};

}  // namespace game

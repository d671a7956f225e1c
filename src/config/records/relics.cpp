/*
 * Measures, edits and turns the shapes of relics, each a plain list of cells. Turning leaves cells
 * at negative places, so it ends by moving the shape back to the corner.
 */
#include "config/records/relics.h"

#include <algorithm>

namespace game {

Vector2Int RelicShapeConfig::GetSize() const {
  if (Offsets.empty()) return {};
  Vector2Int largest;
  for (const Vector2Int cell : Offsets) largest = {std::max(largest.x, cell.x), std::max(largest.y, cell.y)};
  // Cells count from 0, hence the 1. Normalize first: cells (2, 0) and (3, 0) measure 4 wide, not
  // 2.
  return largest + Vector2Int{1, 1};
}

bool RelicShapeConfig::ContainsOffset(int x, int y) const { return std::ranges::count(Offsets, Vector2Int{x, y}) > 0; }

void RelicShapeConfig::ToggleOffset(int x, int y) {
  const auto found = std::ranges::find(Offsets, Vector2Int{x, y});
  if (found == Offsets.end())
    Offsets.push_back({x, y});
  else
    Offsets.erase(found);
}

void RelicShapeConfig::Normalize() {
  if (Offsets.empty()) return;
  Vector2Int smallest = Offsets[0];
  for (const Vector2Int cell : Offsets) smallest = {std::min(smallest.x, cell.x), std::min(smallest.y, cell.y)};
  for (Vector2Int& cell : Offsets) cell = cell - smallest;
}

void RelicShapeConfig::RotateClockwise() {
  // Cells (0, 0), (1, 0), (0, 1) become (0, 0), (0, -1), (1, 0); Normalize then adds 1 to each y.
  for (Vector2Int& cell : Offsets) cell = {cell.y, -cell.x};
  Normalize();
}

std::vector<RelicShapeConfig> RelicShapeConfig::GetDefaultShapes() {
  return {{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}},
          {{{0, 0}, {0, 1}, {0, 2}}},
          {{{0, 0}, {1, 0}, {0, 1}}},
          {{{0, 0}, {0, 1}}},
          {{{0, 0}}}};
}

}  // namespace game

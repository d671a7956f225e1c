/*
 * Chooses the next cell for a board that digs by itself. It gathers the relics that still have
 * covered parts, prefers the covered cells next to parts already seen, and falls back to the whole
 * board when there are none. A roll then decides whether the choice is narrowed to cells that hide
 * a relic.
 */
#include "collection/relics/digging/auto_dig.h"

#include <algorithm>
#include <iterator>

#include "collection/relics/digging/buried.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "engine/base/random.h"
#include "playerdata/collection/digging_board.h"
#include "playerdata/saved_lists.h"

namespace game {
namespace {

using Cells = std::vector<int>;

bool IsCovered(int cell, const MinigameData& board) { return !Contains(board.UnlockedIndexs, cell); }

Cells CoveredCells(const MinigameData& board, Vector2Int size) {
  Cells covered;
  for (int cell = 0; cell < size.x * size.y; ++cell)
    if (IsCovered(cell, board)) covered.push_back(cell);
  return covered;
}

struct Parts {
  Cells hidden, seen;
};
// Of relics that can still be found.
Parts FindParts(const MinigameData& board) {
  Parts all;
  for (const Saved<ShapeData>& relic : board.ShapeDatas) {
    if (!relic || relic->IsClaimed) continue;
    Parts parts;
    // Parts beyond the board's edge are -1 and belong to neither list.
    for (const int cell : CellsOf(*relic))
      if (cell >= 0) (IsCovered(cell, board) ? parts.hidden : parts.seen).push_back(cell);
    // A relic that lies fully open must not draw the digging to its surroundings.
    if (parts.hidden.empty()) continue;
    std::ranges::copy(parts.hidden, std::back_inserter(all.hidden));
    std::ranges::copy(parts.seen, std::back_inserter(all.seen));
  }
  return all;
}

Cells CoveredNeighbours(const Cells& cells, const MinigameData& board, Vector2Int size) {
  Cells neighbours;
  for (const int cell : cells)
    for (const Vector2Int way : {Vector2Int{0, 1}, {0, -1}, {1, 0}, {-1, 0}}) {
      const Vector2Int at{cell % size.x + way.x, cell / size.x + way.y};
      const int next = at.x + size.x * at.y;
      // Checked by x and y because the number alone would wrap: on a board 5 wide, the right
      // neighbour of cell 4 would be cell 5, which begins the next row.
      const bool isOnBoard = at.x >= 0 && at.x < size.x && at.y >= 0 && at.y < size.y;
      if (isOnBoard && IsCovered(next, board) && !Contains(neighbours, next)) neighbours.push_back(next);
    }
  return neighbours;
}

}  // namespace

int GetAutoDigTargetCellIndex(const MinigameData& board, float relicHitRate) {
  const RelicMinigameConfig* const rules = Config().GetRelicMinigameConfig();
  if (!rules) return -1;
  const Vector2Int size = BoardSize(*rules);
  const Parts relics = FindParts(board);
  Cells choice = CoveredNeighbours(relics.seen, board, size);
  if (choice.empty()) choice = CoveredCells(board, size);
  if (choice.empty()) return -1;
  Cells hits;
  std::ranges::copy_if(choice, std::back_inserter(hits), [&](int cell) { return Contains(relics.hidden, cell); });
  // The plain pick can hit as well. With a rate of 0.5 and one hit among four cells, the chance to
  // hit is 0.5 + 0.5 / 4 = 0.625.
  return Random::Pick(Random::Value() < relicHitRate && !hits.empty() ? hits : choice);
}

}  // namespace game

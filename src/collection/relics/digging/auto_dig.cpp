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

struct PartsOfRelics {
  Cells hidden;
  Cells seen;  // of relics that are dug out in part
};
PartsOfRelics FindParts(const MinigameData& board, Vector2Int size) {
  PartsOfRelics parts;
  for (const Saved<ShapeData>& relic : board.ShapeDatas) {
    if (!relic || relic->IsClaimed) continue;
    Cells hidden, seen;
    for (const int cell : CellsOf(*relic))
      if (cell >= 0 && cell < size.x * size.y) (IsCovered(cell, board) ? hidden : seen).push_back(cell);
    std::ranges::copy(hidden, std::back_inserter(parts.hidden));
    if (!hidden.empty()) std::ranges::copy(seen, std::back_inserter(parts.seen));
  }
  return parts;
}

Cells CoveredNeighbours(const Cells& cells, const MinigameData& board, Vector2Int size) {
  Cells neighbours;
  for (const int cell : cells)
    for (const Vector2Int way : {Vector2Int{0, 1}, {0, -1}, {1, 0}, {-1, 0}}) {
      const Vector2Int at{cell % size.x + way.x, cell / size.x + way.y};
      const int next = at.x + size.x * at.y;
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
  const PartsOfRelics parts = FindParts(board, size);
  Cells choice = CoveredNeighbours(parts.seen, board, size);
  if (choice.empty()) choice = CoveredCells(board, size);
  if (choice.empty()) return -1;
  Cells hits;
  std::ranges::copy_if(choice, std::back_inserter(hits), [&](int cell) { return Contains(parts.hidden, cell); });
  return Random::Pick(Random::Value() < relicHitRate && !hits.empty() ? hits : choice);
}

}  // namespace game

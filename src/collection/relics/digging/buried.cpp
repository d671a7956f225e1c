/*
 * Works out which cells each relic covers, and keeps relics from overlapping. Nearly everything
 * rests on CellsOf, which derives the cells anew from a relic's shape, anchor and rotation, so a
 * changed rotation takes effect at once. SettleRelics uses that to turn relics in the board's
 * order until they fit.
 */
#include "collection/relics/digging/buried.h"

#include <set>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "engine/base/numbers.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/digging_board.h"
#include "playerdata/saved_lists.h"

namespace game {
namespace {

constexpr int NoCell = -1;

const RelicShapeConfig* ShapeOf(const ShapeData& relic, const RelicMinigameConfig* rules) {
  const auto id = static_cast<size_t>(relic.Id);
  return rules && relic.Id >= 0 && id < rules->Shapes.size() ? &rules->Shapes[id] : nullptr;
}

// A part beyond the edge counts as not free. An empty list passes, so SettleRelics tests for that
// itself.
bool AreFree(const std::vector<int>& cells, const std::set<int>& taken) {
  return std::ranges::none_of(cells, [&](int cell) { return cell == NoCell || taken.contains(cell); });
}

// As it lies, or else turned as little as it takes.
bool Settle(ShapeData& relic, const std::set<int>& taken) {
  if (AreFree(CellsOf(relic), taken)) return true;
  // Counts with the relic's own rotation because CellsOf reads it; on success the relic stays
  // turned that way.
  for (relic.Rotation = 0; relic.Rotation < 4; ++relic.Rotation)
    if (AreFree(CellsOf(relic), taken)) return true;
  // The loop ends at 4, which is no valid turn.
  relic.Rotation = 0;
  return false;
}

}  // namespace

std::vector<int> CellsOf(const ShapeData& relic) {
  const RelicMinigameConfig* const rules = Config().GetRelicMinigameConfig();
  const RelicShapeConfig* const shape = ShapeOf(relic, rules);
  if (!shape) return {};
  // On a board 5 wide, index 7 is x 2, y 1.
  const Vector2Int size = BoardSize(*rules), anchor{relic.Index % size.x, relic.Index / size.x};
  std::vector<int> cells;
  for (const Vector2Int offset : DataManager::GetRotatedOffsets(*shape, relic.Rotation)) {
    const Vector2Int cell = anchor + offset;
    const bool isOnBoard = cell.x >= 0 && cell.x < size.x && cell.y >= 0 && cell.y < size.y;
    // Kept as an entry, not dropped, so that AreFree notices a relic that sticks out.
    cells.push_back(isOnBoard ? cell.x + size.x * cell.y : NoCell);
  }
  return cells;
}

Saved<ShapeData> FindUnclaimedRelicAt(int cell, const MinigameData& board) {
  for (const Saved<ShapeData>& relic : board.ShapeDatas)
    if (relic && !relic->IsClaimed && Contains(CellsOf(*relic), cell)) return relic;
  return nullptr;
}

bool SettleRelics(MinigameData& board) {
  bool canAllBeFound = true;
  std::set<int> taken;
  for (const Saved<ShapeData>& relic : board.ShapeDatas) {
    if (!relic) continue;
    const bool hasPlace = Settle(*relic, taken) && !CellsOf(*relic).empty();
    // A relic already claimed may lack a place without spoiling the board, yet its cells are still
    // taken below.
    canAllBeFound &= hasPlace || relic->IsClaimed;
    for (const int cell : CellsOf(*relic)) taken.insert(cell);
  }
  return canAllBeFound;
}

int QuantityOf(const RewardSaveData& reward) {
  const ConfigHolder& config = Config();
  const float bonus = config.BonusMultiplierConfigSO ? config.BonusMultiplierConfigSO->TreasureSecondaryRewardBonus : 0;
  // A bonus of 1.5 on 3 makes 4.5, which rounds to the even 4. A claimed reward is only truncated,
  // as its stored quantity already holds the bonus from when it was claimed.
  return !reward.IsClaimed && bonus > 0 ? RoundHalfToEven(bonus * reward.Quantity) : Truncate(reward.Quantity);
}

}  // namespace game

// What lies in the digging board, and where. Cells are numbered x + width * y.
#pragma once
#include <vector>

#include "save/records/relic_save_data.h"

namespace game {

// The cells that it covers; none of a shape that the game no longer has. Beyond the board's edge is no cell: -1.
std::vector<int> CellsOf(const ShapeData& relic);

// That which lies in a cell and is still to be found; absent when there is none.
Saved<ShapeData> FindUnclaimedRelicAt(int cell, const MinigameData& board);

// A board may have been begun when it had another size or other shapes. Turns its relics until each has a place of its
// own; false when one that is still to be found has none.
bool SettleRelics(MinigameData& board);

// What a reward gives: one that still waits brings the bonus, too.
int QuantityOf(const RewardSaveData& reward);

}  // namespace game

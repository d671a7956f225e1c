// Where a board that digs by itself goes on.
#pragma once

namespace game {

struct MinigameData;

// Stays with relics that show a part of themselves. `relicHitRate`, from 0 to 1: how often it goes straight for a part of
// one, and else for any covered cell there. -1 when all are dug.
int GetAutoDigTargetCellIndex(const MinigameData& board, float relicHitRate);

}  // namespace game

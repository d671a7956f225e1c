// Makes the boards from which relics are dug: relics of several shapes, turned and hidden without touching one
// another's cells, and single rewards in some of the cells that stay free. Cells are numbered x + width * y.
#pragma once
#include <optional>

#include "config/records/relics.h"
#include "save/records/relic_save_data.h"

namespace game {

Vector2Int BoardSize(const RelicMinigameConfig& config);

// None when no shape fits on the board.
std::optional<MinigameData> MakeDiggingBoard(const RelicMinigameConfig& config, const RelicGachaConfig* odds);

}  // namespace game

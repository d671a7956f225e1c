// The board from which relics are dug. Its screen pays what is found: it grants rewards and relics, and marks them as
// claimed in the same turn.
//
//   if (DataManager::DigTile(cell)) PayWhatLiesOpen();        // a shovel a cell
//
// Cells are numbered x + width * y. Shovels: data_manager_tickets.h.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/math.h"
#include "engine/base/saved.h"

namespace game {

enum class Rarity;
struct MinigameData;
struct RelicGachaConfig;
struct RelicShapeConfig;

namespace DataManager {

bool IsRelicSystemUnlocked();
Saved<MinigameData> GetRelicMinigameData();  // none without a player; empty before the first board

bool GenerateAndSaveNewMinigameBoard();  // false leaves the old one as it is
bool ResetBoardWithGem(int gemCost);     // the same for gems, which are only spent when it succeeds
bool DigTile(int cellIndex);             // false for what is dug already or no cell, and without a shovel

// The more was dug, the better are the relics of new boards.
int GetRelicGachaLevel();  // from 1
void CheckAndUpdateGachaLevel();
Rarity RollRarity(const RelicGachaConfig* odds);  // Common without odds

// The cells of a shape after some quarter turns, moved to the corner (0, 0).
std::vector<Vector2Int> GetRotatedOffsets(const RelicShapeConfig& shape, int rotation);

}  // namespace DataManager
}  // namespace game

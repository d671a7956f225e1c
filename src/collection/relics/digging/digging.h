// Digging on the player's board, by hand or by itself.
//
//   const Dug dug = DigUp(cell);                 // takes a shovel, and has granted what it uncovered
//   if (!dug.Finds.empty()) ShowRewardLayer(dug.Finds);
//
// The shovel, the open cell and what lay in it belong to one turn of the game, so that a save has all of it or nothing.
#pragma once
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct MinigameData;
struct ShapeData;

struct Dug {
  bool IsDone = false;     // false without a shovel, and where nothing is left to dig
  Saved<ShapeData> Relic;  // of which a part lay there; it is claimed when that was the last one
  std::vector<RewardItem> Finds;
};
Dug DigUp(int cell);

// Makes sure that there is a board on which something can be found. Grants what lies open on the one before and was
// never paid, and answers it.
std::vector<RewardItem> InitializeBoardDataIfNeeded();

// Grants all that lies open and is unclaimed.
std::vector<RewardItem> CheckShapeCompletions(MinigameData& board);
bool IsEachRelicFound(const MinigameData& board);

}  // namespace game

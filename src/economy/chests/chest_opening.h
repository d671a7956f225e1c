// Opens chests for the player: what is paid, what comes out, and that it belongs to him now. All of it is in the
// player's files before anybody sees what it was, so that whoever ends the game then neither loses nor gains by it.
//
//   const std::vector<RewardItem> found = BuyChests(chest, 10);
//   if (!found.empty()) LayerManager::Instance()->ShowOpenChestLayer(found, IsGolden(chest));
#pragma once
#include <string>
#include <vector>

#include "config/game_constant.h"
#include "core/prelude.h"

namespace game {

struct ChestData;
struct RewardItem;

// Empty when the player can't pay, or the chest can't be opened; then nothing was paid.
std::vector<RewardItem> BuyChests(const ChestData& chest, int count);  // with chests that he owns if enough, else gems
// `source`: why he gets what is in them.
std::vector<RewardItem> OpenOwnedChests(const ChestData& chest, int count,
                                        const std::string& source = GameConstant::open_chest);

bool IsGolden(const ChestData& chest);

}  // namespace game

/*
 * Uncovers cells and grants what then lies open. DigUp handles a single dig, while
 * InitializeBoardDataIfNeeded prepares a saved board: it settles the relics, grants what is due
 * and replaces a board that is finished or cannot be. Both go through CheckShapeCompletions, where
 * the IsClaimed marks keep anything from being granted twice.
 */
#include "collection/relics/digging/digging.h"

#include <algorithm>

#include "collection/relics/digging/buried.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "engine/base/random.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"

namespace game {
namespace {

// The test for empty matters: all_of is true for no cells, so a relic whose shape is gone would
// count as found.
bool LiesOpen(const std::vector<int>& cells, const MinigameData& board) {
  return !cells.empty() && std::ranges::all_of(cells, [&](int cell) { return Contains(board.UnlockedIndexs, cell); });
}

// Any of its rarity; none when the game has none.
std::optional<RewardItem> DrawRelic(Rarity rarity) {
  const std::vector<const RelicConfig*> relics = Config().GetRelicConfigsByRarity(rarity);
  if (relics.empty()) return {};
  const RelicConfig& relic = *Random::Pick(relics);
  return RewardItem{.RewardType = RewardType::Relic, .ItemId = relic.Id, .Quantity = 1, .Rarity = relic.Rarity};
}

}  // namespace

std::vector<RewardItem> CheckShapeCompletions(MinigameData& board) {
  std::vector<RewardItem> finds;
  const auto grant = [&](const RewardItem& find, const char* source) {
    finds.push_back(DataManager::ClaimReward(find, source));
  };
  for (const Saved<RewardSaveData>& reward : board.RewardSaveDatas) {
    if (!reward || reward->IsClaimed || !Contains(board.UnlockedIndexs, reward->Index)) continue;
    // Must come before IsClaimed is set, since QuantityOf leaves the bonus out for a claimed
    // reward.
    reward->Quantity = static_cast<float>(QuantityOf(*reward));
    reward->IsClaimed = true;
    grant(reward->ToRewardItem(), "relic_minigame_reward_digging");
  }
  for (const Saved<ShapeData>& relic : board.ShapeDatas) {
    if (!relic || relic->IsClaimed || !LiesOpen(CellsOf(*relic), board)) continue;
    // Marked before the grant, so that any save made during it already holds the mark.
    relic->IsClaimed = true;
    if (const auto find = DrawRelic(relic->Rarity))
      grant(*find, "relic_minigame_shape_complete");
    else
      DataManager::SaveData();
  }
  return finds;
}

// Also true for a board without relics, which is therefore replaced when it is prepared.
bool IsEachRelicFound(const MinigameData& board) {
  return std::ranges::all_of(board.ShapeDatas,
                             [](const Saved<ShapeData>& relic) { return !relic || relic->IsClaimed; });
}

Dug DigUp(int cell) {
  const Saved<MinigameData> board = DataManager::GetRelicMinigameData();
  if (!board) return {};
  // Looked up before the dig, because the check afterwards may claim this very relic and it would
  // no longer be found.
  Dug dug{.Relic = FindUnclaimedRelicAt(cell, *board)};
  dug.IsDone = DataManager::DigTile(cell);
  // A dig that was refused grants nothing, though the relic in that cell is still reported.
  if (dug.IsDone) dug.Finds = CheckShapeCompletions(*board);
  return dug;
}

std::vector<RewardItem> InitializeBoardDataIfNeeded() {
  const Saved<MinigameData> board = DataManager::GetRelicMinigameData();
  if (!board) return {};
  // Relics are turned first, as the check that follows depends on which cells they cover.
  const bool canBeFinished = SettleRelics(*board);
  std::vector<RewardItem> finds = CheckShapeCompletions(*board);
  // Comes last, so that finds already lying open on the old board are granted before it is
  // replaced.
  if (!canBeFinished || IsEachRelicFound(*board)) DataManager::GenerateAndSaveNewMinigameBoard();
  return finds;
}

}  // namespace game

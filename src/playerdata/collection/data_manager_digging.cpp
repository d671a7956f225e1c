/*
 * Keeps the player's digging board and the progress that digging brings. New boards come from
 * MakeDiggingBoard, with odds that follow the gacha level, and replace the old one in PlayerData.
 * DigTile opens a cell, counts it towards the next level and pays with a shovel. Handles from
 * GetRelicMinigameData point into the player's data, so a change through them changes what gets
 * saved.
 */
#include "playerdata/collection/data_manager_digging.h"

#include <algorithm>

#include "config/config_holder.h"
#include "core/game_events.h"
#include "playerdata/collection/digging_board.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

const RelicMinigameConfig* Rules() { return Config().GetRelicMinigameConfig(); }

std::optional<MinigameData> MakeBoard() {
  if (!DataManager::PlayerData || !Rules()) return {};
  return MakeDiggingBoard(*Rules(), Config().GetRelicGachaConfig(DataManager::GetRelicGachaLevel()));
}

// Needs a player, or there is no record to write into; MakeBoard has checked this for both
// callers.
void Store(MinigameData board) {
  *DataManager::GetRelicMinigameData() = std::move(board);
  DataManager::SaveData();
}

// A board of 7 by 7 has the cells 0 to 48. Without rules the size is zero and no cell passes.
bool IsOnBoard(int cell) {
  const Vector2Int size = Rules() ? BoardSize(*Rules()) : Vector2Int{};
  return cell >= 0 && cell < size.x * size.y;
}

}  // namespace

bool DataManager::IsRelicSystemUnlocked() {
  if (!PlayerData) return false;
  const int boss = Config().GetIdBossUnlockRelic();
  // A boss id below 1 means that no boss has to be beaten first.
  return boss < 1 || Contains(PlayerData->KilledBosses, boss);
}

Saved<MinigameData> DataManager::GetRelicMinigameData() {
  if (!PlayerData) return nullptr;
  // Missing records and lists are created here, so callers may use them without checks of their
  // own.
  Saved<MinigameData>& board = Present(PlayerData->RelicSaveData).MinigameData;
  Present(board).UnlockedIndexs.MakePresent();
  board->ShapeDatas.MakePresent();
  board->RewardSaveDatas.MakePresent();
  return board;
}

bool DataManager::GenerateAndSaveNewMinigameBoard() {
  std::optional<MinigameData> board = MakeBoard();
  if (board) Store(std::move(*board));
  return board.has_value();
}

bool DataManager::ResetBoardWithGem(int gemCost) {
  std::optional<MinigameData> board = MakeBoard();
  // The board is made before the gems are taken, so a failed attempt costs nothing.
  if (!board || !TakeGem(static_cast<float>(gemCost), "relic_minigame_reset_board")) return false;
  Store(std::move(*board));
  GameEvents::OnGemChange();
  return true;
}

bool DataManager::DigTile(int cellIndex) {
  const Saved<MinigameData> board = GetRelicMinigameData();
  if (!board || !IsOnBoard(cellIndex) || Contains(board->UnlockedIndexs, cellIndex)) return false;
  // Checked before anything changes, so that a cell isn't opened without a shovel to pay for it.
  if (GetDiggingShovelCount() < 1) return false;
  board->UnlockedIndexs.push_back(cellIndex);
  ++PlayerData->RelicSaveData->DiggedCount;
  CheckAndUpdateGachaLevel();
  return ConsumeDiggingShovel(1);
}

int DataManager::GetRelicGachaLevel() {
  return PlayerData && PlayerData->RelicSaveData ? std::max(PlayerData->RelicSaveData->GachaLevel, 1) : 1;
}

void DataManager::CheckAndUpdateGachaLevel() {
  if (!PlayerData || !PlayerData->RelicSaveData) return;
  RelicSaveData& relics = *PlayerData->RelicSaveData;
  relics.GachaLevel = GetRelicGachaLevel();
  // Digs beyond a level's need carry over. At level 1 with 25 digs, where level 2 needs 10 and
  // level 3 needs 20, 10 are taken off, and the 15 left stay at level 2. A missing row or a need
  // below 1 ends the climb. Saving is left to the caller.
  while (const RelicGachaConfig* next = Config().GetRelicGachaConfig(relics.GachaLevel + 1)) {
    if (next->DigCount < 1 || relics.DiggedCount < next->DigCount) break;
    relics.DiggedCount -= next->DigCount;
    ++relics.GachaLevel;
  }
}

}  // namespace game

/*
 * Builds a digging board at random: first relic shapes that don't overlap, then rewards in the
 * cells left over. Ground keeps track of the taken cells while a board is made and is thrown away
 * afterwards; the board itself stores an index and a rotation for each shape. The order matters,
 * since rewards are placed only where no relic lies. An attempt that hides no relic is dropped and
 * begun anew.
 */
#include "playerdata/collection/digging_board.h"

#include <algorithm>
#include <numeric>

#include "engine/base/random.h"
#include "playerdata/collection/data_manager_digging.h"

namespace game {
namespace {

// A configured number below 1 counts as not set.
int OrUsual(int value, int usual) { return value < 1 ? usual : value; }

// The cells lie in one flat list, row after row: on a board 7 wide, the cell (2, 3) is 2 + 7 * 3 =
// 23.
class Ground {
 public:
  explicit Ground(Vector2Int size) : size_(size), isTaken_(static_cast<size_t>(size.x) * size.y) {}

  int CountFree() const { return static_cast<int>(std::ranges::count(isTaken_, false)); }

  std::vector<int> FreeCells() const {
    std::vector<int> cells;
    for (size_t cell = 0; cell < isTaken_.size(); ++cell)
      if (!isTaken_[cell]) cells.push_back(static_cast<int>(cell));
    return cells;
  }

  // Hides the shape somewhere, turned somehow; none when it found no place.
  std::optional<ShapeData> Hide(const RelicShapeConfig& shape) {
    // Turn and place are drawn anew for each try, so a shape may be given up although a free place
    // exists. The limit keeps a crowded board from looping forever.
    constexpr int Tries = 50;
    for (int i = 0; i < Tries; ++i) {
      const int turns = Random::Below(4);
      const std::vector<Vector2Int> cells = DataManager::GetRotatedOffsets(shape, turns);
      // Counts the anchor positions per axis that keep the shape on the board. With a width of 7
      // and cells reaching to x = 2, room.x is 5, so anchors run from 0 to 4. This relies on
      // offsets that start at (0, 0).
      Vector2Int room = size_;
      for (const Vector2Int cell : cells)
        room = {std::min(room.x, size_.x - cell.x), std::min(room.y, size_.y - cell.y)};
      // Turned this way it is too large for the board; another turn may still fit.
      if (room.x < 1 || room.y < 1) continue;
      const Vector2Int anchor{Random::Below(room.x), Random::Below(room.y)};
      if (!Take(cells, anchor)) continue;
      // The index is that of the corner of the shape's box, which the shape itself need not cover.
      // Together with the rotation it lets GetRotatedOffsets find the covered cells again.
      return ShapeData{.Index = IndexOf(anchor), .Rotation = turns};
    }
    return {};
  }

 private:
  int IndexOf(Vector2Int cell) const { return cell.x + size_.x * cell.y; }

  bool Take(const std::vector<Vector2Int>& cells, Vector2Int anchor) {
    // The cells are checked before the first is marked, so a failed try leaves the ground as it
    // was.
    if (std::ranges::any_of(cells, [&](Vector2Int cell) { return isTaken_[IndexOf(anchor + cell)]; })) return false;
    for (const Vector2Int cell : cells) isTaken_[IndexOf(anchor + cell)] = true;
    return true;
  }

  Vector2Int size_;
  std::vector<bool> isTaken_;
};

// Those that could still have room, in any order.
std::vector<int> ShuffledShapes(const RelicMinigameConfig& config, int freeCells) {
  std::vector<int> shapes;
  for (size_t id = 0; id < config.Shapes.size(); ++id) {
    const int cells = config.Shapes[id].CellCount();
    if (cells > 0 && cells <= freeCells) shapes.push_back(static_cast<int>(id));
  }
  const auto count = static_cast<int>(shapes.size());
  // Each place swaps with itself or a later one, which makes every order equally likely.
  for (int i = 0; i < count; ++i) std::swap(shapes[i], shapes[Random::Range(i, count)]);
  return shapes;
}

// The rarity is rolled before the shape and has no influence on it. Shapes are tried until one
// finds a place; if none does, this relic is left out, so a board may have fewer than configured.
void HideRelics(const RelicMinigameConfig& config, const RelicGachaConfig* odds, Ground& ground, MinigameData& board) {
  for (int left = OrUsual(config.RelicCount, 4); left > 0; --left) {
    const Rarity rarity = DataManager::RollRarity(odds);
    for (const int id : ShuffledShapes(config, ground.CountFree())) {
      std::optional<ShapeData> relic = ground.Hide(config.Shapes[id]);
      if (!relic) continue;
      relic->Id = id;
      relic->Rarity = rarity;
      board.ShapeDatas.push_back(*relic);
      break;
    }
  }
}

// One of those that the configuration has, with equal chances; none when it has none.
std::optional<RewardSaveData> GetRandomReward(const RelicMinigameConfig& config) {
  if (config.RewardsDigging.empty()) return {};
  const RewardItem& reward = Random::Pick(config.RewardsDigging);
  return RewardSaveData{
      .RewardType = reward.RewardType, .ItemId = reward.ItemId, .Quantity = reward.Quantity, .Rarity = reward.Rarity};
}

void BuryRewards(const RelicMinigameConfig& config, const Ground& ground, MinigameData& board) {
  std::vector<int> cells = ground.FreeCells();
  for (int left = OrUsual(config.RewardCountMax, 5); left > 0 && !cells.empty(); --left) {
    const auto cell = cells.begin() + Random::Below(static_cast<int>(cells.size()));
    if (std::optional<RewardSaveData> reward = GetRandomReward(config)) {
      reward->Index = *cell;
      board.RewardSaveDatas.push_back(*reward);
    }
    // A used cell leaves the list, so two rewards can't share one. When the cells run out, the
    // remaining rewards are dropped.
    cells.erase(cell);
  }
}

}  // namespace

// Each side falls back by itself: 0 by 5 becomes 7 by 5.
Vector2Int BoardSize(const RelicMinigameConfig& config) {
  return {OrUsual(config.TableSize.x, 7), OrUsual(config.TableSize.y, 7)};
}

// Works on a copy, so the configured shape stays as it is. Rotation is meant to be 0 to 3; from 4
// on the shape is not turned, just moved to the corner.
std::vector<Vector2Int> DataManager::GetRotatedOffsets(const RelicShapeConfig& shape, int rotation) {
  RelicShapeConfig turned = shape;
  if (rotation < 4)
    for (int i = 0; i < rotation; ++i) turned.RotateClockwise();
  turned.Normalize();
  return turned.Offsets;
}

// The rates are weights and need not add up to 1 or 100. With 70 for common, 25 for rare and 5 for
// epic, a roll of 80 passes 70 and stops at 95, which is rare.
Rarity DataManager::RollRarity(const RelicGachaConfig* odds) {
  float sum = 0;
  if (odds)
    for (const RarityRate& rate : odds->RarityRates) sum += rate.Rate;
  if (sum <= 0) return Rarity::Common;
  const float roll = Random::Between(0.0f, sum);
  float reached = 0;
  // The check for a positive rate keeps a roll of exactly 0 from picking a leading entry with no
  // chance.
  for (const RarityRate& rate : odds->RarityRates)
    if ((reached += rate.Rate) >= roll && rate.Rate > 0) return rate.Rarity;
  return odds->RarityRates[0].Rarity;  // rounding
}

// One hidden relic is enough for a board to count. After 20 failed attempts it returns none, for
// instance when no configured shape fits, and the callers then keep the old board.
std::optional<MinigameData> MakeDiggingBoard(const RelicMinigameConfig& config, const RelicGachaConfig* odds) {
  constexpr int Attempts = 20;
  for (int i = 0; i < Attempts; ++i) {
    MinigameData board{.UnlockedIndexs = Empty, .ShapeDatas = Empty, .RewardSaveDatas = Empty};
    Ground ground(BoardSize(config));
    HideRelics(config, odds, ground, board);
    if (board.ShapeDatas.empty()) continue;
    BuryRewards(config, ground, board);
    return board;
  }
  return {};
}

}  // namespace game

/*
 * A digging board of 7 by 7 cells is generated, paid for and dug up under a small configuration.
 * Relics are stored as a shape, a corner cell and a rotation, so the tests rebuild the covered
 * cells with the same rotation helper that they check on its own first. A cell index is x + 7 * y,
 * which makes 0 to 48 the valid range. Digging spends shovels and adds to the count from which the
 * gacha level rises.
 */
#include <gmock/gmock.h>

#include <set>

#include "config/records/relics.h"
#include "engine/base/random.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Rarity 0 has a rate of 0 and rarity 2 has all the weight, so the rarity of a generated relic is
// certain. The shapes cover three and four cells: four relics and three rewards need at most 19 of
// the 49 cells.
constexpr const char* Board = R"({"RelicSystemConfig": {
    "RelicMinigameConfig": {"RelicCount": 4, "RewardCountMax": 3, "RewardsDigging": [{"RewardType": 2, "Quantity": 5}],
        "Shapes": [{"Offsets": [{"x": 0, "y": 0}, {"x": 1, "y": 0}, {"x": 1, "y": 1}]},
                   {"Offsets": [{"x": 0, "y": 0}, {"x": 0, "y": 1}, {"x": 0, "y": 2}, {"x": 0, "y": 3}]}]},
    "RelicGachaConfigs": [{"Level": 1, "RarityRates": [{"Rarity": 0, "Rate": 0}, {"Rarity": 2, "Rate": 1}]},
                          {"Level": 2, "DigCount": 10}, {"Level": 3, "DigCount": 20}]}})";

// Plain pairs can be compared and printed by the matchers.
std::vector<std::pair<int, int>> Cells(const std::vector<Vector2Int>& cells) {
  std::vector<std::pair<int, int>> pairs;
  for (const Vector2Int cell : cells) pairs.emplace_back(cell.x, cell.y);
  return pairs;
}

}  // namespace

TEST(Digging, ShapesAreTurnedIntoTheCorner) {
  using Pairs = std::vector<std::pair<int, int>>;
  // One turn takes (x, y) to (y, -x) and then shifts the shape until its smallest x and y are 0.
  // Here (0, 0) becomes (0, 1) and (1, 0) becomes (0, 0). The order of the cells is kept.
  const RelicShapeConfig shape{{{0, 0}, {1, 0}, {1, 1}}};
  const Pairs turned[] = {{{0, 0}, {1, 0}, {1, 1}},
                          {{0, 1}, {0, 0}, {1, 0}},
                          {{1, 1}, {0, 1}, {0, 0}},
                          {{1, 0}, {1, 1}, {0, 1}},
                          {{0, 0}, {1, 0}, {1, 1}}};  // a fifth turn from a damaged save is none
  for (int turns = 0; turns < 5; ++turns)
    EXPECT_EQ(Cells(DataManager::GetRotatedOffsets(shape, turns)), turned[turns]) << turns;
}

TEST(Digging, RelicsAndRewardsNeverShareACell) {
  PlayerGame game(Board);
  const auto& shapes = Config().GetRelicMinigameConfig()->Shapes;
  for (int seed = 0; seed < 200; ++seed) {
    // Every seed gives another layout, and a failing one can be repeated. Each board replaces the
    // one before, so the counts below don't add up over the seeds.
    Random::Seed(seed);
    ASSERT_TRUE(DataManager::GenerateAndSaveNewMinigameBoard());
    const MinigameData& board = *DataManager::GetRelicMinigameData();
    std::set<int> taken;
    size_t covered = 0;
    for (const auto& relic : board.ShapeDatas) {
      EXPECT_EQ(relic->Rarity, Rarity::Rare);
      for (const Vector2Int cell : DataManager::GetRotatedOffsets(shapes[relic->Id], relic->Rotation)) {
        // x and y are checked separately because a cell past the right edge would otherwise turn
        // into a valid index of the next row: x = 7, y = 0 gives 7, the first cell of row 1.
        const int x = relic->Index % 7 + cell.x, y = relic->Index / 7 + cell.y;
        EXPECT_TRUE(x < 7 && y < 7);
        taken.insert(x + 7 * y), ++covered;
      }
    }
    for (const auto& reward : board.RewardSaveDatas) taken.insert(reward->Index), ++covered;
    // The set swallows repeated cells while the counter doesn't, so the two differ as soon as
    // anything overlaps.
    EXPECT_EQ(taken.size(), covered);
    EXPECT_EQ(board.ShapeDatas.size(), 4u);
    EXPECT_EQ(board.RewardSaveDatas.size(), 3u);
  }
}

TEST(Digging, ABoardIsMadeBeforeItIsPaidFor) {
  PlayerGame game(Board);
  game.Player().Gem = 50;
  EXPECT_TRUE(DataManager::ResetBoardWithGem(50));
  EXPECT_EQ(game.Player().Gem, 0);
  EXPECT_FALSE(DataManager::ResetBoardWithGem(50));

  // The two cells are nine columns apart, which fits into seven neither lying nor standing. No
  // board can be made, and the gems must stay.
  PlayerGame tooNarrow(
      R"({"RelicSystemConfig": {"RelicMinigameConfig": {"Shapes": [{"Offsets": [{"x": 0}, {"x": 9}]}]}}})");
  tooNarrow.Player().Gem = 50;
  EXPECT_FALSE(DataManager::ResetBoardWithGem(50));
  EXPECT_EQ(tooNarrow.Player().Gem, 50);
}

TEST(Digging, AShovelIsSpentOnlyOnCoveredCellsOfTheBoard) {
  PlayerGame game(Board);
  DataManager::GenerateAndSaveNewMinigameBoard();
  DataManager::SetDiggingShovelCount(2);
  EXPECT_TRUE(DataManager::DigTile(48));
  // A cell already open, one below the range, the first one above it and one far outside: none may
  // cost a shovel.
  for (const int cell : {48, -1, 49, 1'000'000}) EXPECT_FALSE(DataManager::DigTile(cell)) << cell;
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 1);
  EXPECT_TRUE(DataManager::DigTile(0));
  // Cell 1 is still covered, but the second shovel went on cell 0.
  EXPECT_FALSE(DataManager::DigTile(1));
  EXPECT_THAT(DataManager::GetRelicMinigameData()->UnlockedIndexs, ElementsAre(48, 0));
  EXPECT_EQ(game.Player().RelicSaveData->DiggedCount, 2) << "for the next level";
}

TEST(Digging, DigsRaiseTheLevel) {
  PlayerGame game(Board);
  // 10 digs go into level 2 and 20 into level 3, which leaves 5 of the 35.
  game.Player().RelicSaveData->DiggedCount = 35;
  DataManager::CheckAndUpdateGachaLevel();
  EXPECT_EQ(DataManager::GetRelicGachaLevel(), 3);
  EXPECT_EQ(game.Player().RelicSaveData->DiggedCount, 5);
}

// Digging for relics, without a screen: what a dig takes and brings, on boards of any age, and over kills of the app.
#include "collection/relics/digging/digging.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

#include "collection/relics/digging/auto_dig.h"
#include "collection/relics/digging/buried.h"
#include "config/records/relics.h"
#include "engine/base/random.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Four relics: two that are rare, an epic one and one that is common. A corner of three cells, and a bar of two.
constexpr const char* Rules = R"({
  "BonusMultiplierConfigSO": {"TreasureSecondaryRewardBonus": 1.5},
  "RelicSystemConfig": {
    "RelicConfigs": [{"Id": 1, "Rarity": "Rare"}, {"Id": 2, "Rarity": "Rare"}, {"Id": 3, "Rarity": "Epic"}, {"Id": 4, "Rarity": "Common"}],
    "RelicStatScaleConfig": {"DuplicateRelicFragmentReward": 1},
    "RelicMinigameConfig": {"RelicCount": 4, "RewardCountMax": 3, "RewardsDigging": [{"RewardType": "Gem", "Quantity": 3}],
      "Shapes": [{"Offsets": [{"x": 0, "y": 0}, {"x": 1, "y": 0}, {"x": 0, "y": 1}]}, {"Offsets": [{"x": 0, "y": 0}, {"x": 0, "y": 1}]}]},
    "RelicGachaConfigs": [{"Level": 1, "RarityRates": [{"Rarity": "Common", "Rate": 0.2}, {"Rarity": "Rare", "Rate": 0.7}, {"Rarity": "Epic", "Rate": 0.1}]}]}})";

// A fresh player under the rules above, with 100 shovels. The member game is built before the
// constructor's body runs, so there is a player to give them to.
struct Digging : testing::Test {
  Digging() { DataManager::SetDiggingShovelCount(100); }
  // A reference into the player's own data, not a copy: what the tests write here is what DigUp
  // and the others work on.
  static MinigameData& Board() { return *DataManager::GetRelicMinigameData(); }
  // Replaces the whole board, open cells included, so a test knows exactly what lies where.
  static void Bury(std::initializer_list<ShapeData> relics, std::initializer_list<RewardSaveData> rewards = {}) {
    Board() = {.UnlockedIndexs = Empty, .ShapeDatas = Empty, .RewardSaveDatas = Empty};
    for (const ShapeData& relic : relics) Board().ShapeDatas.push_back(relic);
    for (const RewardSaveData& reward : rewards) Board().RewardSaveDatas.push_back(reward);
  }
  PlayerGame game{Rules};
};

}  // namespace

// Cells are counted row by row, seven to a row. The corner at 9 therefore covers 9, 10 and 16, and
// 8 is a miss. Relic 3 is the only epic one, so the find's id is certain.
TEST_F(Digging, ARelicIsHisWhenItsLastCellIsOpen) {
  Bury({{.Id = 0, .Index = 9, .Rarity = Rarity::Epic}});
  for (const int cell : {9, 16, 8}) EXPECT_THAT(DigUp(cell).Finds, ElementsAre());
  const Dug last = DigUp(10);
  EXPECT_TRUE(last.Relic->IsClaimed);
  EXPECT_EQ(last.Finds.at(0).ItemId, 3);
  EXPECT_TRUE(DataManager::HasRelic(3));
  // An open cell can't be dug again and costs nothing: four digs were done, and 100 - 4 = 96
  // shovels are left.
  EXPECT_FALSE(DigUp(10).IsDone);
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 96);
  EXPECT_EQ(DataManager::GetOwnedRelics().size(), 1u);
}

// The quantity 3 * 1.5 = 4.5 is paid as 4. Checking the board once more finds nothing, because the
// reward is already claimed, and the gems stay at 4.
TEST_F(Digging, SmallFindsBringTheirBonusOnce) {
  Bury({}, {{.Index = 5, .RewardType = RewardType::Gem, .Quantity = 3}});
  EXPECT_EQ(DigUp(5).Finds.at(0).Quantity, 4);  // 4.5
  EXPECT_THAT(CheckShapeCompletions(Board()), ElementsAre());
  EXPECT_EQ(game.Player().Gem, 4);
}

// Whenever the app is killed, what he has is what he dug for.
TEST_F(Digging, AKillLosesNeitherShovelNorFind) {
  Random::Seed(7);
  DataManager::GenerateAndSaveNewMinigameBoard();
  game.Run(1);
  for (int i = 0; i < 60; ++i) {
    if (IsEachRelicFound(Board())) DataManager::GenerateAndSaveNewMinigameBoard(), game.Run(1);
    // Two sums that a dig must leave alone. A dig turns one shovel into one open cell, so 99 + 1
    // equals 100 + 0. A find adds one to the finds and one to the claimed: 4 gems are one reward
    // (3 * 1.5, cut to 4), and a relic found again adds one fragment. Had a kill kept just one
    // side of a dig, a sum would change.
    const auto holdings = [&] {
      int finds = game.Player().Gem / 4;
      for (const auto& relic : DataManager::GetOwnedRelics()) finds += 1 + relic->FragmentCount;
      int claimed = 0;
      for (const auto& relic : Board().ShapeDatas) claimed += relic->IsClaimed;
      for (const auto& reward : Board().RewardSaveDatas) claimed += reward->IsClaimed;
      return std::array{DataManager::GetDiggingShovelCount() + static_cast<int>(Board().UnlockedIndexs.size()),
                        finds - claimed};
    };
    // Taken after a new board may have been made, since that resets the open cells and the claims,
    // and both sums with them.
    const auto before = holdings();
    DigUp(GetAutoDigTargetCellIndex(Board(), 0.7f));
    // The wait is random, from none to 0.06 seconds, so that over 60 rounds the kill falls at
    // different moments after the dig.
    game.Run(Random::Between(0.0f, 0.06f));
    game.Restart(PlayerGame::Ending::Killed);
    EXPECT_EQ(holdings(), before);
  }
  // At least three of the four relics must have turned up, or the loop would have proved little
  // about finds.
  EXPECT_GT(DataManager::GetOwnedRelics().size(), 2u);
}

TEST_F(Digging, WhatIsFoundKeepsToTheOddsShown) {
  Random::Seed(1);
  std::map<Rarity, int> rarities;
  std::map<int, int> relics;
  // RelicCount in the rules is 4, so 10,000 boards bring 40,000 relics.
  constexpr int Boards = 10'000, Relics = 4 * Boards;
  for (int i = 0; i < Boards; ++i) {
    // The board before was dug until its last relic was found, so this call lays out a new one; a
    // new board has nothing to hand out yet.
    EXPECT_THAT(InitializeBoardDataIfNeeded(), ElementsAre());
    DataManager::SetDiggingShovelCount(100);
    // A hit rate of 2 is above any chance, so the target is a cell with a relic. The 100 shovels
    // suffice, as a board has just 49 cells.
    while (!IsEachRelicFound(Board()))
      for (const RewardItem& find : DigUp(GetAutoDigTargetCellIndex(Board(), 2)).Finds)
        if (find.RewardType == RewardType::Relic) ++rarities[find.Rarity], ++relics[find.ItemId];
    if (i % 100 == 0) game.Run(0.1);
  }
  // Rare relics, for example, must number 28,000, give or take 400. The two rare ones share these
  // evenly, so their counts may differ by 600 at most.
  for (const RarityRate& shown : Config().GetRelicGachaConfig(1)->RarityRates)
    EXPECT_NEAR(rarities[shown.Rarity], Relics * shown.Rate, Relics * 0.01) << NameOf(shown.Rarity);
  EXPECT_NEAR(relics[1], relics[2], Relics * 0.015);
}

// Boards that were begun under other rules.
TEST_F(Digging, ABoardCanAlwaysBeFinished) {
  struct Case {
    const char* what;
    std::vector<ShapeData> relics;
    std::vector<int> open;
    bool isKept;
    size_t finds = 0;
  };
  // The rules know the shapes 0 and 1 alone, so a relic with the id 7 has no cells to dig up.
  const ShapeData corner{.Id = 0, .Index = 0, .Rarity = Rarity::Rare}, gone{.Id = 7, .Index = 20};
  // Takes the relic by value, so the original stays unclaimed for the other cases.
  const auto found = [](ShapeData relic) { return relic.IsClaimed = true, relic; };
  for (const Case& each : std::vector<Case>{
           {"all is well", {corner}, {1}, true},
           {"it would reach over the edge, and turns", {corner, {.Id = 1, .Index = 6, .Rotation = 1}}, {}, true},
           {"it reaches over the edge, whichever way", {corner, {.Id = 0, .Index = 48}}, {}, false},
           {"it lies beyond the board", {corner, {.Id = 1, .Index = 60}}, {}, false},
           {"nobody knows its shape any more", {corner, gone}, {}, false},
           {"the same, but it was found", {corner, found(gone)}, {}, true},
           {"all was found", {found(corner)}, {}, false},
           {"it lies open already", {corner, {.Id = 1, .Index = 20}}, {0, 1, 7}, true, 1},
           {"there is none", {}, {}, false}}) {
    Bury({});
    for (const ShapeData& relic : each.relics) Board().ShapeDatas.push_back(relic);
    for (const int cell : each.open) Board().UnlockedIndexs.push_back(cell);
    // Taking up an old board also pays what is due: with 0, 1 and 7 open the corner is complete
    // but unclaimed, and comes back as the one find.
    EXPECT_EQ(InitializeBoardDataIfNeeded().size(), each.finds) << each.what;
    // A new board has four relics and no case has more than two, so the count alone tells whether
    // the old board was kept.
    EXPECT_EQ(Board().ShapeDatas.size() == each.relics.size(), each.isKept) << each.what;
    // A set drops duplicates: if two relics shared a cell, it would hold fewer cells than were
    // counted.
    std::set<int> cells;
    size_t count = 0;
    for (const auto& relic : Board().ShapeDatas)
      for (const int cell : CellsOf(*relic)) cells.insert(cell), ++count;
    EXPECT_EQ(cells.size(), count) << each.what;
    EXPECT_FALSE(IsEachRelicFound(Board())) << each.what;
  }
}

TEST_F(Digging, ByItselfItFollowsWhatItHasFound) {
  Bury({{.Id = 0, .Index = 0}, {.Id = 1, .Index = 40}});
  // Collects the targets of 400 draws; with so many, a cell that can be chosen is all but sure to
  // turn up.
  const auto targets = [&](float hitRate) {
    std::set<int> cells;
    for (int i = 0; i < 400; ++i) cells.insert(GetAutoDigTargetCellIndex(Board(), hitRate));
    return cells;
  };
  // The corner covers 0, 1 and 7, the bar 40 and 47. At a rate of 2 just these come up, at 0 any
  // of the 49 cells.
  EXPECT_THAT(targets(2), ElementsAre(0, 1, 7, 40, 47));
  EXPECT_EQ(targets(0).size(), 49u);
  // With part of a relic open, the search keeps to the neighbours of that cell: 0, 8 and 14. Cell
  // 6 is next in number but ends the row above. At a rate of 2 only 0 is left, as 1 touches 7 just
  // at a corner.
  DigUp(7);
  EXPECT_THAT(targets(0), ElementsAre(0, 8, 14));
  EXPECT_THAT(targets(2), ElementsAre(0));
  // The corner is now complete, so there is nothing left to follow and the choice is among the
  // bar's cells again.
  DigUp(0), DigUp(1);
  EXPECT_THAT(targets(2), ElementsAre(40, 47));
  // With no closed cell left, the answer is -1, which callers must not take for a cell.
  for (int cell = 0; cell < 49; ++cell) DigUp(cell);
  EXPECT_THAT(targets(1), ElementsAre(-1));
}

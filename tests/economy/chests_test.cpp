// What chests hold, and that it is paid for and received exactly once, whenever the game ends.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/maps.h"
#include "economy/chests/chest_opening.h"
#include "engine/base/binary.h"
#include "playerdata/chests/chest_roll_generator.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/player_data.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

bool IsItem(const ChestRollResult& result) { return result.RewardType != RewardType::UpgradeStone; }

}  // namespace

// On every map: the shown odds are no average but what each bag has, and what is rare takes turns.
TEST(Chests, HoldWhatTheirOddsSay) {
  SteppedGame game;
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  constexpr double Stones = 210;  // in a silver chest's bag, on average
  for (const MapSpawnData& map : config->GetMaps())
    for (const ChestData& chest : config->ChestDataSO->ChestDataList) {
      SCOPED_TRACE(Format("chest {0} on map {1}", chest.ChestID, map.MapId));
      DataManager::PlayerData = PlayerData{.MapStage = map.MapId};
      DataManager::InitChestRollSystem();
      DataManager::ChestRollManager->Initialize(nullptr);
      ChestRollManager& rolls = *DataManager::ChestRollManager;
      // Nothing has been rolled yet, so what remains is a whole bag. Taking exactly that many each
      // time keeps every batch below in step with one bag, which the counts by rarity rely on.
      const int size = rolls.GetRemainingRollCount(chest.ChestID);
      std::map<Rarity, std::vector<int>> precious;
      std::set<int> packs;  // of stones
      double stones = 0;
      constexpr int Bags = 30;
      for (int bag = 0; bag < Bags; ++bag) {
        const std::vector<ChestRollResult> results = rolls.RollBatch(chest.ChestID, size);
        ASSERT_EQ(std::ssize(results), size);
        EXPECT_TRUE(IsItem(results[0]) && IsItem(results[1]));
        std::map<Rarity, int> found;
        for (const ChestRollResult& result : results) {
          EXPECT_GT(result.Quantity, 0);
          if (!IsItem(result)) {
            packs.insert(result.Quantity), stones += result.Quantity;
            continue;
          }
          ++found[result.Rarity];
          // Only rare and better things are noted, in the order they come. The type is part of the
          // number so that equal ids of two types stay apart: type 2 with item 111 would be
          // 200111.
          if (result.Rarity >= Rarity::Rare)
            precious[result.Rarity].push_back(static_cast<int>(result.RewardType) * 100'000 + result.ItemId);
        }
        // This must come before the next loop, because the lookup there adds an entry of 0 for a
        // rarity that did not come.
        EXPECT_EQ(found.size(), chest.RarityRates.size());
        // The share holds in each single bag and not just over many: a rate of 0.4 in a bag of 10
        // means 4 items.
        for (const RarityRate& rate : chest.RarityRates)
          EXPECT_EQ(found[rate.Rarity], std::lround(rate.Rate * size)) << NameOf(rate.Rarity);
      }
      // Scaled to ten rolls, so that bags of different sizes are held to one number; 15 percent
      // leaves room from 178.5 to 241.5.
      EXPECT_NEAR(stones / Bags / size * 10, Stones, Stones * 0.15);
      EXPECT_GT(packs.size(), 20u) << "stones are always the same";
      for (auto& [rarity, items] : precious) {
        const auto kinds = std::ssize(std::set(items.begin(), items.end()));
        // Turns are checked over the whole bags that fit into one round of all kinds. With 7 kinds
        // and 2 in each bag, 7 - 7 % 2 = 6, so the first 6 things must all differ; the seventh
        // shares its bag with the start of the next round.
        const auto firstBags = kinds - kinds % (std::ssize(items) / Bags);
        // Something has to have come twice, or the check below would say nothing about turns.
        EXPECT_LT(kinds, std::ssize(items));
        EXPECT_EQ(std::ssize(std::set(items.begin(), items.begin() + firstBags)), firstBags) << NameOf(rarity);
      }
    }
}

TEST(Chests, BagsAreFullWhateverIsUnlocked) {
  SteppedEngine engine;
  // Makes weapons with ids in a row from `first`; a count of 0 stands for a rarity with nothing
  // unlocked. The starts 100, 200, 300 and 400 lie far enough apart for the 30 at most that a row
  // asks for.
  const auto some = [](int first, int count) {
    EquipmentPool pool;
    for (int i = 0; i < count; ++i) pool.push_back({.Id = first + i, .RewardType = RewardType::Weapon});
    return pool;
  };
  struct Row {
    const char* name;
    int commons, uncommons, rares, epics;
    ChestRollConfig config;
    std::vector<int> found;  // by rarity
  };
  // What is missing from 25 in each sum is stones: 11 + 4 + 2 + 1 = 18 items leave 7. Commons fill
  // all 18 places when they are alone, while a single rare item comes once in a bag and is not
  // repeated to fill it. Guarantees stop at the room there is: 24 + 1 = 25, with no stones at all.
  const Row rows[] = {
      {"plenty", 9, 9, 9, 9, {}, {11, 4, 2, 1}},
      {"nothing common", 0, 9, 9, 9, {}, {0, 0, 2, 1}},
      {"only common", 9, 0, 0, 0, {}, {18, 0, 0, 0}},
      {"nothing but one rare item", 0, 0, 1, 0, {}, {0, 0, 1, 0}},
      {"nothing at all", 0, 0, 0, 0, {}, {0, 0, 0, 0}},
      {"all of it guaranteed", 9, 9, 30, 30, {.GuaranteedRareCount = 8, .EpicGuaranteedCount = 5}, {0, 0, 20, 5}},
      {"more guaranteed than there is room", 9, 9, 30, 9, {.GuaranteedRareCount = 90}, {0, 0, 24, 1}},
      {"without order", 9, 9, 9, 9, {.UsePacing = false}, {11, 4, 2, 1}},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.name);
    // Both last for the 20 bags of a row and start empty for the next one.
    std::vector<int> rareHistory, epicHistory;
    for (int bag = 0; bag < 20; ++bag) {
      const auto results =
          ChestRollGenerator::GeneratePool(row.config, some(100, row.commons), some(200, row.uncommons),
                                           some(300, row.rares), some(400, row.epics), rareHistory, epicHistory, true);
      EXPECT_EQ(results.size(), 25u);
      std::vector<int> found(4);
      for (const ChestRollResult& result : results)
        if (IsItem(result)) ++found[static_cast<size_t>(result.Rarity)];
      EXPECT_EQ(found, row.found);
    }
  }
}

// ---- a player who opens some ----

namespace {

// Round numbers keep the sums below simple: a chest costs 50 gems, its bag holds 10, and 4 of
// those are common items.
constexpr const char* Shelf = R"({
  "WeaponConfigs": [{"Id": 111, "WeaponType": "Sword"}, {"Id": 112, "WeaponType": "Sword", "Rarity": "Uncommon"}, {"Id": 113, "WeaponType": "Sword", "Rarity": "Rare"}],
  "MapConfigData": {"Maps": [{"MapId": 1, "EquipmentUnlockData": {"UnlockedWeaponTypes": ["Sword"]}}]},
  "ChestRollConfig": {},
  "ChestDataSO": {"ChestDataList": [{"ChestID": 1, "GemCost": 50, "RarityRates": [{"Rarity": "Common", "Rate": 0.4}]}]}})";

struct ChestPlayer : testing::Test {
  ChestPlayer() { Begin(); }
  // Needed after each restart too, as the roll system and the map have to be set before a chest is
  // opened.
  void Begin() {
    DataManager::InitChestRollSystem();
    game.Player().MapStage = 1;
  }
  // Saved and given a frame to get there, so that a kill later in the test falls back to this
  // state. Gems are set, while chests are added to those already owned.
  void Own(int gems, int chests) {
    game.Player().Gem = gems;
    DataManager::AddOwnedChest(1, chests);
    Start(DataManager::SavePlayerDataImmediately());
    game.Frame();
  }
  void EndGame(PlayerGame::Ending ending) {
    game.Restart(ending);
    Begin();
  }
  const ChestData& Chest() { return *Config().ChestDataSO->GetChestDataByID(1); }
  int Left() { return DataManager::ChestRollManager->GetRemainingRollCount(1); }
  int Weapons() { return static_cast<int>(game.Player().OwnedWeapons.size()); }
  static int CountWeapons(const std::vector<RewardItem>& rewards) {
    return static_cast<int>(std::ranges::count(rewards, RewardType::Weapon, &RewardItem::RewardType));
  }
  PlayerGame game{Shelf};
};

}  // namespace

TEST_F(ChestPlayer, PaysWithOwnedChestsOrElseWithGems) {
  Own(1000, 12);
  struct Row {
    int count, gems, chests, found;
  };
  // Each row goes on from the one before. With 12 chests, ten are taken from those and the gems
  // stay. With 2 left, the next ten are paid wholly with gems, 10 * 50 = 500, and the 2 stay: the
  // two ways are not mixed. The last row would need 500 of 450 gems, so nothing is opened or
  // taken.
  for (const Row& row : {Row{10, 1000, 2, 10}, Row{10, 500, 2, 10}, Row{1, 500, 1, 1}, Row{1, 500, 0, 1},
                         Row{1, 450, 0, 1}, Row{10, 450, 0, 0}}) {
    EXPECT_EQ(std::ssize(BuyChests(Chest(), row.count)), row.found);
    EXPECT_EQ(game.Player().Gem, row.gems);
    EXPECT_EQ(DataManager::GetOwnedChestCount(1), row.chests);
  }
}

TEST_F(ChestPlayer, WhatWasSeenIsPaidAndKeptWhenTheGameIsKilled) {
  Own(1000, 0);
  const int before = Weapons();
  const int found = CountWeapons(BuyChests(Chest(), 3));
  game.Frame();  // its picture is drawn at the end of this frame at the earliest
  EndGame(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 850);
  EXPECT_EQ(Weapons(), before + found);
  EXPECT_EQ(Left(), 7);
}

// Nobody rolls again by it either: the same waits in the bag.
TEST_F(ChestPlayer, WhoIsKilledInTheMomentHasPaidAndReceivedOrNeither) {
  constexpr int AllChanges = 13;
  for (const int opened : {0, 4})
    for (int changes = 0; changes < AllChanges; ++changes) {
      SCOPED_TRACE(Format("{0} changes of files, {1} of the bag gone", changes, opened));
      Own(1000, 0);
      // Drops the old bag, so that each pass starts with a new one of which 0 or 4 are gone,
      // leaving 10 or 6.
      DataManager::ChestRollManager->Initialize(nullptr);
      if (opened) DataManager::ChestRollManager->RollBatch(1, opened);
      game.Run(1);
      const int left = Left(), weapons = Weapons();
      // Lets the first `changes` writes through and fails those after them: with 2, the third
      // throws. Counting starts only here, so what was written before is not part of it.
      game.Disk().onChange = [&, done = 0](std::string_view, const std::string&) mutable {
        if (done++ >= changes) throw std::runtime_error("the phone is off");
      };
      const std::vector<RewardItem> found = BuyChests(Chest(), 3);
      game.Run(0.5);
      // Killed before the disk works again; otherwise the old run could still finish its save, and
      // the broken moment would not be tested.
      game.Kill();
      game.Disk().onChange = {};
      EndGame(PlayerGame::Ending::Killed);
      game.TakeProblems();
      // The gems tell which of the two outcomes it was, and weapons and bag must then agree with
      // it.
      const bool isPaid = game.Player().Gem == 850;
      EXPECT_TRUE(isPaid || game.Player().Gem == 1000);
      EXPECT_EQ(Weapons(), weapons + (isPaid ? CountWeapons(found) : 0));
      EXPECT_EQ(Left(), left - (isPaid ? 3 : 0));
      // With fewer than two changes through, nothing is asked about what the next bag holds.
      if (!isPaid && changes > 1) {
        EXPECT_EQ(BuyChests(Chest(), 3), found);
      }
    }
}

TEST_F(ChestPlayer, BagsGoOnOverRuns) {
  Own(0, 30);
  ChestRollManager& rolls = *DataManager::ChestRollManager;
  EXPECT_FALSE(rolls.HasRemainingRolls(1));
  rolls.RollBatch(1, 8);
  // Index 8 is the ninth, as 8 are gone. The test neither saves nor runs a frame between that
  // batch and the kill.
  const auto next = ToBinary(*rolls.GetSaveData()->GetState(1)->CurrentPool[8]);
  EndGame(PlayerGame::Ending::Killed);
  EXPECT_EQ(ToBinary(*DataManager::ChestRollManager->RollOne(1)), next);
  const std::vector<RewardItem> found = OpenOwnedChests(Chest(), 10);  // one from this bag, nine from the next
  EXPECT_EQ(Left(), 1);
  const auto stones = std::ranges::find(found, RewardType::UpgradeStone, &RewardItem::RewardType);
  ASSERT_NE(stones, found.end());
  EXPECT_EQ(stones->Rarity, Rarity::Rare) << "as they are rolled";
  EXPECT_FALSE(DataManager::ChestRollManager->RollOne(7));
}

// From an older game, or about items that have left it since.
TEST_F(ChestPlayer, OddBagsStillPay) {
  // The first two entries cannot be given out: one is null, and item 999 is not on the shelf. So
  // the roll has to start from an index below 0, pass over both and find the 44 stones; the ten
  // after it need a new bag.
  ChestRollState odd{.ChestId = 1, .NextRollIndex = -3};
  odd.CurrentPool = {nullptr, ChestRollResult{.RewardType = RewardType::Weapon, .ItemId = 999, .Quantity = 1},
                     ChestRollResult{.RewardType = RewardType::UpgradeStone, .Quantity = 44}};
  odd.RareHistory = {}, odd.EpicHistory = {};
  ChestRollSaveData save;
  save.SetState(odd);
  DataManager::ChestRollManager->Initialize(save);
  EXPECT_EQ(DataManager::ChestRollManager->RollOne(1)->Quantity, 44);
  EXPECT_EQ(DataManager::ChestRollManager->RollBatch(1, 10).size(), 10u);
}

// Chests that quests pay with: opened one kind after the other, or later in the shop.
#include "core/game_mode.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "progression/quests/quest_chest_chain_handler.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;

namespace {

constexpr auto Opening = LayerType::OpenChest, Found = LayerType::Reward;

struct ChestChain : ScreenGame {
  // The roll has a single weapon to choose from, so what a chest gives can be counted in weapons.
  // Kinds 1 and 2 are listed here; an id outside the list, such as 9, yields nothing to open.
  ChestChain()
      : ScreenGame(R"({
    "WeaponConfigs": [{"Id": 111, "WeaponType": "Sword"}],
    "MapConfigData": {"Maps": [{"MapId": 1, "EquipmentUnlockData": {"UnlockedWeaponTypes": ["Sword"]}}]},
    "ChestRollConfig": {}, "ChestDataSO": {"ChestDataList": [{"ChestID": 1, "ChestInfoTextI2": "ui_chest_left"}, {"ChestID": 2, "ChestType": "Gold"}]}})") {
    Begin();
  }
  void Begin() {
    game.Player().MapStage = 1;
    DataManager::InitChestRollSystem();
    OpenScreens();
  }
  static RewardItem Chest(int id, float count) {
    return {.RewardType = RewardType::Chest, .ItemId = id, .Quantity = count};
  }
  // What a quest does: it pays, and shows what it paid.
  void Pay(const std::vector<RewardItem>& rewards) {
    // Claiming makes the chests the player's own before the handler opens them. A chain that is
    // started without it needs AddOwnedChest first, as in the last test.
    DataManager::ClaimRewards(rewards, "quest");
    QuestChestChainHandler::ShowRewards(rewards, "quest");
  }
  // Counts the weapons gained since the fixture was built, one for each opened chest. The starting
  // number outlives a Restart, so the count still holds after a kill.
  int Opened() { return static_cast<int>(game.Player().OwnedWeapons.size()) - first_; }
  void SeeAll() {
    while (IsOpen(Opening)) Touch(Opening, "Touch");
    Touch(Found, "Panel/Ok");
  }

 private:
  int first_ = static_cast<int>(game.Player().OwnedWeapons.size());
};

}  // namespace

TEST_F(ChestChain, EachKindOpensAfterWhatCameBefore) {
  // The gems are shown first, then both chests of kind 1 together, then kind 2: 2 weapons after
  // the first step, 3 at the end, and id 9 adds none.
  Pay({{.RewardType = RewardType::Gem, .Quantity = 5}, Chest(1, 1), Chest(9, 1), Chest(2, 1), Chest(1, 1)});
  EXPECT_FALSE(IsOpen(Opening));
  Touch(Found, "Panel/Ok");
  EXPECT_EQ(TextAt(Opening, "Touch/Foot/Left/Label"), "2");
  // Both weapons are owned as soon as the page is up, before a touch reveals them.
  EXPECT_EQ(Opened(), 2);
  SeeAll();
  EXPECT_TRUE(IsOpen(Opening));
  SeeAll();
  EXPECT_EQ(Opened(), 3);
  EXPECT_FALSE(IsOpen(Opening) || IsOpen(Found));
  EXPECT_EQ(DataManager::GetOwnedChestCount(1) + DataManager::GetOwnedChestCount(2), 0);
}

TEST_F(ChestChain, TheShopBelowCountsThemToo) {
  constexpr auto Left = "Panel/Page/Chests/List/Viewport/Content/Chest/Picture/Left/Text";
  Layers().ShowShopLayer();
  EXPECT_EQ(TextAt(LayerType::Shop, Left), "Until the next batch: 10");
  Pay({Chest(1, 2)});
  SeeAll();
  EXPECT_EQ(TextAt(LayerType::Shop, Left), "Until the next batch: 8");
}

// Whose way in closes all pages.
TEST_F(ChestChain, WaitsWhileThePlayerIsInAGameMode) {
  struct Modes : GameMode {
    using GameMode::SetBusy;
  };
  const RewardItem gems{.RewardType = RewardType::Gem, .Quantity = 5};
  Pay({gems, Chest(1, 1)});
  // Closing the gem page does not start the chest while the mode is busy. Once it is over, closing
  // another reward page sets the waiting chain going.
  Modes::SetBusy(true);
  Layers().HideLayer(Found);
  EXPECT_FALSE(IsOpen(Opening));
  Modes::SetBusy(false);
  Layers().ShowRewardLayer({gems});
  Touch(Found, "Panel/Ok");
  EXPECT_TRUE(IsOpen(Opening));
}

TEST_F(ChestChain, WhatIsStillShutWhenTheGameIsKilledWaitsInTheShop) {
  Pay({Chest(1, 1), Chest(2, 1)});
  // Kind 1 counts as opened once its page is up, so the kill leaves 1 weapon gained and kind 2
  // still owned.
  ASSERT_TRUE(IsOpen(Opening));
  game.Frame();
  game.Restart(PlayerGame::Ending::Killed);
  Begin();
  EXPECT_EQ(Opened(), 1);
  EXPECT_EQ(DataManager::GetOwnedChestCount(1), 0);
  EXPECT_EQ(DataManager::GetOwnedChestCount(2), 1);
}

TEST_F(ChestChain, TellsOnceThatItIsOver) {
  QuestChestChainHandler chain;
  int ends = 0;
  const auto count = [&ends] { ++ends; };
  // Gems alone end the chain within this call, whereas the chest below keeps it active until its
  // pages are closed.
  chain.StartChain({{.RewardType = RewardType::Gem, .Quantity = 5}}, "quest", true, count);
  EXPECT_EQ(ends, 1);
  DataManager::AddOwnedChest(1);
  chain.StartChain({Chest(1, 1)}, "quest", false, count);
  EXPECT_TRUE(chain.IsActive());
  SeeAll();
  EXPECT_FALSE(chain.IsActive());
  EXPECT_EQ(ends, 2);
}

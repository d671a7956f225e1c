// What holds for every button that takes something from the player.
#include "ui/widgets/price_button.h"

#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;

namespace {

// One price for each thing sold: a chest for 50 gems, a revival for 20, a tower ticket for 4. The
// player begins with 1000 gems, so the sum that is left tells which price was taken, if any.
struct Prices : ScreenGame {
  Prices()
      : ScreenGame(R"({
    "WeaponConfigs": [{"Id": 1, "Name": "Twig", "WeaponType": "Sword"}, {"Id": 2, "Name": "Stick", "WeaponType": "Sword", "Rarity": "Uncommon"}],
    "MapConfigData": {"Maps": [{"MapId": 1, "EquipmentUnlockData": {"UnlockedWeaponTypes": ["Sword"]}}]},
    "SlotUpgradeConfig": {"BaseCostLevel2": 10, "R_Parameter": 1}, "ChestRollConfig": {},
    "ChestDataSO": {"ChestDataList": [{"ChestID": 1, "GemCost": 50, "RarityRates": [{"Rarity": "Common", "Rate": 1}]}]},
    "PlayerRespawnConfig": {"delayRespawn": 3, "gemCostForRevive": 20},
    "TowerClimbingConfig": {"TicketConfig": {"GemCostPerTicket": 4, "MaxRewardAdsPerDay": 1}}})") {
    game.Player().MapStage = 1;
    game.Player().Gem = 1000;
    DataManager::InitChestRollSystem();
    OpenScreens();
  }
  void ApplyBalance(const char* document) {
    ConfigHolder::Instance()->ApplyRemoteData(FromJson<GameConfigWrapper>(document));
  }
  // Goes through the window to a point, without the second that Touch waits beforehand, so a test
  // can decide for itself how long a button has been in sight.
  void TapAt(Vector2 place) {
    Window::Touched()({TouchEvent::Phase::Pressed, 0, place});
    Window::Touched()({TouchEvent::Phase::Released, 0, place});
    game.Frame();
  }
};

constexpr auto One = "Panel/Page/Chests/List/Viewport/Content/Chest/One";

}  // namespace

TEST_F(Prices, NewBalanceTakesNoMoreThanWasSeen) {
  Layers().ShowBuyTicketLayer(RewardType::TowerTicket);
  ApplyBalance(R"({"TowerClimbingConfig": {"TicketConfig": {"GemCostPerTicket": 40}}})");
  // Five tickets at the 4 gems shown cost 20, which leaves 980. At the new price of 40 they would
  // have cost 200.
  Touch(LayerType::BuyTicket, "Panel/Five/Buy");
  EXPECT_EQ(game.Player().Gem, 980);

  DataManager::TryOwnWeapon(1, "test");
  const OwnedItem twig = DataManager::GetOwnedEquipments().back();
  DataManager::OnEquip(twig->InstanceID, 1);
  game.Player().UpgradeStone = 500;
  Layers().ShowInventoryEquipmentPopupLayer(*twig, true, 1, true);
  constexpr auto Popup = LayerType::InventoryEquipment;
  ApplyBalance(R"({"SlotUpgradeConfig": {"BaseCostLevel2": 100, "R_Parameter": 1}})");
  // The first touch after the change leaves all 500 stones and brings the new price into view. The
  // second one pays the 100.
  Touch(Popup, "Panel/Actions/Upgrade");
  EXPECT_EQ(game.Player().UpgradeStone, 500) << "that price is seen only now";
  EXPECT_EQ(TextAt(Popup, "Panel/Actions/Upgrade/Price/Amount"), "500/100");
  Touch(Popup, "Panel/Actions/Upgrade");
  EXPECT_EQ(game.Player().UpgradeStone, 400);

  game.Player().UpgradeStone = 10'000;
  // With R_Parameter at 1 each level costs 100 here, so ten taps 0.1 seconds apart take 1,000. If
  // a wait followed each purchase, some of these taps would be lost.
  for (int i = 0; i < 10; ++i) Tap(Part(Popup, "Panel/Actions/Upgrade")), game.Run(0.1);
  EXPECT_EQ(game.Player().UpgradeStone, 9'000) << "who wants ten levels needn't wait for any";
}

TEST_F(Prices, AScreenThatComesOrGoesByItselfSellsNothingAtOnce) {
  Layers().ShowShopLayer();
  game.Run(1);
  // Taken while nothing covers the shop, since the same point is tapped again once the revive
  // screen has gone.
  const Vector2 chest = Finger::MiddleOf(*Part(LayerType::Shop, One));
  Layers().ShowReviveLayer(3);
  const auto life = [] { return Finger::MiddleOf(*Part(LayerType::Revive, "Panel/Buttons/Gem")); };
  game.Run(0.5);
  // The screen has been up for half a second. A revival would have left 980.
  TapAt(life());
  EXPECT_EQ(game.Player().Gem, 1000);
  ASSERT_TRUE(game.RunUntil([] { return !IsOpen(LayerType::Revive); }, 4));
  // The revive screen closes without a touch. A tap 0.3 seconds later buys nothing, one about 0.9
  // seconds later pays 50.
  game.Run(0.3);
  TapAt(chest);
  EXPECT_EQ(game.Player().Gem, 1000) << "who wanted to live on buys no chest";
  game.Run(0.6);
  TapAt(chest);
  EXPECT_EQ(game.Player().Gem, 950);
}

TEST_F(Prices, WhatIsPaidWithSomethingElseThanBeforeIsSeenFirst) {
  // This chest is opened first and costs no gems; afterwards the same button asks for 50.
  DataManager::AddOwnedChest(1, 1);
  Layers().ShowShopLayer();
  Touch(LayerType::Shop, One);
  const Vector2 place = Finger::MiddleOf(*Part(LayerType::Shop, One));
  while (!IsOpen(LayerType::Reward)) TapAt(place), game.Run(0.4);
  TapAt(Finger::MiddleOf(*Part(LayerType::Reward, "Panel/Ok")));
  ASSERT_FALSE(IsOpen(LayerType::Reward));
  game.Run(0.5);
  // Half a second after the reward has gone the tap is still refused. The next one, another half
  // second on, buys.
  TapAt(place);
  EXPECT_EQ(game.Player().Gem, 1000);
  game.Run(0.5);
  TapAt(place);
  EXPECT_EQ(game.Player().Gem, 950);
}

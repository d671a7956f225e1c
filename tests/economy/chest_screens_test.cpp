// The shop's chests, by touches: paying, opening, and seeing what came out.
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "core/game_events.h"
#include "kinds/tutorial_type.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"
#include "ui/items/reward_group_ui.h"

using namespace game;

namespace {

// Buys chests in the shop, opens them and compares what the opening and the closing list show with
// what the player owns. A purchase goes through three layers: the shop takes the payment, the
// opening reveals the finds one by one, and the reward layer lists them all. The finds belong to
// the player as soon as he has paid, so the tests can check them before anything is revealed. The
// fixture sets up one chest at 50 gems, with a batch of 10 and a first gift.
constexpr auto Shop = LayerType::Shop, Opening = LayerType::OpenChest, Found = LayerType::Reward;
constexpr auto First = "Panel/Page/Chests/List/Viewport/Content/Chest";

// On map 1 only swords are unlocked, so the bow 211 can be told apart as the gift. The roll system
// is started after the map is set and before the screens that show its counts.
struct ChestShop : ScreenGame {
  ChestShop()
      : ScreenGame(R"({
    "WeaponConfigs": [{"Id": 111, "Name": "Twig", "WeaponType": "Sword"}, {"Id": 112, "Name": "Stick", "WeaponType": "Sword", "Rarity": "Uncommon"},
      {"Id": 113, "Name": "Branch", "WeaponType": "Sword", "Rarity": "Rare"}, {"Id": 211, "Name": "Bow", "WeaponType": "Bow"}],
    "MapConfigData": {"Maps": [{"MapId": 1, "EquipmentUnlockData": {"UnlockedWeaponTypes": ["Sword"]}}]},
    "ChestRollConfig": {},
    "ChestDataSO": {"ChestDataList": [
      {"ChestID": 1, "GemCost": 50, "ChestDescription": "chest_1_text", "ChestInfoTextI2": "ui_chest_left",
       "RarityRates": [{"Rarity": "Common", "Rate": 0.4}],
       "FirstGift": [{"RewardType": "Weapon", "ItemId": 211, "Quantity": 1}]}]}})") {
    game.Player().MapStage = 1;
    DataManager::InitChestRollSystem();
    OpenScreens();
  }
  static std::string On(std::string_view part) { return Format("{0}/{1}", First, part); }
  void Buy(std::string_view button) { Touch(Shop, On(button)); }
  int Owned() { return static_cast<int>(game.Player().OwnedWeapons.size()); }
  // Counts the items on the reward layer, so it is of use only once the opening is over.
  static size_t Listed() {
    size_t count = 0;
    for (const auto& cell : Layers().GetLayer(Found)->Owner().GetAllInChildren<RewardItemUI>()) count += !!cell;
    return count;
  }
};

}  // namespace

TEST_F(ChestShop, OneChestIsPaidOpenedAndListed) {
  game.Player().Gem = 60;
  const int owned = Owned();
  Layers().ShowShopLayer();
  EXPECT_EQ(TextAt(Shop, On("One/Price/Amount")), "50");
  EXPECT_EQ(TextAt(Shop, On("Picture/Left/Text")), "Until the next batch: 10");
  EXPECT_EQ(TextAt(Shop, On("Description")), "Everyday gear. One in ten: Rare.");
  Buy("Info");
  constexpr auto Rarest = "Panel/List/Viewport/Content/First";
  EXPECT_EQ(TextAt(LayerType::DropRateLayer, Format("{0}/Overall", Rarest)), "Overall: 10%");
  EXPECT_EQ(TextAt(LayerType::DropRateLayer, Format("{0}/Items/Item/Rate", Rarest)), "10%");
  EXPECT_THAT(TextAt(LayerType::DropRateLayer, "Panel/Note"),
              testing::StartsWith("These are the odds of a whole batch of 10."));
  Touch(LayerType::DropRateLayer, "Panel/CloseButton");
  Buy("One");
  ASSERT_TRUE(IsOpen(Opening));
  EXPECT_EQ(game.Player().Gem, 10);
  EXPECT_EQ(Owned(), owned + 1);  // the first ones are never stones
  EXPECT_FALSE(IsShown(Opening, "Reward"));
  // Nothing has been revealed yet, so this tap must neither skip the find nor close the layer.
  Tap(Part(Opening, "Touch"));  // too early
  game.Run(0.5);
  ASSERT_TRUE(IsShown(Opening, "Reward"));
  // The newest weapon owned is what the opening has to show, since it was handed over with the
  // payment.
  const int found = game.Player().OwnedWeapons.back()->EquipmentId;
  EXPECT_EQ(TextAt(Opening, "Reward/Name"), Config().GetWeaponConfig(found)->Name);
  EXPECT_EQ(TextAt(Opening, "Touch/Foot/Left/Label"), "0");
  Touch(Opening, "Touch");
  EXPECT_FALSE(IsOpen(Opening));
  EXPECT_EQ(Listed(), 1u);
  Touch(Found, "Panel/Ok");
  EXPECT_EQ(TextAt(Shop, On("Picture/Left/Text")), "Until the next batch: 9");

  Buy("One");  // 10 gems are not enough
  EXPECT_FALSE(IsOpen(Opening));
  // The chest costs 50 and 10 gems are there, so 40 are asked for.
  EXPECT_EQ(TextAt(LayerType::ResourceSource, "Panel/Resource/Item/Count"), "40") << "as many are missing";
  EXPECT_EQ(game.Player().Gem, 10);
}

TEST_F(ChestShop, WhoSkipsTheRestStillSeesAllOfIt) {
  // Owned chests pay before gems do, and the price then reads as owned over needed.
  DataManager::AddOwnedChest(1, 12);
  Layers().ShowShopLayer();
  EXPECT_EQ(TextAt(Shop, On("One/Price/Amount")), "12/1");
  EXPECT_EQ(TextAt(Shop, On("Ten/Price/Amount")), "12/10");
  Buy("Ten");
  EXPECT_EQ(TextAt(Opening, "Touch/Foot/Left/Label"), "10");
  game.Run(0.5);
  EXPECT_EQ(TextAt(Opening, "Touch/Foot/Left/Label"), "9");
  Touch(Opening, "Touch");
  Touch(Opening, "Touch");
  game.Run(0.5);
  EXPECT_EQ(TextAt(Opening, "Touch/Foot/Left/Label"), "7");
  Touch(Opening, "Touch/Foot/Skip");
  // Only some of the ten were looked at before the skip, and the list still holds all of them.
  EXPECT_EQ(Listed(), 10u);
  Touch(Found, "Panel/Ok");
  EXPECT_EQ(TextAt(Shop, On("One/Price/Amount")), "2/1");
  // Two owned chests still pay for one but not for ten, so the price of ten falls back to gems: 10
  // * 50 = 500.
  EXPECT_EQ(TextAt(Shop, On("Ten/Price/Amount")), "500");
}

TEST_F(ChestShop, HasteSkipsNothingRare) {
  const auto find = [](int id) { return RewardItem{.RewardType = RewardType::Weapon, .ItemId = id, .Quantity = 1}; };
  Layers().ShowOpenChestLayer({find(113), find(111)}, false);
  game.Run(0.45);
  // A rare find takes two taps when one is in a hurry: the first only uncovers it, the second goes
  // on. The common one after it shows by itself in the same 0.45 seconds and needs one.
  Tap(Part(Opening, "Touch"));  // still a shadow: now it is seen
  game.Frame();
  EXPECT_TRUE(IsShown(Opening, "Reward"));
  EXPECT_EQ(TextAt(Opening, "Reward/Name"), "Branch");
  Tap(Part(Opening, "Touch"));
  EXPECT_FALSE(IsShown(Opening, "Reward"));
  game.Run(0.45);
  EXPECT_EQ(TextAt(Opening, "Reward/Name"), "Twig");
  Tap(Part(Opening, "Touch"));  // nothing is made of that one
  EXPECT_FALSE(IsOpen(Opening));

  // Rare as well, but stones are already uncovered at this point, so a single tap closes the
  // layer.
  Layers().ShowOpenChestLayer({{.RewardType = RewardType::UpgradeStone, .Quantity = 100, .Rarity = Rarity::Rare}},
                              false);
  game.Run(0.45);
  EXPECT_EQ(TextAt(Opening, "Reward/Rank/Label"), "Rare");
  Tap(Part(Opening, "Touch"));
  EXPECT_FALSE(IsOpen(Opening)) << "stones are no surprise";
}

TEST_F(ChestShop, TheFirstChestIsAGiftOnce) {
  game.Player().Gem = 100;
  const int owned = Owned();
  Layers().ShowShopLayer();
  Layers().ShowTutorial(TutorialType::TutOpenChest);
  EXPECT_EQ(TextAt(Shop, On("One/Price/Amount")), "Free");
  Buy("One");
  EXPECT_TRUE(IsOpen(Opening));
  // The gift is the bow, although this map has not unlocked bows.
  EXPECT_EQ(game.Player().OwnedWeapons.back()->EquipmentId, 211);
  EXPECT_EQ(Owned(), owned + 1);
  EXPECT_EQ(TextAt(Shop, On("One/Price/Amount")), "50");
  // The gift does not count towards the batch: 10 remain, where a paid chest leaves 9.
  EXPECT_EQ(DataManager::ChestRollManager->GetRemainingRollCount(1), 10);
  EXPECT_EQ(game.Player().Gem, 100);
}

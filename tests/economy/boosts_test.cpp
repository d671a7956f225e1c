// The shop's boosts, by touches: free once a day, then for a ticket, then for gems.
#include "core/game_events.h"
#include "engine/screen/toggle.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"
#include "tests/support/shelf.h"
#include "ui/lists/advanced_recycler_scroll.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Sells stat boosts and upgrade stones through the shop's screen and checks prices, amounts,
// tickets, gems and the place where the list opens. The fixture's configuration gives the base
// amounts, which the map and the kind of offer then scale. Open shows the tab, Rows turns the
// visible cells into lines of text to compare, and Buy and Press tap the offer that shows a given
// amount. The difference between those two matters: Buy waits first, while Press is the hasty
// second tap that must have no effect.
constexpr auto Shop = LayerType::Shop;

// Amounts are cut to whole numbers. The free offer of a 39 boost is a tenth, 3.9, and shows +3;
// the ticket's is half, 19.5, and shows +19. The 84 has no free offer and keeps its price of 99
// gems.
struct Boosts : ScreenGame {
  Boosts()
      : ScreenGame(R"({
    "CombatGlobalAttribute": {"ShopStatA": 1, "ShopStatK": 1, "ShopStatC": 1, "ShopUpgradeScrollMultiplier": 0.25},
    "StatTypeNameSo": {"StatTypeNames": [{"StatType": "MaxHealth", "Name": "ui_stat_max_health"}, {"StatType": "SlashAttack", "Name": "ui_stat_slash_dmg"}, {"StatType": "HealthRegen", "Name": "ui_stat_health_regen"},
      {"StatType": "MagicAttack", "Name": "ui_stat_magic_dmg"}, {"StatType": "PierceDefense", "Name": "ui_stat_pierce_def"}]},
    "FreeShopStatConfigSO": {"Data": {"freeRewardMultiplier": 0.1, "adsRewardMultiplier": 0.5}},
    "MapConfigData": {"Maps": [{"MapId": 1, "StatsUnlocked": ["MaxHealth", "SlashAttack"]},
      {"MapId": 2, "WeakenDamageType": ["Slash"], "StatsUnlocked": ["MaxHealth", "MagicAttack", "SlashAttack", "PierceDefense"]}]},
    "ChestDataSO": {"ChestDataList": [{"ChestID": 1}, {"ChestID": 2}]},
    "StatProductList": [
      {"PackID": 1, "RealPrice": 49, "Reward": {"RewardType": "MaxHealth", "Quantity": 39}, "IsDailyFree": true},
      {"PackID": 2, "RealPrice": 99, "Reward": {"RewardType": "MaxHealth", "Quantity": 84}},
      {"PackID": 3, "RealPrice": 9, "Reward": {"RewardType": "SlashAttack", "Quantity": 1.4}},
      {"PackID": 7, "RealPrice": 9, "Reward": {"RewardType": "HealthRegen", "Quantity": 0.6}},
      {"PackID": 4, "RealPrice": 9, "Reward": {"RewardType": "MagicAttack", "Quantity": 10}},
      {"PackID": 5, "RealPrice": 9, "Reward": {"RewardType": "PierceDefense", "Quantity": 10}},
      {"PackID": 6, "RealPrice": 49, "Reward": {"RewardType": "UpgradeStone", "Quantity": 40}, "IsDailyFree": true}]})") {
    // The map decides which stats are sold and how much they add, so it is set before the screens
    // open.
    game.Player().MapStage = 1;
    OpenScreens();
  }
  void Open() {
    Layers().ShowShopLayer();
    Touch(Shop, "Panel/Tabs/Stats");
    game.Run(0.5);
  }
  // "Health: +3 Free, +84 99", from the top.
  static std::vector<std::string> Rows() {
    std::vector<std::pair<float, std::string>> rows;
    for (const auto& cell : Part(Shop, List)->Children()) {
      // Cells that are switched off are not on screen, and their texts must not get into the
      // result.
      if (!cell->IsActive()) continue;
      // Only offers have a part called Small; a heading has its text under Cloth instead.
      const bool isRow = !!cell->FindChild("Small");
      const auto name = isRow ? cell->FindChild("Name") : cell->FindChild("Cloth/Text");
      // An offer without a name gets no label, and this is why the lines for stones begin with a
      // space.
      std::string text = isRow && name ? TextOf(*name) + ":" : name ? TextOf(*name) : "";
      for (const char* const size : {"Small", "Middle", "Large"})
        if (isRow && cell->FindChild(size)->IsActive()) text += " " + Offer(*cell->FindChild(size));
      // The order of the children need not be the order on screen. Heights fall from the top down,
      // so with the sign turned 0 and -120 become 0 and 120 and sort from the top.
      rows.emplace_back(-cell->Get<RectTransform>()->AnchoredPosition().y, text);
    }
    std::ranges::sort(rows);
    std::vector<std::string> texts;
    for (const auto& [y, text] : rows) texts.push_back(text);
    return texts;
  }
  void Buy(std::string_view value) {
    // A tap soon after a purchase is ignored, so a purchase that is meant has to wait this long.
    game.Run(0.9);
    Press(value);
  }
  void Press(std::string_view value) {
    for (const auto& text : Part(Shop, List)->GetAllInChildren<Text>()) {
      if (text->GetText() != value) continue;
      // The amount lies in Plate/Value, so two steps up lead to the boost that owns the Buy
      // button.
      const Ref<SceneObject> boost = text->Owner().Parent()->Parent();
      Tap(boost->FindChild("Buy"));
      return game.Frame();
    }
    ADD_FAILURE() << "nothing adds " << value;
  }

 private:
  static constexpr auto List = "Panel/Page/Boosts/List/Viewport/Content";
  static std::string TextOf(SceneObject& part) { return part.Get<Text>()->GetText(); }
  static std::string Offer(SceneObject& boost) {
    // The price text alone would not tell 1 ticket from 1 gem; the colour of the button does.
    const bool isForTicket = boost.FindChild("Buy")->Get<Image>()->GetSprite() == Sprite::Load("button_blue");
    return TextOf(*boost.FindChild("Plate/Value")) + (isForTicket ? " for ticket " : " for ") +
           TextOf(*boost.FindChild("Buy/Price/Amount"));
  }
};

}  // namespace

TEST_F(Boosts, GrowWithTheMapsAndAreSoldWhenTheyAddSomething) {
  Open();
  // Health regeneration would add 0.6 here, which is cut to 0, so it is not offered. On map 2 it
  // doubles to 1.2 and appears as +1.
  EXPECT_THAT(Rows(), ElementsAre("Attack", "Slash attack: +1 for 9", "Health", "Health: +3 for Free +84 for 99",
                                  "Upgrade stones", " +4 for Free"));
  game.Player().MapStage = 2;  // doubles all but stones, and slashes, which it weakens
  GameEvents::OnMapDataChanged(2);
  game.Frame();
  // Twice 39 is 78, and a tenth of that shows as +7. Slash stays at 1.4 and shows +1, where
  // doubling would have made it +2. The stones are now too far down to have a cell until the list
  // is scrolled to them.
  EXPECT_THAT(Rows(), ElementsAre("Attack", "Magic attack: +20 for 9", "Slash attack: +1 for 9", "Defence",
                                  "Pierce defence: +20 for 9", "Health", "Health: +7 for Free +168 for 99",
                                  "Health regeneration: +1 for 9"));
  GameEvents::GoToHpTab();
  game.Run(0.5);
  EXPECT_EQ(Rows().back(), " +2 for Free");
}

TEST_F(Boosts, AreFreeOnceADayThenForATicketThenForGems) {
  game.Player().Gem = 60;
  game.Hear(GameEvents::OnFreeShopStatClaimed, "free boost");
  Open();
  EXPECT_TRUE(IsShown(Shop, "Panel/Tabs/Stats/Badge"));
  Buy("+3");
  EXPECT_EQ(DataManager::GetPlayerStat(StatType::MaxHealth), 3);
  EXPECT_TRUE(IsOpen(LayerType::StatChange));
  EXPECT_THAT(game.TakeHeard(), ElementsAre("free boost"));

  Buy("+4");  // stones are shown, and are no boost for quests
  EXPECT_EQ(game.Player().UpgradeStone, 4);
  Touch(LayerType::Reward, "Panel/Ok");
  EXPECT_THAT(game.TakeHeard(), ElementsAre());
  // The badge goes out only when both daily gifts, health and stones, have been taken.
  EXPECT_FALSE(IsShown(Shop, "Panel/Tabs/Stats/Badge"));

  // Index 3 is the health offer on map 1: it follows the Attack heading, the slash offer and the
  // Health heading.
  EXPECT_EQ(Rows()[3], "Health: +39 for 49 +84 for 99");
  DataManager::TryOwnSkipAdsTicket(2, "test");
  EXPECT_EQ(Rows()[3], "Health: +19 for ticket 1 +84 for 99");
  Buy("+19");
  EXPECT_EQ(DataManager::GetSkipAdsTicketCount(), 1);
  // One ticket is left, yet the price is in gems again: a ticket helps only once with this boost
  // before the next day.
  EXPECT_EQ(Rows()[3], "Health: +39 for 49 +84 for 99");
  Buy("+39");
  EXPECT_EQ(DataManager::GetPlayerStat(StatType::MaxHealth), 3 + 19 + 39);
  // 60 gems less 49 leave 11, too few for another one. The next try opens the popup and takes
  // nothing.
  EXPECT_EQ(game.Player().Gem, 11);
  Buy("+39");
  EXPECT_TRUE(IsOpen(LayerType::ResourceSource)) << "where there are gems";
  Touch(LayerType::ResourceSource, "Panel/CloseButton");
  EXPECT_EQ(game.Player().Gem, 11);
  EXPECT_THAT(game.TakeHeard(), ElementsAre());

  game.Pass(86400);
  // The day has passed on the clock, and this event tells the shop about it.
  GameEvents::OnServerTimeSynced(Clock::UtcSeconds());
  EXPECT_EQ(Rows()[3], "Health: +3 for Free +84 for 99");
  EXPECT_TRUE(IsShown(Shop, "Panel/Tabs/Stats/Badge"));
}

TEST_F(Boosts, WhatWasFreeAMomentAgoCostsNoGems) {
  game.Player().Gem = 60;
  Open();
  // Claimed past the screen, which goes on showing +3 for free. The tap must not turn into a
  // purchase for 49 gems, although 60 would cover it. The claim by itself adds no health.
  EXPECT_TRUE(DataManager::TryClaimFreeStatProduct(1));  // unseen
  Buy("+3");
  EXPECT_EQ(game.Player().Gem, 60);
  EXPECT_EQ(DataManager::GetPlayerStat(StatType::MaxHealth), 0);
  EXPECT_EQ(Rows()[3], "Health: +39 for 49 +84 for 99");
}

TEST_F(Boosts, ASecondTapOnWhatWasFreeBuysNothing) {
  game.Player().Gem = 60;
  DataManager::TryOwnSkipAdsTicket(1, "test");
  Open();
  Buy("+3");
  // One frame after the free purchase the same button already asks for a ticket. The tap is
  // ignored, and the same offer sells after the wait in Buy.
  Press("+19");
  EXPECT_EQ(DataManager::GetSkipAdsTicketCount(), 1);
  Buy("+19");
  Press("+39");
  EXPECT_EQ(DataManager::GetSkipAdsTicketCount(), 0);
  EXPECT_EQ(game.Player().Gem, 60);
}

TEST_F(Boosts, ASecondTapOnAPopupsButtonBuysNothingBelowIt) {
  game.Player().Gem = 1000;
  Open();
  Buy("+4");
  game.Run(1);
  // Taken while the popup is open, because both touches must hit this same spot after it has
  // closed.
  const Vector2 ok = Finger::MiddleOf(*Part(LayerType::Reward, "Panel/Ok"));
  for (int i = 0; i < 2; ++i) {
    // Raw touches go to whatever lies at that point at the time. The first closes the popup, and
    // the second comes 0.15 seconds later above the list.
    Window::Touched()({TouchEvent::Phase::Pressed, 0, ok});
    Window::Touched()({TouchEvent::Phase::Released, 0, ok});
    game.Run(0.15);
  }
  EXPECT_FALSE(IsOpen(LayerType::Reward));
  EXPECT_EQ(Touches::ElementAt(ok)->Name(), "Buy");  // else this proves nothing
  EXPECT_EQ(game.Player().Gem, 1000);
}

TEST_F(Boosts, BeginWhereSomethingIsFree) {
  game.Player().MapStage = 2;
  Open();
  EXPECT_EQ(Rows().front(), "Attack");  // health is free, and in sight
  Buy("+7");
  Touch(Shop, "Panel/Tabs/Chest");
  Touch(Shop, "Panel/Tabs/Stats");
  game.Run(0.5);
  // The free health is gone, so coming back to the tab opens the list at the stones, the only gift
  // left. When these are taken too, it opens at the top again.
  EXPECT_EQ(Rows().back(), " +2 for Free");
  Buy("+2");
  Touch(LayerType::Reward, "Panel/Ok");
  Layers().HideLayer(Shop);
  Layers().ShowShopLayer();
  EXPECT_EQ(Rows().front(), "Attack");
}

TEST_F(Boosts, WhoLacksStonesIsLedToThem) {
  Layers().ShowResourceSourceLayer({.RewardType = RewardType::UpgradeStone, .Quantity = 5}, LayerType::Shop);
  Touch(LayerType::ResourceSource, "Panel/Source/Go");
  game.Run(0.5);
  EXPECT_FALSE(IsOpen(LayerType::ResourceSource));
  EXPECT_EQ(Rows().back(), " +4 for Free");
}

TEST_F(Boosts, PagesSlideToTheSideOfTheirTabs) {
  Layers().ShowShopLayer();
  game.Run(1);
  const auto x = [](std::string_view page) {
    const Ref<SceneObject> part = Part(Shop, page);
    // A page that is switched off has no place on screen, and -9999 stands for that in the checks.
    return part->IsActive() ? part->Get<RectTransform>()->AnchoredPosition().x : -9999;
  };
  constexpr auto Chests = "Panel/Page/Chests", Stats = "Panel/Page/Boosts";
  const float rest = x(Chests);
  Tap(Part(Shop, "Panel/Tabs/Stats"));
  game.Run(0.1);
  // The tab of the boosts lies to the right, so the chests leave to the left while the boosts come
  // in from the right.
  EXPECT_LT(x(Chests), rest - 100);
  EXPECT_GT(x(Stats), 100);
  game.Run(0.3);
  EXPECT_EQ(x(Chests), -9999);
  EXPECT_EQ(x(Stats), 0);
  Tap(Part(Shop, "Panel/Tabs/Chest"));
  game.Run(0.1);
  // On the way back the chests come from the left, so early in the slide they are still well short
  // of their place.
  EXPECT_LT(x(Chests), rest - 100);
  Tap(Part(Shop, "Panel/Tabs/Stats"));  // on the way: at once
  game.Frame();
  EXPECT_EQ(x(Chests), -9999);
  EXPECT_EQ(x(Stats), 0);
  Tap(Part(Shop, "Panel/Tabs/Chest"));
  game.Run(0.5);
  EXPECT_EQ(x(Chests), rest);
}

TEST_F(Boosts, MayStandBelowTheChestsInOneList) {
  engine::Shelf other;
  other.Put("templates/screens/Shop.json", R"({"name": "Shop", "from": "screens/shop/one_list"})");
  // The second folder supplies a shop template that puts chests and boosts into one list. It is
  // set before the shop is shown, so that the layer is built from it.
  ContentFiles::SetFolders({"content", other.Folder()});
  game.Player().MapStage = 2;
  Layers().ShowShopLayer();
  game.Run(0.5);
  const auto list = Part(Shop, "Panel/Page/Chests/List")->Get<AdvancedRecyclerScroll>();
  const auto isOn = [](std::string_view tab) { return Part(Shop, tab)->Get<Toggle>()->IsOn(); };
  // The list makes cells only around what is in view, so finding a part by name tells that it has
  // been scrolled to.
  const auto isSeen = [&](std::string_view name) { return !!list->Content->Owner().FindChild(name); };
  constexpr auto Chests = "Panel/Tabs/Chest", Stats = "Panel/Tabs/Stats";
  EXPECT_TRUE(isOn(Chests));
  EXPECT_TRUE(isSeen("Chest"));
  Touch(Shop, Stats);
  game.Run(0.5);
  EXPECT_TRUE(isSeen("Banner"));
  EXPECT_TRUE(list->IsSeenWhole(2));
  EXPECT_TRUE(isOn(Stats));
  // Scrolling without touching a tab must move the mark too: tabs lead the list, and the list
  // leads the tabs.
  list->JumpToIndex(0);  // as a finger would
  EXPECT_TRUE(isOn(Chests));
  GameEvents::GoToHpTab();
  game.Run(0.5);
  EXPECT_TRUE(isOn(Stats));
}

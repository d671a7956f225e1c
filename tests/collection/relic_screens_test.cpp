// The relics' screens, by touches: digging, the collection and its sets, and raising a relic.
#include "collection/relics/screens/relic_cells.h"
#include "collection/relics/screens/relic_layer.h"
#include "economy/odds/drop_rate_layer.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr auto Page = LayerType::RelicLayer, Popup = LayerType::RelicInfoLayer, Found = LayerType::Reward;
constexpr auto Ground = "Panel/Page/Ground/", Auto = "Panel/Page/Ground/Auto";

struct RelicScreens : ScreenGame {
  // Relic 1 is the only Common and 7 the only Epic, so a find of either rarity can have just one
  // name, while the five Rare ones share their rate. Adding a relic or changing a rarity shifts
  // names, counts and percentages expected in the tests.
  RelicScreens()
      : ScreenGame(R"({
    "RelicSystemConfig": {
      "RelicConfigs": [
        {"Id": 1, "Name": "Lamp", "Rarity": "Common", "RelicSetId": 1, "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.1}],
         "LevelStatBonuses": [{"Level": 2, "StatBonus": {"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.5}}]},
        {"Id": 2, "Name": "Boots", "Rarity": "Rare"}, {"Id": 3, "Name": "Glove", "Rarity": "Rare", "RelicSetId": 1}, {"Id": 4, "Name": "Feather", "Rarity": "Rare"},
        {"Id": 5, "Name": "Tooth", "Rarity": "Rare"}, {"Id": 6, "Name": "Ink", "Rarity": "Rare"}, {"Id": 7, "Name": "Crown", "Rarity": "Epic"}],
      "RelicSetConfigs": [{"Id": 1, "Name": "Hearth", "RelicSetBonusConfigs": [
        {"Count": 2, "StatsBonus": [{"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.2}]},
        {"Count": 2, "Level": 3, "StatsBonus": [{"StatType": "SlashAttack", "ModifierType": "Flat", "Value": 7.5}]}]}],
      "LevelUpgrades": [{"LevelMin": 2, "LevelMax": 3, "FragmentCount": 10}],
      "RelicDustUpgradeConfig": {"BaseCostLevel2": 100, "R_Parameter": 1.5}, "RelicStatScaleConfig": {"LevelBonusRatio": 0, "BalanceParamA": 0, "DuplicateRelicFragmentReward": 2},
      "RelicMinigameConfig": {"RelicCount": 2, "ResetCost": 50, "RewardCountMax": 1, "RewardsDigging": [{"RewardType": "Gem", "Quantity": 3}],
        "Shapes": [{"Offsets": [{"x": 0, "y": 0}, {"x": 1, "y": 0}]}]},
      "RelicGachaConfigs": [{"Level": 1, "RarityRates": [{"Rarity": "Common", "Rate": 1}]},
        {"Level": 2, "DigCount": 3, "RarityRates": [{"Rarity": "Common", "Rate": 0.875}, {"Rarity": "Rare", "Rate": 0.125}]}]}})") {
    OpenScreens();
    // Replaces the whole record: no relics, ten shovels and no ground set by hand. A test that
    // relies on certain cells has to call OpenGround.
    Relics() = {.RelicDatas = Empty, .DiggingShovelRemaining = 10};
  }
  // Makes the record when the player has none yet, so callers needn't check. The reference leads
  // into the player itself, so what is written through it changes the running game's data.
  RelicSaveData& Relics() {
    if (!game.Player().RelicSaveData) game.Player().RelicSaveData = RelicSaveData{};
    return *game.Player().RelicSaveData;
  }
  void Own(std::initializer_list<RelicData> relics) {
    for (const RelicData& relic : relics) Relics().RelicDatas.push_back(relic);
  }

  // Relics in the cells 0 and 1, and 10 and 11; gems in cell 20.
  void OpenGround() {
    // The one configured shape covers its own cell and the next. The first relic leaves its rarity
    // out and turns up as the Common Lamp, the Epic one as the Crown, so finds here don't depend
    // on chance.
    Relics().MinigameData =
        MinigameData{.UnlockedIndexs = Empty,
                     .ShapeDatas = {ShapeData{.Index = 0}, ShapeData{.Index = 10, .Rarity = Rarity::Epic}},
                     .RewardSaveDatas = {RewardSaveData{.Index = 20, .RewardType = RewardType::Gem, .Quantity = 3}}};
    Layers().ShowRelicLayer();
    OpenTab("Ground");
  }
  // The three seconds cover the fall of the pick, the light on the find and the opening of the
  // reward. Less time stops in between: after 1 second the find is still lit on the board, after
  // 0.05 the pick hasn't fallen.
  void Dig(size_t cell, double seconds = 3) {
    const auto cells = Part(Page, Format("{0}Site/Board/Earth", Ground))->Children();
    Tap(Ref<SceneObject>(*cells[cell]));
    game.Run(seconds);
  }
  void TakeFinds() {
    Touch(Found, "Panel/Ok");
    game.Run(0.6);  // a hasty second tap doesn't count
  }
  void OpenTab(std::string_view tab) {
    Touch(Page, Format("Panel/Tabs/{0}", tab));
    game.Run(0.5);
  }
  static size_t CountDug() { return DataManager::GetRelicMinigameData()->UnlockedIndexs.size(); }
  // Gives the relics still in the ground out of those it began with, as in "1/2".
  static std::string Left() { return TextAt(Page, Format("{0}Site/Left/Label", Ground)); }

  // Of a list from its top: relics by their numbers, in brackets what else stands there.
  static std::vector<std::string> Rows(std::string_view list) {
    // Each row is kept with its height and then sorted, so the order of the children doesn't
    // matter. The y is negated because it falls towards the bottom: -10 and -200 become 10 and
    // 200, which puts the upper row first.
    std::vector<std::pair<float, std::string>> rows;
    for (SceneObject* const row : Part(Page, list)->FindChild("Viewport/Content")->Children()) {
      if (!row->IsActive()) continue;
      std::string text;
      for (const Ref<RelicInfo>& cell : row->GetAllInChildren<RelicInfo>()) text += Format(" {0}", cell->Id());
      // Only a row without relic cells is told by its texts, so a heading becomes "(Rare)(2/5)"
      // and a row of relics " 4 6 2 3".
      if (text.empty())
        for (const Ref<Text>& part : row->GetAllInChildren<Text>()) text += Format("({0})", part->GetText());
      rows.emplace_back(-row->Get<RectTransform>()->AnchoredPosition().y, text);
    }
    std::ranges::sort(rows);
    std::vector<std::string> texts;
    for (const auto& [y, text] : rows) texts.push_back(text);
    return texts;
  }
};

}  // namespace

TEST_F(RelicScreens, ATouchDigsAndTellsWhatItFound) {
  OpenGround();
  Dig(0);
  // Half of a shape isn't a find yet; cell 1 completes it.
  EXPECT_EQ(Left(), "2/2");
  Dig(1);
  EXPECT_TRUE(IsOpen(Found));
  EXPECT_EQ(Left(), "1/2");
  EXPECT_TRUE(DataManager::HasRelic(1));
  TakeFinds();
  Dig(20);
  TakeFinds();
  EXPECT_EQ(game.Player().Gem, 3);
  // The digs at 0, 1 and 20 make up the DigCount of 3 that level 2 asks for.
  EXPECT_EQ(TextAt(Page, Format("{0}Level/Number", Ground)), "Lv.2");
  DataManager::SetDiggingShovelCount(0);
  Dig(30);
  EXPECT_EQ(TakeMessage(), "No pickaxes left. The forge makes new ones.");
  // The tap on cell 30 had no shovel to spend and opened nothing.
  EXPECT_EQ(CountDug(), 3u);
}

TEST_F(RelicScreens, AFindTellsItsNameAndHowItCame) {
  Own({{1, 1, 0}});
  OpenGround();
  struct Find {
    size_t first;
    const char *name, *arrival;
  };
  // The Lamp is owned already and comes as the two fragments of DuplicateRelicFragmentReward; the
  // Crown is new. The second cell gets only 1 second so that the light can still be read, and the
  // 2 seconds after it bring the reward window.
  for (const Find& find : {Find{0, "Lamp", "+2<sprite name=\"piece\">"}, Find{10, "Crown", "New!"}}) {
    Dig(find.first);
    Dig(find.first + 1, 1);
    const auto light = [](std::string_view part) {
      return TextAt(Page, Format("{0}Site/Board/Find/{1}", Ground, part));
    };
    EXPECT_EQ(light("Name"), find.name);
    EXPECT_EQ(light("Arrival"), find.arrival);
    game.Run(2);
    EXPECT_EQ(TextAt(Found, "Panel/Room/View/Rewards/Reward/Count"), find.arrival);
    TakeFinds();
  }
  EXPECT_EQ(DataManager::GetRelicData(1)->FragmentCount, 2);
}

TEST_F(RelicScreens, NothingGoesOnWithoutThePlayer) {
  OpenGround();
  Dig(0, 0);
  OpenTab("Sets");  // a second later
  OpenTab("Ground");
  EXPECT_EQ(CountDug(), 1u);
  // The tab changes 0.05 seconds after the tap, before the pick has fallen, so this dig is dropped
  // and the count is still 1 three seconds later.
  Dig(1, 0.05);
  Tap(Part(Page, "Panel/Tabs/Collection"));
  game.Run(3);
  EXPECT_EQ(CountDug(), 1u);
  OpenTab("Ground");
  Touch(Page, Auto);
  // A window over the page holds the digging without switching it off: no shovel goes for 5
  // seconds, and once the window is closed digging resumes with no new touch on Auto.
  for (const LayerType over : {LayerType::Forge, LayerType::RelicDiggingRate}) {
    over == LayerType::Forge ? Layers().ShowForgeLayer() : Layers().ShowRelicDiggingRateLayer();
    game.Run(1);  // the pick that was raised falls
    const int shovels = DataManager::GetDiggingShovelCount();
    game.Run(5);
    EXPECT_EQ(DataManager::GetDiggingShovelCount(), shovels) << NameOf(over);
    Touch(over, "Panel/CloseButton");
    game.Run(1);
    EXPECT_LT(DataManager::GetDiggingShovelCount(), shovels) << NameOf(over);
  }
  Touch(Page, "Panel/CloseButton");
  const size_t dug = CountDug();
  // Without this, the last check would also pass if Auto had dug nothing.
  EXPECT_GT(dug, 1u);
  game.Run(5);
  EXPECT_EQ(CountDug(), dug);
}

TEST_F(RelicScreens, ByItselfItTellsAllAtTheEnd) {
  OpenGround();
  Relics().DiggingShovelRemaining = 98;
  Touch(Page, Auto);
  const auto hasAll = [&] { return Left() == "0/2"; };
  EXPECT_TRUE(game.RunUntil(hasAll, 60));
  // While Auto runs, finds are gathered without a window. The second touch switches it off and
  // shows them together.
  EXPECT_FALSE(IsOpen(Found));
  Touch(Page, Auto);
  EXPECT_TRUE(IsOpen(Found));
  EXPECT_EQ(DataManager::GetOwnedRelics().size(), 2u);

  TakeFinds();
  game.Run(3);  // there is new ground
  Touch(Page, Auto);
  const auto hasOne = [&] { return Left() == "1/2"; };
  EXPECT_TRUE(game.RunUntil(hasOne, 60));
  // Closing the page ends the run too, and what was gathered until then still gets its window.
  Touch(Page, "Panel/CloseButton");
  EXPECT_FALSE(IsOpen(Page));
  TakeFinds();

  Layers().ShowRelicLayer();
  OpenTab("Ground");
  // With a single shovel the run ends by itself, which must also take away the Running mark.
  Relics().DiggingShovelRemaining = 1;
  Touch(Page, Auto);
  game.Run(3);
  EXPECT_EQ(TakeMessage(), "No pickaxes left. The forge makes new ones.");
  EXPECT_FALSE(IsShown(Page, Format("{0}/Running", Auto)));
}

TEST_F(RelicScreens, ByItselfItDoesNotDigWhereNothingIsLeft) {
  OpenGround();
  // Both relics count as taken while the old ground still lies there. The first second must cost
  // none of the 10 shovels; by the fifth, digging has gone on in new ground.
  for (const Saved<ShapeData>& relic : DataManager::GetRelicMinigameData()->ShapeDatas) relic->IsClaimed = true;
  Touch(Page, Auto);
  game.Run(1);
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 10);
  game.Run(4);
  EXPECT_LT(DataManager::GetDiggingShovelCount(), 10) << "there is new ground";
}

TEST_F(RelicScreens, NewGroundComesByItselfOrForGems) {
  game.Player().Gem = 100;
  OpenGround();
  const auto buy = Format("{0}Anew", Ground);
  Dig(0), Dig(1);
  TakeFinds();
  Dig(10), Dig(11);
  EXPECT_FALSE(Part(Page, buy)->Get<Button>()->IsInteractable());  // it comes anyway
  EXPECT_EQ(CountDug(), 4u);
  TakeFinds();
  game.Run(2);
  EXPECT_EQ(CountDug(), 0u);
  Dig(5);
  // The new ground isn't set by hand, so cell 5 may or may not hold something. Gems found there
  // would change the balance, which is why it is read only afterwards.
  if (IsOpen(Found)) TakeFinds();
  const int gems = game.Player().Gem;
  // He has at least 100 gems, enough to pay twice. A loss of just 50 therefore shows that the
  // later taps were refused, not that they were too dear.
  for (int tap = 0; tap < 3; ++tap) Tap(Part(Page, buy)), game.Run(0.4);  // he has seen none of it yet
  EXPECT_EQ(CountDug(), 0u);
  EXPECT_EQ(game.Player().Gem, gems - 50);

  game.Player().Gem = 100;
  game.Run(2);
  const int shovels = DataManager::GetDiggingShovelCount();
  // The ground is bought while the pick is still raised. The price is taken, 100 - 50, but no
  // shovel.
  Dig(5, 0.05);
  Tap(Part(Page, buy));
  game.Run(2);
  EXPECT_EQ(game.Player().Gem, 50);
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), shovels) << "the pick was meant for the old ground";
}

TEST_F(RelicScreens, WhoLeavesAFinishedBoardFindsANewOne) {
  OpenGround();
  Dig(0), Dig(1);
  TakeFinds();
  Dig(10), Dig(11);
  TakeFinds();
  OpenTab("Sets");
  // Whether the ground changes on leaving or on coming back is left open here: 4 and 0 both pass,
  // a half-dug board doesn't.
  EXPECT_EQ(CountDug() % 4, 0u);
  OpenTab("Ground");
  EXPECT_EQ(CountDug(), 0u);
  EXPECT_EQ(Left(), "2/2");
}

TEST_F(RelicScreens, RaritiesOfWhichHeHasSomeComeFirst) {
  Own({{4, 1, 0}, {6, 1, 0}});
  Layers().ShowRelicLayer();
  game.Run(0.3);
  // Four relics fit in a row. The owned 4 and 6 lead their group, then come 2, 3 and 5 by number.
  // Of the groups with nothing owned, Epic stands before Common.
  EXPECT_THAT(Rows("Panel/Page/Collection"),
              ElementsAre("(Rare)(2/5)", " 4 6 2 3", " 5", "(Epic)(0/1)", " 7", "(Common)(0/1)", " 1"));
  // What is dug meanwhile is there, also when he looks at the sets first.
  OpenTab("Ground");
  // Now Epic has an owned relic as well and stands above Rare, so the order has to be worked out
  // anew when the tab opens.
  DataManager::AddRelic(7);
  OpenTab("Sets");
  OpenTab("Collection");
  EXPECT_THAT(Rows("Panel/Page/Collection")[0], "(Epic)(1/1)");
}

TEST_F(RelicScreens, WhatDustFromTheGroundCanRaiseIsMarked) {
  Own({{1, 1, 10}});
  OpenGround();
  // The relic has its 10 fragments from the start and lacks only dust; 100 is exactly the price of
  // level 2. The page is already open, so the mark must follow a change made since.
  DataManager::SetRelicDustCount(100);
  OpenTab("Collection");
  EXPECT_TRUE(Part(Page, "Panel/Page/Collection/Viewport/Content/Row/First/Frame/CanUpgrade")->IsActive());
}

TEST_F(RelicScreens, SetsTellWhatTheyGive) {
  Own({{3, 3, 0}, {1, 2, 0}});
  Layers().ShowRelicLayer();
  OpenTab("Sets");
  EXPECT_THAT(Rows("Panel/Page/Sets"), ElementsAre("(Hearth)", " 1 3",
                                                   "(The bonuses of these relics grow by:)([2 OF THE SET] Health "
                                                   "20%)([2 OF THE SET AT LEVEL 3] Slash attack 7.5)"));
  const auto colors = [] {
    std::vector<Color> colors;
    for (const Ref<Text>& text :
         Part(Page, "Panel/Page/Sets")->GetInChildren<RelicSetBonusScroll>()->Owner().GetAllInChildren<Text>())
      colors.push_back(text->GetColor());
    return colors;
  };
  // Levels 3 and 2 meet the first bonus, but the second wants two relics at level 3, so its line
  // differs in colour. Raising relic 1 from 2 to 3 makes them alike.
  EXPECT_NE(colors()[1], colors()[2]);  // below the heading
  DataManager::AddRelicFragment(1, 10);
  DataManager::SetRelicDustCount(1000);
  DataManager::UpgradeRelic(1, 10, 100);
  game.Run(0.1);
  EXPECT_EQ(colors()[1], colors()[2]);
}

TEST_F(RelicScreens, LevelsCostFragmentsAndDust) {
  Own({{1, 1, 9}, {3, 1, 0}});
  DataManager::SetRelicDustCount(99);
  Layers().ShowRelicInfoLayer(1);
  const auto upgrade = [&] {
    Touch(Popup, "Panel/Actions/Upgrade");
    game.Run(0.3);
    return TakeMessage();
  };
  // Both are short here, 9 of 10 fragments and 99 of 100 dust; the fragments are named first.
  EXPECT_EQ(upgrade(), "Not enough fragments. Each duplicate brings some.");
  DataManager::AddRelicFragment(1, 12);
  EXPECT_EQ(upgrade(), "Not enough relic dust. Dig for more.");
  EXPECT_EQ(DataManager::GetRelicData(1)->Level, 1);
  // Relics 1 and 3 are both owned, so the set adds 20% to the Lamp's own 10%: 0.1 * 1.2 = 0.12.
  EXPECT_EQ(TextAt(Popup, "Panel/First/Value"), "12%");  // a fifth from the set

  DataManager::SetRelicDustCount(300);
  EXPECT_EQ(upgrade(), "");
  EXPECT_EQ(TextAt(Popup, "Panel/Stage/Level"), "Lv.2");
  // Of 21 fragments 10 are spent, and of 300 dust 100. The next level costs 100 * 1.5 = 150 dust,
  // which leaves 50 at LevelMax 3.
  EXPECT_EQ(TextAt(Popup, "Panel/Growth/Bar/Label"), "11/10");
  EXPECT_EQ(TextAt(Popup, "Panel/Actions/Upgrade/Price/Amount"), "200/150");
  EXPECT_EQ(upgrade(), "");
  EXPECT_EQ(TextAt(Popup, "Panel/Growth/Bar/Label"), "MAX");
  EXPECT_FALSE(Part(Popup, "Panel/Actions/Upgrade")->Get<Button>()->IsInteractable());
  EXPECT_EQ(DataManager::GetRelicDustCount(), 50);

  Layers().ShowRelicInfoLayer(7);  // not found yet
  EXPECT_FALSE(IsShown(Popup, "Panel/Actions"));
  EXPECT_TRUE(IsShown(Popup, "Panel/Hint"));
}

TEST_F(RelicScreens, RatesShowOnlyWhatALevelHas) {
  OpenGround();
  Touch(Page, Format("{0}Level", Ground));
  constexpr auto Rates = LayerType::RelicDiggingRate;
  EXPECT_EQ(TextAt(Rates, "Panel/Common/Amount"), "100.0%");
  EXPECT_FALSE(IsShown(Rates, "Panel/Rare"));
  Touch(Rates, "Panel/Level/After");
  // Level 1 has no rate for Rare, so its line appears only after paging on to level 2.
  EXPECT_TRUE(IsShown(Rates, "Panel/Rare"));
  EXPECT_EQ(TextAt(Rates, "Panel/Rare/Amount"), "12.5%");
}

TEST_F(RelicScreens, TheWheelTellsWhatCanBeFound) {
  Relics().GachaLevel = 2;
  OpenGround();
  Touch(Page, Format("{0}Level/Info", Ground));
  std::vector<std::string> odds;
  // Hidden items are passed over, and of the texts only those that end in a percent sign count.
  for (const Ref<DropRateItemUI>& item :
       Layers().GetLayer(LayerType::DropRateLayer)->Owner().GetAllInChildren<DropRateItemUI>())
    if (item->Owner().IsActiveInScene())
      for (const Ref<Text>& text : item->Owner().GetAllInChildren<Text>())
        if (text->GetText().ends_with('%')) odds.push_back(text->GetText());
  // At level 2 the five Rare relics split 12.5%, 2.5% each, and the single Common keeps all of
  // 87.5%. The Crown isn't listed, as Epic has no rate.
  EXPECT_THAT(odds, ElementsAre("2.5%", "2.5%", "2.5%", "2.5%", "2.5%", "87.5%"));
}

// The boss raid's missions and its shop.
#include "modes/boss_raid/screens/boss_raid_mission_layer.h"
#include "modes/boss_raid/screens/boss_raid_shop_layer.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr auto Missions = LayerType::BossRaidMissionLayer, Shop = LayerType::BossRaidShopLayer;

// One mission of each type, with rewards of 1, 2, 4 and 8 gems, so the sum tells which of them
// were paid. The first shop has a limited offer for tokens and one for gems, and the second opens
// after 500 tokens spent.
constexpr const char* Rules = R"({"BossRaidSystemConfig": {"BossId": 90,
  "SeasonConfig": {"FirstSeasonStartEpoch": 1000, "Seasons": [{"Id": 1, "Duration": 1000000, "BossId": 90}]},
  "Missions": [
    {"Id": 1, "TitleKey": "first", "MissionType": "PlayCount", "TargetValue": 1, "Rewards": [{"RewardType": "Gem", "Quantity": 1}]},
    {"Id": 2, "TitleKey": "second", "MissionType": "TotalDamage", "TargetValue": 2500, "Rewards": [{"RewardType": "Gem", "Quantity": 2}]},
    {"Id": 3, "TitleKey": "third", "MissionType": "SingleMatchDamage", "TargetValue": 500, "Rewards": [{"RewardType": "Gem", "Quantity": 4}]},
    {"Id": 4, "TitleKey": "fourth", "MissionType": "DamageByType", "TargetDamageType": "Magic", "TargetValue": 100, "Rewards": [{"RewardType": "Gem", "Quantity": 8}]}],
  "BossRaidShopConfig": {"SubShops": [
    {"Id": 1, "ShopItems": [
      {"Id": 11, "ItemToSell": {"RewardType": "UpgradeStone", "Quantity": 5}, "Price": 300, "MaxPurchasePerSeason": 2},
      {"Id": 12, "ItemToSell": {"RewardType": "UpgradeStone", "Quantity": 5}, "Price": 10, "Currency": "Gem"},
      {"Id": 13, "ItemToSell": {"RewardType": "UpgradeStone", "Quantity": 5}, "Price": 1}]},
    {"Id": 2, "RequiredSpendToken": 500, "ShopItems": [
      {"Id": 21, "ItemToSell": {"RewardType": "UpgradeStone", "Quantity": 50}, "Price": 100}]}]}}})";

// The rows are read from the open screens, and pressed as a player would, so order, labels and
// payment are checked together.
struct RaidScreens : ScreenGame {
  RaidScreens() : ScreenGame(Rules) { OpenScreens(); }

  // From above, as the player sees them.
  template <class Row>
  static std::vector<Ref<Row>> Rows(LayerType screen) {
    auto rows = Part(screen, "Panel/List")->GetAllInChildren<Row>(Search::Active);
    // The order among the children need not be the one on the screen, so the rows are sorted by
    // height, highest first.
    std::ranges::sort(rows, std::greater(), [](const Ref<Row>& row) { return row->Position().y; });
    return rows;
  }
  static std::string TextOf(const SceneObject& row, std::string_view part) {
    return row.FindChild(part)->Get<Text>()->GetText();
  }
  std::vector<std::string> MissionsShown() {
    std::vector<std::string> lines;
    for (const auto& row : Rows<MissionElement>(Missions))
      lines.push_back(TextOf(row->Owner(), "Name") + " " + TextOf(row->Owner(), "Progress") + " " +
                      TextOf(row->Owner(), "Claim/Label"));
    return lines;
  }
  // Buying or claiming may open the reward screen, which would catch the next tap, so it is closed
  // again.
  void Press(const Ref<SceneObject>& button) {
    game.Run(1);
    Tap(button);
    game.Frame();
    if (IsOpen(LayerType::Reward)) Layers().HideLayer(LayerType::Reward);
  }
};

}  // namespace

TEST_F(RaidScreens, MissionsThatCanBeClaimedComeFirstAndPayOnce) {
  DataManager::OnBossRaidMatchEnd(0, {});
  EXPECT_TRUE(BossRaidMissionLayer::HasClaimableMission()) << "one match is enough for the first";
  // Under Slash, so the mission for magic stays at 0. The 800 count towards the total and also
  // exceed the 500 wanted in a single match.
  DataManager::OnBossRaidMatchEnd(800, {{DamageType::Slash, 800.0f}});
  // Claimed past the screen and before the gems are noted, so its one gem is not part of the sums
  // below.
  DataManager::ClaimBossRaidMission(1);
  EXPECT_TRUE(BossRaidMissionLayer::HasClaimableMission());
  int returns = 0;
  Layers().ShowBossRaidMissionLayer([&] { ++returns; });
  // What can be claimed is on top, then what is unfinished, then what has been claimed. Progress
  // is cut off at the target: 800 is shown as 500/500.
  EXPECT_THAT(MissionsShown(),
              ElementsAre("third (500/500) Claim", "second (800/2.5K) Go", "fourth (0/100) Go", "first (1/1) Claimed"));
  const float gems = game.Player().Gem;
  // The rows are looked up anew for each press, as a claim may have changed them.
  const auto claim = [this](size_t row) { Press(Rows<MissionElement>(Missions)[row]->Owner().FindChild("Claim")); };
  claim(0);
  // The second press on the same row must not pay again, so the sum grows by 4 and not by 8.
  claim(0);
  EXPECT_EQ(game.Player().Gem, gems + 4);
  EXPECT_EQ(MissionsShown()[0], "third (500/500) Claimed") << "it keeps its place";
  EXPECT_FALSE(BossRaidMissionLayer::HasClaimableMission());
  // This mission is unfinished, so its button closes the screen and calls back instead of paying.
  claim(1);
  EXPECT_FALSE(IsOpen(Missions)) << "back to where it can be done";
  EXPECT_EQ(returns, 1);
  EXPECT_EQ(game.Player().Gem, gems + 4);
}

TEST_F(RaidScreens, TheShopsNextPartOpensByTheTokensThatWereSpent) {
  DataManager::AddBossRaidTokens(1000);
  game.Player().Gem = 100;
  Layers().ShowBossRaidShopLayer({});
  // Row 0 holds the first shop's three offers and row 1 the second shop's, which has one, so its
  // other places are hidden.
  const auto offer = [](size_t row, std::string_view part) {
    return Rows<ThreeShopItem>(Shop)[row]->Owner().FindChild(part);
  };
  const auto heading = [] { return TextOf(Rows<ContentShopBossRaid>(Shop)[0]->Owner(), "Words"); };
  EXPECT_FALSE(offer(1, "Second")->IsActive());
  EXPECT_EQ(heading(), "TOKENS SPENT: 0/500");
  EXPECT_TRUE(offer(1, "First/Lock")->IsActive());
  Press(offer(0, "Second/Buy"));
  EXPECT_EQ(game.Player().Gem, 90);
  EXPECT_EQ(heading(), "TOKENS SPENT: 0/500") << "gems don't count";
  Press(offer(1, "First/Buy"));
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 1000) << "it is locked";
  // Three presses at 300 would cost 900. The third is refused by the limit of two, so 1000 - 600 =
  // 400 remain.
  for (int i = 0; i < 3; ++i) Press(offer(0, "First/Buy"));
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 400) << "two are the limit";
  // The count goes on beyond the 500 that are needed.
  EXPECT_EQ(heading(), "TOKENS SPENT: 600/500");
  EXPECT_FALSE(offer(1, "First/Lock")->IsActive());
  Press(offer(1, "First/Buy"));
  // The same press that was refused above now goes through: 400 - 100 = 300.
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 300);
}

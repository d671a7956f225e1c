// Boosts that are offered in the world: rarely, at the right moments, and each a bargain that is paid and given once.
#include "config/map_growth.h"
#include "config/records/economy.h"
#include "config/records/maps.h"
#include "core/game_mode.h"
#include "economy/offers/stat_offer.h"
#include "economy/offers/stat_offer_manager.h"
#include "economy/shop/boosts.h"
#include "engine/base/register.h"
#include "kinds/tutorial_type.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "save/records/popup_stat_save_data.h"
#include "tests/screens/screen_game.h"
#include "tests/support/made_enemy.h"

using namespace game;

COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)

namespace {

constexpr auto Hud = LayerType::HUD;

// The waits set the pace of the tests below: the advert's offer is due after 20 seconds and the
// one for gems after 60, while 1000 seconds between offers keep a second of the same kind out of a
// run.
struct Offers : ScreenGame {
  Offers()
      : ScreenGame(R"({
    "CombatGlobalAttribute": {"ShopStatA": 1, "ShopStatK": 1, "ShopStatC": 1},
    "MapConfigData": {"Maps": [{"MapId": 1, "StatsUnlocked": ["MaxHealth"]}]},
    "StatProductList": [{"PackID": 1, "RealPrice": 49, "Reward": {"RewardType": "MaxHealth", "Quantity": 10}},
                        {"PackID": 2, "RealPrice": 249, "Reward": {"RewardType": "MaxHealth", "Quantity": 100}}],
    "PopupStatAdsConfig": {"GemValue": 50, "FirstPopupDelaySeconds": 20, "PopupIntervalSeconds": 1000, "X2EveryNViews": 2},
    "PopupStatGemConfig": {"GemPriceOptions": [50], "FirstPopupDelaySeconds": 60, "PopupIntervalSeconds": 1000}})") {
    Begin();
  }
  // Also needed after a restart if the test goes on with the screens. The tutorial is marked as
  // done before they open.
  void Begin() {
    game.Player().MapStage = 1;
    DataManager::SetTutorialCompleted(TutorialType::TutOpenChest);
    OpenScreens();
  }
  static constexpr const char *Advert = "StatOffers/Advert/Panel", *Gems = "StatOffers/Gems/Panel";
  static bool IsOffered(const char* offer) { return IsShown(Hud, offer); }
  static std::string On(const char* offer, const char* part) { return TextAt(Hud, Format("{0}/{1}", offer, part)); }
  void Buy(const char* offer) { Touch(Hud, Format("{0}/Buy", offer)); }
  static float Health() { return DataManager::GetPlayerStat(StatType::MaxHealth); }
};

}  // namespace

TEST_F(Offers, ComeAndGoByThemselves) {
  DataManager::TryOwnSkipAdsTicket(1, "test");
  game.Run(19);
  EXPECT_FALSE(IsOffered(Advert));
  game.Run(2);
  EXPECT_TRUE(IsOffered(Advert));
  EXPECT_EQ(On(Advert, "Plate/Value"), "+10");
  // 36 seconds in, nobody has touched it, and it has left by itself.
  game.Run(15);
  EXPECT_FALSE(IsOffered(Advert));
  game.Run(26);
  EXPECT_TRUE(IsOffered(Gems));
  // Three texts in one: +20, then the price 40, then 20% off, which is 50 * 4 / 5.
  EXPECT_EQ(On(Gems, "Plate/Value") + On(Gems, "Buy/Price/Amount") + On(Gems, "Special/Text"), "+204020% off");
  Touch(Hud, "StatOffers/Gems/Panel/CloseButton");
  game.Run(1);
  EXPECT_FALSE(IsOffered(Gems));
}

TEST_F(Offers, WaitUntilThePlayerIsFree) {
  DataManager::TryOwnSkipAdsTicket(1, "test");
  // Handed to the boss by address, so it is declared first and outlives the fight.
  const EnemyData king{.EnemyType = EnemyType::Boss};
  const auto boss = MakeEnemy();
  boss->InitData(&king, {});
  struct Row {
    const char* name;
    std::function<void()> begin, end;
  };
  const Row rows[] = {
      {"a fight with a boss", [&] { boss->ApplyStateChange(EnemyState::Combat); },
       [&] { boss->ApplyStateChange(EnemyState::Idle); }},
      {"another screen", [] { Layers().ShowShopLayer(); }, [] { Layers().HideLayer(LayerType::Shop); }},
  };
  // The fight starts before the offer is due at 20 seconds and goes on past that.
  rows[0].begin();
  game.Run(30);
  EXPECT_FALSE(IsOffered(Advert)) << "it waits";
  rows[0].end();
  game.Run(2);
  EXPECT_TRUE(IsOffered(Advert));
  for (const Row& row : rows) {
    SCOPED_TRACE(row.name);
    row.begin();
    // Longer than the 15 seconds after which an untouched offer was gone in the first test, so
    // time in hiding must not count as time on show.
    game.Run(20);
    EXPECT_FALSE(IsOffered(Advert));
    row.end();
    game.Run(1);
    EXPECT_TRUE(IsOffered(Advert)) << "it has been seen for a few seconds only";
  }
}

TEST_F(Offers, ArePaidAndGivenOnce) {
  DataManager::TryOwnSkipAdsTicket(5, "test");
  game.Player().Gem = 100;
  game.Run(21);
  Buy(Advert);
  EXPECT_EQ(Health(), 10);
  EXPECT_EQ(DataManager::GetSkipAdsTicketCount(), 4);
  game.Run(0.5);
  EXPECT_FALSE(IsOffered(Advert));

  game.Run(38);
  Buy(Gems);
  EXPECT_EQ(game.Player().Gem, 100) << "first he is asked";
  EXPECT_EQ(TextAt(LayerType::StatGemLayer, "Panel/Plate/Value"), "20");
  // A minute of thinking must not cost him the offer while the question is open.
  game.Run(60);
  Touch(LayerType::StatGemLayer, "Panel/Buy");
  EXPECT_EQ(game.Player().Gem, 60);
  // The 10 from the advert and these 20.
  EXPECT_EQ(Health(), 30);
  game.Run(1);
  EXPECT_FALSE(IsOffered(Gems));
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 60);
  EXPECT_EQ(Health(), 30);

  Begin();
  // The first advert was taken in the run before, so the count of views has to survive the kill
  // for this one, the second, to be doubled from 10 to 20.
  game.Run(21);
  EXPECT_EQ(On(Advert, "Plate/Value") + On(Advert, "Special/Text"), "+20×2") << "every second one";
}

TEST_F(Offers, LeaveNoHalfABargainWhenTheGameIsKilled) {
  game.Player().Gem = 100;
  // This is the state that the kill below falls back to: 100 gems and no boost.
  DataManager::SaveData();
  game.Run(61);
  Buy(Gems);
  game.Run(1);
  Tap(Part(LayerType::StatGemLayer, "Panel/Buy"));
  EXPECT_EQ(game.Player().Gem, 60);
  game.Restart(PlayerGame::Ending::Killed);  // before that turn was saved
  EXPECT_EQ(game.Player().Gem, 100);
  EXPECT_EQ(Health(), 0);
}

TEST_F(Offers, AreNoneOfWhatCannotBeHad) {
  game.Run(40);  // neither a ticket nor an advert
  EXPECT_FALSE(IsOffered(Advert));
  // The wait was over long ago, so with a ticket the offer comes within 2 seconds and does not
  // start to wait again.
  DataManager::TryOwnSkipAdsTicket(1, "test");
  game.Run(2);
  EXPECT_TRUE(IsOffered(Advert)) << "it was only late";
}

TEST(StatOffers, TakeTurns) {
  SteppedGame game;
  using enum RewardType;
  DataManager::PlayerData = PlayerData{.MapStage = 1};
  const std::vector<RewardType> stats{MaxHealth, HealthRegen, SlashAttack, MagicAttack};
  const auto likes = [](std::vector<RewardType> liked, float chance) {
    return std::vector{BiomePriorityStatConfig{.BiomeId = 1, .PriorityTotalChance = chance, .PriorityStats = liked}};
  };
  const auto list = [](std::vector<RewardType> recent) {
    SavedList<int> numbers = Empty;
    for (const RewardType stat : recent) numbers.push_back(static_cast<int>(stat));
    return numbers;
  };
  // The choice has chance in it, so each rule is tried 50 times. In order: the one of four that is
  // not among the last three is taken; if all are recent, the one whose last turn is longest ago,
  // though it came twice; a single stat is taken even if recent; a liked one is sure at chance 1,
  // but not if it was recent; at chance 0 the others are taken.
  for (int i = 0; i < 50; ++i) {
    EXPECT_EQ(PickStat(stats, list({MaxHealth, HealthRegen, SlashAttack}), 3, {}), MagicAttack);
    EXPECT_EQ(PickStat({MaxHealth, HealthRegen}, list({HealthRegen, HealthRegen, MaxHealth}), 3, {}), HealthRegen);
    EXPECT_EQ(PickStat({MaxHealth}, list({MaxHealth}), 3, {}), MaxHealth);
    EXPECT_EQ(PickStat(stats, list({}), 3, likes({SlashAttack}, 1)), SlashAttack);
    EXPECT_NE(PickStat(stats, list({SlashAttack}), 3, likes({SlashAttack}, 1)), SlashAttack);
    EXPECT_NE(PickStat(stats, list({}), 3, likes({SlashAttack}, 0)), SlashAttack);
  }
}

// ---- with the game's own balance ----

namespace {

struct OwnBalance : testing::Test {
  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();
};

}  // namespace

// On every map nearly all stats can be offered, and a ticket or a gem brings at least as much as in the shop.
TEST_F(OwnBalance, MakesEveryOfferABargain) {
  for (const MapSpawnData& map : config->GetMaps()) {
    DataManager::PlayerData = PlayerData{.MapStage = map.MapId};
    int offered = 0, count = 0;
    for (const RewardType stat : InfinityHelper::GetAllUnlockedRewardStatsType(config->GetMaps(), map.MapId)) {
      SCOPED_TRACE(Format("{0} on map {1}", NameOf(stat), map.MapId));
      const auto forAdvert = BoostWorth(stat, config->GetPopupStatAdsConfig()->GemValue, {49, 49});
      // There is a worth for exactly those stats that are sold; the others are skipped and not
      // counted.
      ASSERT_EQ(forAdvert.has_value(), IsSold(stat));
      if (!forAdvert) continue;
      ++count;
      // Products of other stats, or without a free daily turn, are compared with 0 instead.
      for (const StatProduct& product : config->GetStatProducts()) {
        const bool takesTicket = product.Reward.RewardType == stat && product.IsDailyFree;
        EXPECT_GE(forAdvert->Quantity, takesTicket ? BoostFor(product, BoostPrice::Advert).Quantity : 0);
      }
      // Counts the prices that are still a bargain when a fifth is taken off, so 50 is judged as
      // 40.
      for (const int price : config->GetPopupStatGemConfig()->GemPriceOptions)
        offered += IsBargain(*BoostWorth(stat, price, {249, 250}), price * 4 / 5);
    }
    // Summed over all stats of the map: 5 stats need 10 of 15, so one with a single good price can
    // be made up for by another with three.
    EXPECT_GE(offered, count * 2) << "of three prices for each stat";
  }
}

TEST_F(OwnBalance, OffersAFewThingsInAnHour) {
  Window::SetShape({.size = {1080, 2400}});
  DataManager::PlayerData = PlayerData{.MapStage = 2, .SkipAdsTicketCount = 9};
  DataManager::SetTutorialCompleted(TutorialType::TutOpenChest);
  Instantiate(Templates::Get("managers/screens"));
  game.Frame();
  const auto managers = LayerManager::Instance()->GetLayer(Hud)->Owner().GetAllInChildren<StatOfferManager>();
  std::vector<int> minutes;  // in which something came
  bool wasOffered = false;
  for (int second = 0; second < 3600; ++second) {
    // Four steps of a quarter second, so the hour takes 14400 frames and the offers are looked at
    // once a second.
    for (int i = 0; i < 4; ++i) game.Frame(0.25);
    const auto offered = std::ranges::count_if(managers, [](const auto& manager) { return manager->IsOffering(); });
    ASSERT_LE(offered, 1);
    // Notes only the second in which an offer appears: `exchange` keeps the new state and returns
    // the old one. An offer that is there from second 400 to 414 is noted once, as minute 6.
    if (!std::exchange(wasOffered, offered > 0) && offered > 0) minutes.push_back(second / 60);
  }
  EXPECT_THAT(minutes, testing::SizeIs(testing::AllOf(testing::Ge(3), testing::Le(5))));
  // The first five minutes stay free of offers.
  EXPECT_GE(minutes.front(), 5);
  game.TakeProblems();
  Window::Close();
}

// Adverts that a player asks for, from a service that behaves in every way that services do.
#include <gmock/gmock.h>

#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "engine/screen/button.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "services/ad_service.h"
#include "services/adverts/ad_manager.h"
#include "tests/screens/screen_game.h"
#include "tests/support/test_services.h"
#include "ui/widgets/price_button.h"

using namespace game;
using enum AdvertManner;
using testing::ElementsAre;

namespace {

// Opens the screens with adverts loaded and ready. The services are a member, so they exist before
// the constructor's body asks for the AdmobManager.
struct Adverts : ScreenGame {
  explicit Adverts(const char* config = R"({"InterstitialAdsRuleConfig": {}})") : ScreenGame(config) {
    OpenScreens();
    AdmobManager::Instance();
    game.Run(20);  // they are loaded once the game has begun
  }
  // True when the request was taken, which doesn't mean that an advert appears. Both callbacks
  // write into heard, so their order can be compared as well as their number.
  bool Watch() {
    return AdService::TryShowRewarded(
        "test", [this] { heard.push_back("paid"); }, [this] { heard.push_back("over"); });
  }
  // As a player who stays until the end, or leaves at once.
  void Close(double after) {
    // Gives up quietly when no card appears, so the same call also serves the manners that never
    // show one.
    if (!game.RunUntil([this] { return services.Adverts().Card() != nullptr; }, 15)) return;
    game.Run(after);
    services.Adverts().Card()->FindChild("Area/Cross")->Get<Button>()->onClick();
    game.Run(3);
  }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

  TestServices services;
  std::vector<std::string> heard;
};

}  // namespace

TEST_F(Adverts, EndOncePayAtMostOnceAndLetTimeGoOn) {
  using Ends = std::vector<std::string>;
  // afterAll is what is heard when the player stays six seconds, afterASecond when they leave
  // after one. Late hears "over" before "paid", so the reward may follow the end.
  const struct {
    AdvertManner manner;
    Ends afterAll, afterASecond;
  } rows[] = {{Fine, {"paid", "over"}, {"over"}},        {NeverShows, {"over"}, {"over"}},
              {Late, {"over", "paid"}, {"over"}},        {Lost, {"over"}, {"over"}},
              {Unrewarded, {"over"}, {"over"}},          {RewardsLast, {"paid", "over"}, {"over"}},
              {RewardsTwice, {"paid", "over"}, {"over"}}};
  std::vector<std::string> sources;  // of revenue
  AdmobManager::Instance().OnBackgroundAdImpression.Add(
      &*Layers().GetLayer(LayerType::HUD),
      [&](const AdImpressionData& advert) { sources.push_back(advert.Placement); });
  for (const auto& [manner, afterAll, afterASecond] : rows)
    for (const auto& [seconds, ends] : {std::pair(6, afterAll), std::pair(1, afterASecond)}) {
      services.Adverts().manner = manner;
      ASSERT_TRUE(Watch()) << NameOf(manner);
      const double before = Time::Now();
      // The refused request must call neither callback: an extra "over" from it would spoil the
      // comparison of Heard() below.
      EXPECT_FALSE(Watch()) << "one at a time";
      Close(seconds);
      game.Run(15);
      EXPECT_EQ(Heard(), ends) << NameOf(manner) << " after " << seconds;
      EXPECT_EQ(Time::Scale(), 1);
      EXPECT_GT(Time::Now(), before);
      TakeMessage();
    }
  // Four of the seven manners pay after six seconds: Fine, Late, RewardsLast and RewardsTwice, the
  // last counted once. None pays after one second.
  EXPECT_EQ(game.Player().AdsData->LifetimeRewardedAdCount, 4);
  // The last advert was left after a second and has already said "over". Its reward still arrives
  // and is paid.
  services.Adverts().Reward();
  EXPECT_THAT(Heard(), ElementsAre("paid")) << "also when the service takes its time";
  EXPECT_THAT(sources, testing::AllOf(testing::SizeIs(10), testing::Each("test")));
}

TEST_F(Adverts, StopTheGamesTimeUntilTheyAreOverOrReset) {
  Watch();
  const double before = Time::Now();
  game.Run(4);
  EXPECT_EQ(Time::Now(), before);
  // Reset ends the advert on the spot: "over" is heard before the game runs another frame, and
  // nothing is paid.
  AdmobManager::Reset();
  EXPECT_THAT(Heard(), ElementsAre("over"));
  // Lets the game run whether or not a card is left, so the next line can see that time moves
  // again.
  Close(0);
  EXPECT_GT(Time::Now(), before);
  AdmobManager::Initialize();
  game.Run(20);
  EXPECT_TRUE(Watch());
  Close(0);
}

TEST_F(Adverts, AreReplacedByATicketWhoeverHasOne) {
  DataManager::TryOwnSkipAdsTicket(1, "test");
  game.Phone().isOnline = false;
  // The ticket is spent in place of an advert, so this works offline, and both callbacks have come
  // by the time the call returns.
  EXPECT_TRUE(Watch());
  EXPECT_THAT(Heard(), ElementsAre("paid", "over"));
  EXPECT_EQ(DataManager::GetSkipAdsTicketCount(), 0);
  EXPECT_FALSE(Watch());
  EXPECT_EQ(TakeMessage(), "No internet connection.");
  game.Phone().isOnline = true;
  services.Adverts().manner = NeverShows;
  // Taken at first, since the trouble shows only later: the message comes while the game runs on,
  // not from the return value.
  EXPECT_TRUE(Watch());
  game.Run(1);
  EXPECT_EQ(TakeMessage(), "No ad is available right now.");
}

TEST_F(Adverts, AButtonForOneFollowsTheNetworkAndSaysSo) {
  Layers().ShowBuyTicketLayer(RewardType::TowerTicket);
  game.Run(2);
  const auto prices = Layers().GetLayer(LayerType::BuyTicket)->Owner().GetAllInChildren<PriceButton>();
  const auto advert = std::ranges::find_if(prices, [](const auto& price) { return price->TakesAdvert(); });
  ASSERT_NE(advert, prices.end());
  const Ref<Button> button = (*advert)->Owner().GetInChildren<Button>();
  EXPECT_TRUE(button->IsInteractable());
  game.Phone().isOnline = false;
  // The game hasn't run since the network went, so the button is still enabled and the tap gets
  // through to the message. A second later it is disabled.
  Tap(button->Owner());
  game.Run(1);
  EXPECT_EQ(TakeMessage(), "No internet connection.");
  EXPECT_FALSE(button->IsInteractable());
  game.Phone().isOnline = true;
  // The button comes back through this event, without a frame in between.
  GameEvents::OnServerTimeSynced(Clock::UtcSeconds());
  EXPECT_TRUE(button->IsInteractable());
}

TEST_F(Adverts, AreAskedForEverMoreRarelyWhileThereAreNone) {
  services.Adverts().manner = NeverLoads;
  std::vector<int> waits;
  double last = Time::Now();
  AdmobManager::Instance().OnVideoFailedToLoad.Add(&*Layers().GetLayer(LayerType::HUD), [&] {
    waits.push_back(static_cast<int>(std::lround(Time::Now() - last)));
    last = Time::Now();
  });
  // Uses up the advert that was loaded before the manner changed, so that a new one has to be
  // asked for.
  Watch();
  Close(1);
  game.Run(150);
  ASSERT_GE(waits.size(), 6u);
  // The first wait is counted from the start of the test and not from a failure, so it says
  // nothing about the pauses.
  waits.erase(waits.begin());
  waits.resize(5);
  // The pauses double, 2, 4, 8, 16, 32. With the half second of asking the first is 2.5, which
  // lround makes 3, and the last 32.5, which becomes 33.
  EXPECT_THAT(waits, ElementsAre(3, 5, 9, 17, 33)) << "half a second of each is the asking";
  EXPECT_FALSE(AdService::HasRewarded());
}

// ---- adverts that come between ----

TEST_F(Adverts, ComeBetweenByTheAccountsAge) {
  const struct {
    const char *created, *today;
    // An interval of 0 stands for a refusal. The fourth and fifth rows differ only in the adverts
    // watched: with 5 the interval is 300, with 6 there is none.
    int watched, interval;
  } rows[] = {{"2026-01-10 00:00:00", "2026-08-25", 0, 0},  // not yet for anybody
              {"2026-01-10 00:00:00", "2026-08-28", 0, 0},
              {"2026-01-10 00:00:00", "2026-09-05", 30, 240},
              {"2026-09-01 23:00:00", "2026-09-05", 5, 300},
              {"2026-09-01 23:00:00", "2026-09-05", 6, 0},
              {"nonsense", "2026-09-05", 0, 0}};
  for (const auto& [created, today, watched, interval] : rows) {
    const int64_t now = Clock::UtcSeconds();
    const auto then = ReadMoment(today);
    // TurnClock takes a difference, so the present is subtracted. The 3600 makes it one o'clock:
    // an account created on 1 September at 23:00 is then 3 days and 2 hours old, though four dates
    // have gone by.
    game.TurnClock(static_cast<double>((then->ticks - UnixEpochTicks) / TicksPerSecond + 3600 - now));
    game.Player().CreateTimeString = created;
    // Replaced as a whole, so nothing worked out for the row before is carried into this one.
    game.Player().AdsData = AdsPlayerData{.LifetimeRewardedAdCount = watched};
    // Left unset on purpose of the check: the call has to write 0 even when it returns false.
    int seconds;
    EXPECT_EQ(AdService::TryGetInterstitialIntervalSeconds(seconds), interval > 0) << created << today;
    EXPECT_EQ(seconds, interval) << created << today;
  }
}

namespace {

// Adds a single checkpoint that allows an advert every 60 seconds from day 0, and two products
// that remove adverts. Most timings in the tests below come from these 60 seconds and the
// countdown of 5.
struct Between : Adverts {
  Between()
      : Adverts(R"({"InterstitialAdsRuleConfig": {"IsInterstitialAdsEnabled": true,
          "Checkpoints": [{"CheckpointId": "d4", "Day": 0, "IntervalSeconds": 60}]},
        "IAPProductSO": {"Products": [{"PackID": 401, "ProductId": "small", "ProductType": "RemoveAds", "RealPrice": 5},
          {"PackID": 402, "ProductId": "big", "ProductType": "RemoveAds", "RealPrice": 9.99}]}})") {
    game.TurnClock(86400 * 365);
    game.Player().CreateTimeString = "2026-10-01 00:00:00";
    // Stopped first, so that the scheduler that runs afterwards is the one that reports to this
    // fixture's callbacks.
    AdService::StopAutomaticInterstitialScheduler();
    Start();
  }
  bool Start() {
    const auto tick = [this](int left) {
      // Makes a countdown without end fail instead of filling the list for ever.
      if (ticks.size() > 1000) throw std::runtime_error("it counts for ever");
      ticks.push_back(left);
    };
    return AdService::StartAutomaticInterstitialScheduler(
        "ad_setting_home", tick, [this](bool shown) { shows.push_back(shown); }, 5);
  }
  std::vector<int> ticks;
  std::vector<bool> shows;
};

}  // namespace

TEST_F(Between, ACountdownComesBeforeThemAndAnIntervalAfter) {
  game.Run(59);
  EXPECT_THAT(ticks, ElementsAre());
  EXPECT_TRUE(Start()) << "it runs already";
  // 59 and 8 make 67: the countdown begins at about 60, takes five seconds and ends with a tick of
  // 0, six ticks in all.
  game.Run(8);
  EXPECT_THAT(ticks, ElementsAre(5, 4, 3, 2, 1, 0));
  Close(1);
  EXPECT_THAT(shows, ElementsAre(true));
  // Close has run 3 seconds after the cross, so this makes 58, still short of the interval. The 6
  // after it make 64, and the next countdown has begun.
  game.Run(55);
  EXPECT_EQ(ticks.size(), 6u);
  game.Run(6);
  EXPECT_GT(ticks.size(), 6u);

  DataManager::TryOwnSkipAdsTicket(1, "test");
  // Stopped in the middle of the second countdown, which reports false once. The 100 seconds after
  // it bring nothing more.
  EXPECT_TRUE(AdService::StopAutomaticInterstitialScheduler());
  EXPECT_THAT(shows, ElementsAre(true, false)) << "the countdown goes";
  game.Run(100);
  EXPECT_EQ(shows.size(), 2u);
}

TEST_F(Between, WhoWatchesOneOrBuysAnythingIsLeftAlone) {
  // Two seconds into the countdown. The advert that the player asks for breaks it off, hence the
  // single false.
  game.Run(62);
  ASSERT_FALSE(ticks.empty());
  ASSERT_TRUE(Watch());
  Close(6);
  EXPECT_THAT(shows, ElementsAre(false));
  ticks.clear();
  // Together with the 3 in Close this stays below 60: the watched advert has started the interval
  // anew.
  game.Run(50);
  EXPECT_THAT(ticks, ElementsAre());
  DataManager::RecordPurchase("pack");
  game.Run(200);
  EXPECT_THAT(ticks, ElementsAre());
  EXPECT_FALSE(Start());
}

TEST_F(Between, TheyWaitWhileTheHeroPlaysAlone) {
  const auto autoPlay = SceneObject::Make("auto play")->Add<AutoPlayManager>();
  autoPlay->StartAutoPlay(false);
  ASSERT_TRUE(autoPlay->IsAutoPlaying());
  game.Run(200);
  EXPECT_THAT(ticks, ElementsAre());
  autoPlay->StopAutoPlay("manual_move");
  // Three seconds are enough because the interval ran out long ago. Only the hero playing alone
  // held the countdown back.
  game.Run(3);
  EXPECT_FALSE(ticks.empty());
}

TEST_F(Between, NoneComesWhileNobodyTouchesTheScreen) {
  game.Pass(301);
  game.Run(200);
  EXPECT_THAT(ticks, ElementsAre());
  // Pressed and never released, so the finger lies on the screen through all that follows without
  // another touch.
  Window::Touched()({.phase = TouchEvent::Phase::Pressed, .position = {1, 1}});
  game.Run(400);
  EXPECT_FALSE(ticks.empty()) << "a finger that steers lies still for long";
}

TEST_F(Between, ModesAreLeftAlone) {
  // The using-declaration makes SetActive callable from the test, which can then change the mode
  // without starting one.
  struct Modes : GameMode {
    using GameMode::SetActive;
  };
  game.Run(62);
  ASSERT_FALSE(ticks.empty());
  Modes::SetActive(GameModeType::TowerClimbing);
  game.Run(100);
  // The mode changed about two seconds into the countdown, so it must have halted before the end.
  // Back in no mode, nine seconds are enough for an advert to appear.
  EXPECT_LT(ticks.size(), 5u);
  EXPECT_FALSE(services.Adverts().Card());
  Modes::SetActive(GameModeType::None);
  game.Run(9);
  EXPECT_TRUE(services.Adverts().Card());
  Close(0);
}

TEST_F(Between, OneThatComesLateBringsNoOfferIntoAFight) {
  struct Modes : GameMode {
    using GameMode::SetActive;
  };
  TestServices::OpenStore();
  // The order matters, since the offer is made once: the fight comes first and must not use it up,
  // so that the second advert can still bring it.
  for (const GameModeType mode : {GameModeType::TowerClimbing, GameModeType::None}) {
    game.Run(67);
    Modes::SetActive(mode);
    Close(1);
    EXPECT_EQ(IsOpen(LayerType::NoForceAdsOffer), mode == GameModeType::None);
    Modes::SetActive(GameModeType::None);
  }
}

TEST_F(Between, OneThatIsRefusedDoesNotCountDownAgainAndAgain) {
  game.Run(62);
  ASSERT_FALSE(ticks.empty());
  // Refused after the countdown has begun: it still runs down to 0, reports false once and doesn't
  // start again, though 100 seconds are longer than the interval.
  game.Player().AdsData->InterstitialAdsCheckpointEvaluations.front()->IsEnabled = false;
  game.Run(100);
  EXPECT_THAT(ticks, ElementsAre(5, 4, 3, 2, 1, 0));
  EXPECT_THAT(shows, ElementsAre(false));
}

TEST_F(Between, NothingIsCountedDownToWhatIsRefusedBefore) {
  game.Run(30);
  game.Player().AdsData->InterstitialAdsCheckpointEvaluations.front()->IsEnabled = false;
  game.Run(100);
  EXPECT_THAT(ticks, ElementsAre());
}

TEST_F(Between, OneThatIsRefusedIsOverAtOnce) {
  const auto tell = [this] { heard.push_back("over"); };
  game.Player().AdsData->InterstitialAdsCheckpointEvaluations.front()->IsEnabled = false;
  // The manager tells the end even of a request it refuses, while AdService below returns false
  // and stays silent. RequestShowInterAdsNoCheck shows an advert in spite of the disabled
  // checkpoint.
  EXPECT_FALSE(AdmobManager::Instance().TryRequestShowInterstitial("test", tell));
  EXPECT_THAT(Heard(), ElementsAre("over"));
  EXPECT_FALSE(AdService::TryShowInterstitial("test", tell));
  EXPECT_THAT(Heard(), ElementsAre()) << "screens hear of what they have seen";
  AdmobManager::Instance().RequestShowInterAdsNoCheck("test");
  game.Run(1);
  EXPECT_TRUE(services.Adverts().Card());
  Close(0);
}

TEST_F(Between, TheGameCanEndWhileItCounts) {
  game.Run(62);
  const size_t counted = ticks.size();
  ASSERT_GT(counted, 0u);
  // Quitting in mid-countdown must not bring one last tick.
  game.Quit();
  EXPECT_EQ(ticks.size(), counted);
}

TEST_F(Between, AfterTheFirstOneAStoreOffersToDoWithoutOnce) {
  constexpr auto Offer = LayerType::NoForceAdsOffer;
  NoForceAdsOfferDisplayMode mode;
  // Sits through one interval and its advert, then answers whether the offer came up. It closes
  // the offer again, so the next call starts without one.
  const auto see = [this] {
    game.Run(67);
    Close(1);
    const bool isOffered = IsOpen(Offer);
    if (isOffered) {
      EXPECT_EQ(TextAt(Offer, "Panel/Packs/Small/Buy/Label"), "$5.00");
      EXPECT_EQ(TextAt(Offer, "Panel/Packs/Big/Buy/Label"), "$9.99");
      Touch(Offer, "Panel/CloseButton");
    }
    return isOffered;
  };
  // Without a store there is no offer, and this advert doesn't use up the one chance: the next
  // call, with a store, still gets it.
  EXPECT_FALSE(see()) << "nobody sells it";
  EXPECT_FALSE(AdService::TryGetNoForceAdsOfferDisplayMode(mode));
  TestServices::OpenStore();
  EXPECT_TRUE(see());
  EXPECT_TRUE(AdService::TryGetNoForceAdsOfferDisplayMode(mode));
  EXPECT_EQ(mode, NoForceAdsOfferDisplayMode::SmallDeal);
  EXPECT_FALSE(see());
  // A number that is no mode the layer knows is refused and not shown as an empty panel.
  EXPECT_FALSE(Layers().ShowNoForceAdsOffer(static_cast<NoForceAdsOfferDisplayMode>(4)));
  EXPECT_TRUE(Layers().ShowNoForceAdsOffer(NoForceAdsOfferDisplayMode::BigDeal));
  EXPECT_FALSE(IsShown(Offer, "Panel/Packs/Small"));
  EXPECT_TRUE(IsShown(Offer, "Panel/Packs/Big"));

  EXPECT_TRUE(IsShown(LayerType::HUD, "Area/NoAds"));
  // Forgets the adverts seen so far, and with them the right to an offer. The flag set next brings
  // it back without any advert, now with both packs.
  game.Player().AdsData = AdsPlayerData{};
  EXPECT_FALSE(AdService::TryGetNoForceAdsOfferDisplayMode(mode));
  ConfigHolder::Instance()->ApplyRemoteData(
      FromJson<GameConfigWrapper>(R"({"FeatureFlagConfig": {"isStoreChecking": true}})"));
  EXPECT_TRUE(AdService::TryGetNoForceAdsOfferDisplayMode(mode)) << "who reviews the app sees it at once";
  EXPECT_EQ(mode, NoForceAdsOfferDisplayMode::Both);
  for (const bool sells : {false, true}) {
    OutsideServices::Now().Store = sells ? std::make_shared<TestStore>() : nullptr;
    // No event is raised when the store comes or goes. The button has to notice by itself within
    // this time.
    game.Run(1.1);
    EXPECT_EQ(IsShown(LayerType::HUD, "Area/NoAds"), sells) << "prices may come at any time";
  }
  DataManager::RecordPurchase("pack");
  EXPECT_FALSE(IsShown(LayerType::HUD, "Area/NoAds")) << "who has bought it is offered it no more";
}

// Analytics and remote values, from the first event to the server.
#include "services/platform/cloud_services_manager.h"

#include <gmock/gmock.h>

#include "analytics/iap_tracking_session_service.h"
#include "analytics/tracking_service.h"
#include "analytics/user_behavior_tracker.h"
#include "core/game_config.h"
#include "devserver/analytics_desk.h"
#include "engine/base/loop.h"
#include "save/local_database_manager.h"
#include "save/records/popup_stat_save_data.h"
#include "services/platform/attribution_manager.h"
#include "services/platform/outside_services.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A service whose device may lack something at first.
struct FakeCloud : CloudService {
  // The count is lowered before it is compared, so 0 and 1 both let the first check succeed; 2
  // gives one refusal (2 to 1) and then a yes (1 to 0).
  int checksUntilAvailable = 0;
  // An empty map stands for a fetch that worked and brought nothing. A test resets it to nullopt
  // for a fetch that brought no answer.
  std::optional<Values> values{Values()};
  // Fetches are counted from one, so a failsAt of 0 matches none of them.
  int fetches = 0, failsAt = 0;
  // Events, properties and failures share one list, so that a test can check their order among
  // each other.
  std::vector<std::string> told;
  std::string player;

  Task<bool> CheckAvailable() override {
    co_await NextFrame();
    co_return --checksUntilAvailable <= 0;
  }
  void Begin(const std::string& who) override { player = who, told.push_back("begin"); }
  void LogEvent(const std::string& name, const AnalyticsParameters&) override { told.push_back(name); }
  void SetUserProperty(const std::string& name, const std::string& value) override {
    told.push_back(name + "=" + value);
  }
  void ReportFailure(const std::string& line) override { told.push_back(line); }
  Task<std::optional<Values>> FetchRemoteValues() override {
    // The count goes up before the throw, so a fetch that fails is counted too.
    if (++fetches == failsAt) throw std::runtime_error("out of order");
    co_return values;
  }
};

// The destructor empties OutsideServices because it is shared by the whole process: a fake left
// there would be met by the next test.
struct Cloud : testing::Test {
  ~Cloud() override { OutsideServices::Now() = {}; }
  // As the first scene does.
  CloudServicesManager& Begin() {
    const auto run = SceneObject::Make("Run");
    run->Add<AttributionManager>();
    return *run->Add<CloudServicesManager>();
  }
  PlayerGame game;
};

// The address has to be set before the manager starts. No fake is put into OutsideServices here,
// so events take the way to the deployment's server.
struct OwnServersCloud : Cloud {
  OwnServersCloud() {
    Deployment::Set("AnalyticsServer", "https://desk/analytics");
    Begin().StartInitCloudApp();
  }
  // What has arrived, since the last look. Whether the server took it is the transport's business.
  std::vector<std::string> Arrived() {
    for (const HttpRequest& request : game.Servers().TakeRequests())
      desk.Reply({.path = request.address.substr(request.address.find("/analytics")), .body = request.body});
    const std::vector<std::string> all = desk.Events();
    // seen_ takes the new total and gives back the old one: after three events, a fourth makes
    // first point at index 3, and just that one is returned. This needs the desk's list to keep
    // what it has and to grow at its end.
    const auto first = all.begin() + static_cast<long>(std::exchange(seen_, all.size()));
    return {first, all.end()};
  }
  AnalyticsDesk desk;

 private:
  size_t seen_ = 0;
};

}  // namespace

TEST_F(Cloud, WhatComesBeforeTheServiceWaitsInItsOrder) {
  const auto cloud = std::make_shared<FakeCloud>();
  cloud->checksUntilAvailable = 2;
  OutsideServices::Now().Cloud = cloud;
  CloudServicesManager& manager = Begin();
  manager.StartInitCloudApp();
  TrackingService::TrackEventWithoutParam("first");
  TrackingService::SetUserProperty("is", "a");
  TrackingService::SetUserProperty("is", "b");
  TrackingService::TrackEventWithoutParam("second");
  // A file that cannot be read is reported as a failure, which has to wait for the service like
  // the events before it.
  Files::Write("popupStatState.dat", "rubbish");
  EXPECT_FALSE(LocalDatabaseManager::LoadPopupStatData());
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  // The first check refuses, and the next comes about a minute later: nothing is told after 59
  // seconds, everything after 61.
  game.Run(59);
  EXPECT_THAT(cloud->told, IsEmpty());
  game.Run(2);
  // The property goes ahead of the events, and with its last value: "a" was replaced before
  // anybody could hear it.
  EXPECT_THAT(std::exchange(cloud->told, {}),
              ElementsAre("begin", "is=b", "first", "second", testing::HasSubstr("popupStatState.dat cannot be read")));
  EXPECT_TRUE(manager.GetRemoteConfigValueComplete);

  // The service has "b" already, so setting it again tells nothing, while an event now goes
  // through at once.
  TrackingService::SetUserProperty("is", "b");
  TrackingService::TrackEventWithoutParam("third");
  // For a native player the event is held back, but a changed property is still told.
  game.Player().IsNative = true;
  TrackingService::TrackEventWithoutParam("of a developer");
  TrackingService::SetUserProperty("is", "c");
  EXPECT_THAT(cloud->told, ElementsAre("third", "is=c"));
}

TEST_F(Cloud, KnowsThatAPlayerHasComeBackButNotWhoHeIs) {
  std::set<std::string> players;
  for (int run = 0; run < 2; ++run) {
    // Each run has a fresh fake, so the id read below was told in that run and is not left from
    // the one before.
    const auto cloud = std::make_shared<FakeCloud>();
    OutsideServices::Now().Cloud = cloud;
    Begin().StartInitCloudApp();
    game.Run(1);
    players.insert(cloud->player);
    game.Restart();
  }
  // Two different ids would leave two entries in the set.
  EXPECT_EQ(players.size(), 1u);
  EXPECT_THAT(*players.begin(), testing::AllOf(testing::SizeIs(32), testing::Ne(GameConfig::DeviceId())));
}

TEST_F(Cloud, KnowsWhereAPlayerCameFromInTextsToo) {
  const auto cloud = std::make_shared<FakeCloud>();
  OutsideServices::Now().Cloud = cloud;
  Begin().StartInitCloudApp();
  game.Run(1);
  cloud->told.clear();
  // The flags come as texts in varying capitals: "True" counts as a first launch. It also goes
  // before retargeting, since no retarget_ property is told here.
  CloudServicesManager::OnConversionDataSuccess(
      {{"media_source", "web"}, {"campaign", "summer"}, {"is_first_launch", "True"}, {"is_retargeting", "true"}});
  EXPECT_THAT(std::exchange(cloud->told, {}),
              ElementsAre("network=web", "campaign=summer", "media_source=web", "first_campaign=summer",
                          "first_media_source=web", "af_conversion_data"));
  // Without a campaign in the data no campaign property is told, and as this is no first launch,
  // the source goes under retarget_ instead of first_.
  CloudServicesManager::OnConversionDataSuccess(
      {{"media_source", "tv"}, {"is_first_launch", "false"}, {"is_retargeting", "true"}});
  EXPECT_THAT(cloud->told,
              ElementsAre("network=tv", "media_source=tv", "retarget_media_source=tv", "af_conversion_data"));
}

TEST_F(Cloud, RemoteValuesStayUntilOthersCome) {
  const auto cloud = std::make_shared<FakeCloud>();
  // This makes the fetches below fail in two ways: the second throws, and the other four come back
  // as nullopt. Neither may end the asking or mark the values as complete.
  cloud->values.reset(), cloud->failsAt = 2;
  OutsideServices::Now().Cloud = cloud;
  Begin().StartInitCloudApp();
  game.Run(20);
  EXPECT_EQ(cloud->fetches, 5);
  EXPECT_FALSE(CloudServicesManager::Instance()->GetRemoteConfigValueComplete);
  using Datas = RemoteConfigDatas;
  EXPECT_EQ(RemoteValues::Get(Datas::InterstitialAfterReward), 180);
  EXPECT_FLOAT_EQ(RemoteValues::GetRemoteNetIAPValue(), 0.8f);

  // One bad value must not spoil its neighbours: "soon" is no number, so the heart time stays at
  // 1200, while 90 and 0.7 are taken.
  RemoteValues::Store({{"inter_after_reward", "90"},
                       {"net_iap", "0.7"},
                       {"heart_recover_time", "soon"},
                       {"user_camp", R"({"UserCamps": {"winter": {}, "summer": {"inter_after_reward_time": 60}}})"}});
  // Two texts that must not be kept as they are: this one is cut off, and the next is valid JSON
  // followed by 1,048,576 spaces.
  RemoteValues::Store({{"user_camp", "{"}});
  RemoteValues::Store({{"user_camp", R"({"UserCamps": {"x": {}}})" + std::string(1 << 20, ' ')}});
  // What is read after the restart has to come from storage. No campaign has been told in this
  // test, so the plain 90 holds and not the 60 for summer.
  game.Restart();
  EXPECT_EQ(RemoteValues::Get(Datas::InterstitialAfterReward), 90);
  EXPECT_EQ(RemoteValues::Get(Datas::HeartRecoverTime), 1200);
  EXPECT_FLOAT_EQ(RemoteValues::GetRemoteNetIAPValue(), 0.7f);
  EXPECT_LT(Preferences::GetText("user_camp").size(), 100u) << "it is stored with every other preference";
}

TEST_F(Cloud, ASalesWeekendIsByTheCalendar) {
  // 1 January 2026 is a Thursday, which is day 4; Friday is 5, and 7 is taken for Sunday. Spaces
  // around a number are allowed, and a piece that is no number is passed over: "x, 4" still has
  // its Thursday.
  const struct {
    const char *days, *today;
    bool isSale;
  } rows[] = {{"0,5,6", "2026-01-01", false},
              {"0,5,6", "2026-01-02", true},
              {" 7 ", "2026-01-04", true},
              {"x, 4", "2026-01-01", true},
              {"", "2026-01-02", false}};
  for (const auto& [days, today, isSale] : rows) {
    const double now = static_cast<double>(Clock::UtcTicks());
    // TurnClock takes a difference in seconds, negative when the next row lies earlier, as from 4
    // January back to the 1st. The added minute keeps a small rounding error in these large
    // doubles from ending on the day before.
    game.TurnClock((static_cast<double>(ReadMoment(today)->ticks) - now) / TicksPerSecond + 60);
    Preferences::SetText("weekend_sale_days", days);
    EXPECT_EQ(RemoteValues::IsTodayWeekendSaleDay(), isSale) << days << " on " << today;
  }
  // The clock still stands on the day of the last row, 2 January 2026.
  EXPECT_EQ(RemoteValues::GetCurrentWeekId(), 104);
}

// ---- the deployment's own server ----

TEST_F(OwnServersCloud, GetsEventsInBatchesWithTheirParametersInOrder) {
  game.Servers().On("analytics", {});
  TrackingService::TrackUpgradeSlot(3, 7);
  TrackingService::TrackEarnVirtualCurrency("gem", 5, 1, 6, "quest");
  TrackingService::TrackSelectCharacter("1", "Sa\"m");
  game.Run(21);
  // This has to be read before Arrived, which takes the requests away.
  EXPECT_THAT(game.Servers().requests.back().body,
              testing::HasSubstr(R"("player":")" + Preferences::GetText("reported_as") + '"'));
  // The events were tracked 21 seconds ago, and the first ten digits of the milliseconds are whole
  // seconds: 1767225621000 less 21000 gives 1767225600.
  const std::string now = std::to_string(Clock::UtcMilliseconds() - 21'000).substr(0, 10);
  EXPECT_THAT(Arrived(),
              ElementsAre(testing::StartsWith(R"({"name":"upgrade_slot","parameters":{"chapter_number":1,)"
                                              R"("biome_number":1,"slot_id":"3","level_slot_id":7,"event_time_utc":)" +
                                              now),
                          testing::HasSubstr(R"("virtual_currency_name":"gem","value":5,"balance_before":1,)"
                                             R"("balance_after":6,"virtual_currency_placement":"quest",)"),
                          testing::HasSubstr(R"("character_name":"Sa\"m")")));
  game.Run(60);
  EXPECT_THAT(game.Servers().requests, IsEmpty()) << "nothing to say";

  std::vector<std::string> taken;
  // With a handler set, the desk passes events on and doesn't list them. Arrived must still be
  // called before taken is looked at, because it is what feeds the desk.
  desk.onEvent = [&](const std::string& event) { taken.push_back(event); };
  TrackingService::TrackEventWithoutParam("next");
  game.Run(21);
  EXPECT_THAT(Arrived(), IsEmpty()) << "whoever takes them keeps them";
  EXPECT_THAT(taken, ElementsAre(testing::HasSubstr("next")));
}

TEST_F(OwnServersCloud, NothingIsLostOrCountedTwiceWhenTheServerFailsOrTheAppEnds) {
  game.Servers().On("analytics", {.status = 500});  // after it has taken them
  TrackingService::TrackEventWithoutParam("one");
  for (int save = 0; save < 3; ++save) CloudServicesManager::ReportFailure("no room");
  EXPECT_EQ(game.TakeProblems().size(), 3u);
  game.Run(21);
  EXPECT_EQ(Arrived().size(), 2u) << "a full phone says it once";
  // There is no time to send this one before the restart, so it has to come out of storage in the
  // next session.
  TrackingService::TrackEventWithoutParam("two");
  game.Restart();

  game.Servers().On("analytics", {});
  // The slash at the end must make no difference.
  Deployment::Set("AnalyticsServer", "https://desk/analytics/");
  Begin().StartInitCloudApp();
  game.Run(21);
  // The desk got "one" before the restart, though the answer was 500. Should it be sent again, it
  // must not show up as new.
  EXPECT_THAT(Arrived(), ElementsAre(testing::HasSubstr("two")));
  EXPECT_FALSE(game.Disk().Has("analytics.json"));
}

TEST_F(OwnServersCloud, ADeadAddressIsAskedEverMoreRarelyAndFillsNoDisk) {
  // That makes 24,000 events in four hours, far more than may be kept.
  for (int minute = 0; minute < 240; ++minute) {
    for (int i = 0; i < 100; ++i) TrackingService::TrackEarnVirtualCurrency("gem", i + 1, 1, 2, "quest");
    game.Pass(60), game.Frame();
  }
  EXPECT_LT(game.Servers().requests.size(), 20u);
  App::SetPaused(true);
  EXPECT_LT(game.Disk().Size("analytics.json"), 400'000);
  game.Servers().On("analytics", {});
  // The unanswered requests are thrown away, so that the desk hears just what is sent from here
  // on.
  game.Servers().TakeRequests();
  // After so many failures the next attempt may be far off; half an hour is enough to reach it.
  game.Pass(1800);
  game.Run(1);
  EXPECT_GT(Arrived().size(), 500u) << "the latest";
}

TEST_F(OwnServersCloud, ASessionThatEndsWithoutAWordIsToldByTheNext) {
  // Quit comes first because it must leave no crash, and one from an earlier pass could still be
  // in the desk's list. Each pass ends the session begun before it, at first the fixture's own.
  for (const auto ending : {PlayerGame::Ending::Quit, PlayerGame::Ending::Killed}) {
    game.Restart(ending);
    game.Servers().On("analytics", {});
    Deployment::Set("AnalyticsServer", "https://desk/analytics/");
    Begin().StartInitCloudApp();
    TrackingService::TrackEventWithoutParam("login");
    game.Run(21);
    // Called for its effect: the desk learns of a crash from the requests handed to it here.
    Arrived();
    EXPECT_EQ(desk.Crashes().size(), ending == PlayerGame::Ending::Killed ? 1u : 0u);
  }
}

TEST_F(Cloud, WithoutAnAddressNothingIsKept) {
  Begin().StartInitCloudApp();
  EXPECT_EQ(OutsideServices::Now().Cloud, nullptr);
  TrackingService::TrackEventWithoutParam("login");
  // A pause and 100 seconds give the event its chances to be saved or sent.
  App::SetPaused(true);
  game.Run(100);
  EXPECT_THAT(game.Servers().requests, IsEmpty());
  EXPECT_FALSE(game.Disk().Has("analytics.json"));
}

// ---- products for money ----

TEST_F(OwnServersCloud, HearsOfThePaymentWithAPurchaseAndItsRenewal) {
  game.Servers().On("analytics", {});
  const IAPTrackingData purchase{.IapSessionId = "s",
                                 .RegionPrice = "EUR",
                                 .LocalizedPrice = 2.5,
                                 .ProductId = "gems",
                                 .TransactionId = "t",
                                 .Quantity = 2};
  TrackingService::TrackIapSuccess(purchase);
  TrackingService::TrackRenewSubscription(purchase);
  game.Run(21);
  // Both events share this part, where value is 2.5 times 2. It is matched as one piece, so the
  // order of the fields counts too. The purchase names no gateway, hence "None".
  const std::string payment = R"("price":2.5,"quantity":2,"value":5,"currency":"EUR","iap_session_id":"s",)"
                              R"("payment_gateway":"None",)";
  EXPECT_THAT(Arrived(), ElementsAre(testing::HasSubstr(R"("product_name":"gems",)" + payment + R"("status":)"),
                                     testing::HasSubstr(R"("product_id":"gems",)" + payment + R"("chapter_number":)")));
}

TEST_F(Cloud, APurchaseBelongsToTheLatestScreenThatShowsIt) {
  struct Shows : ITrackingProvider {
    std::vector<std::string> lines;
    void TrackIapShow(const IAPShowTrackingData& show) override { lines.push_back("show " + show.ProductIds); }
    void TrackIapAction(const IAPActionTrackingData& action) override {
      lines.push_back(action.Action + " " + action.ProductIds + " in " + action.Placement);
    }
    void TrackIapSuccess(const IAPTrackingData& purchase) override {
      lines.push_back(Format("{0} keeps {1}", purchase.ProductId, purchase.NetIAPValue));
    }
  };
  const auto shows = std::make_shared<Shows>();
  TrackingService::AddProvider(shows);
  using Sessions = IapTrackingSessionService;
  // Without a real product there is no session, and no line for it among those at the end.
  EXPECT_EQ(Sessions::BeginSession({.Placement = "empty"}, {""}), nullptr);
  // The shop is reported with an empty product list, the offer below with its ids. Ids differ by
  // their capitals, so "a" and "A" are two.
  const auto shop = Sessions::BeginSession({.Placement = "shop", .ShowType = "shop"}, {"a", "", "a", "b"});
  const auto offer = Sessions::BeginSession({.Placement = "offer", .ShowType = "pack"}, {"a", "A"});
  std::string session;
  // Both screens show "a"; the one begun last gets the purchase.
  EXPECT_TRUE(Sessions::TryTrackBuy("a", session));
  EXPECT_EQ(session, offer->Show.IapSessionId);
  Sessions::EndSession(offer);
  // Ending it again must change nothing. Now "a" falls back to the shop, while "A", which no open
  // screen shows, is refused and clears the session id that the call before has left.
  Sessions::EndSession(offer);
  EXPECT_TRUE(Sessions::TryTrackBuy("a", session));
  EXPECT_FALSE(Sessions::TryTrackBuy("A", session));
  EXPECT_EQ(session, "");
  // The test gives just the product; the 0.85 is filled in elsewhere.
  UserBehaviorTracker::IAPSuccessTracking({.ProductId = "a"});
  EXPECT_THAT(shows->lines, ElementsAre("show ", "show a,A", "buy a in offer", "buy a in shop", "a keeps 0.85"));
}

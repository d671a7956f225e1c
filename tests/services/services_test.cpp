// Attribution and notifications, as services of a phone see them.
#include <gmock/gmock.h>

#include "analytics/ad_impression_data.h"
#include "analytics/tracking_service.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "services/platform/attribution_manager.h"
#include "services/platform/cloud_services_manager.h"
#include "services/platform/notification_manager.h"
#include "services/platform/notification_service.h"
#include "services/platform/outside_services.h"
#include "services/platform/service_manager.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The setups are kept with their callbacks, so that a test can call these as the service on the
// phone would.
struct FakeAttribution : AttributionService {
  std::vector<Setup> starts;
  std::vector<std::string> told;
  void Begin(const Setup& setup) override { starts.push_back(setup); }
  void TrackEvent(const AttributionEvent& event) override {
    // The revenue is added just when there is some, so a milestone appears as its bare token.
    told.push_back(event.Revenue > 0 ? Format("{0} {1}", event.Token, event.Revenue) : event.Token);
  }
  void TrackAdRevenue(const AdImpressionData& advert) override { told.push_back(Format("advert {0}", advert.Revenue)); }
};

struct SlowCloud : CloudService {
  // Read anew at each check, so a test can switch the service on later.
  bool isAvailable = false;
  std::vector<std::string> events;
  Task<bool> CheckAvailable() override {
    co_await NextFrame();
    co_return isAvailable;
  }
  void Begin(const std::string&) override {}
  void LogEvent(const std::string& name, const AnalyticsParameters&) override { events.push_back(name); }
  void SetUserProperty(const std::string&, const std::string&) override {}
  void ReportFailure(const std::string&) override {}
  Task<std::optional<Values>> FetchRemoteValues() override { co_return Values(); }
};

// The fakes have to be in place before the managers are added, which look for them when they
// start. The destructor takes them out again, as they would otherwise reach the next test.
struct PhoneServices : testing::Test {
  PhoneServices() {
    OutsideServices::Now().Attribution = attribution;
    OutsideServices::Now().Cloud = cloud;
    const auto run = SceneObject::Make("Run");
    run->Add<CloudServicesManager>()->StartInitCloudApp();
    run->Add<AttributionManager>();
    run->Add<ServiceManager>();
    game.Run(0.1);
  }
  ~PhoneServices() override { OutsideServices::Now() = {}; }
  PlayerGame game{R"({"AttributionConfigSO": {"logLevel": "Warn"}})"};
  std::shared_ptr<FakeAttribution> attribution = std::make_shared<FakeAttribution>();
  std::shared_ptr<SlowCloud> cloud = std::make_shared<SlowCloud>();
};

}  // namespace

TEST_F(PhoneServices, AttributionStartsFourTimesAtMostAndWaitsForTheCloud) {
  ASSERT_EQ(attribution->starts.size(), 1u) << "without adverts there is nothing to wait for";
  // A copy on purpose: the callbacks below make starts grow, and a reference into it could then
  // point to freed memory.
  const auto setup = attribution->starts.front();
  EXPECT_EQ(setup.LogLevel, AttributionLogLevel::Warn);
  EXPECT_TRUE(setup.SendsInBackground);
  setup.OnDeviceId("a-device");
  EXPECT_EQ(Preferences::GetText("adjust_device_id"), "a-device");
  // Six failed sessions bring three more starts, not six: the limit of four includes the first.
  for (int i = 0; i < 6; ++i) setup.OnSession(false);
  EXPECT_EQ(attribution->starts.size(), 4u);

  // Both answers come while the cloud is still closed. The later one replaces the earlier, so one
  // event is told in the end, with "samurai" and not "first".
  setup.OnAttribution({.AdGroup = "first"});
  setup.OnAttribution({.Campaign = "Summer_Sale_US", .AdGroup = "samurai"});
  EXPECT_EQ(TrackingService::AttributionAdGroup(), TrackingService::UnknownAttribution);
  cloud->isAvailable = true;
  // The cloud is checked again about a minute after a refusal.
  game.Run(61);
  EXPECT_EQ(TrackingService::AttributionAdGroup(), "samurai");
  // The answer had no creative, so that stays unknown.
  EXPECT_EQ(TrackingService::AttributionCreative(), TrackingService::UnknownAttribution);
  EXPECT_THAT(cloud->events, ElementsAre("callback_adjust_atributes"));
  EXPECT_EQ(Preferences::GetText("tracking_campaign"), "Summer_Sale_US");

  // The campaign is Summer_Sale_US. "winter" isn't in it; "SUMMER" and "sale" both are when
  // capitals are ignored, and SUMMER's 60 wins over 7.
  RemoteValues::Store({{"user_camp", R"({"UserCamps": {"winter": {"inter_after_reward_time": 5},
    "SUMMER": {"inter_after_reward_time": 60}, "sale": {"inter_after_reward_time": 7}}})"}});
  EXPECT_EQ(RemoteValues::Get(RemoteConfigDatas::InterstitialAfterReward), 60);
}

TEST_F(PhoneServices, MilestonesAreToldOnceAndOnlyWhenSomebodyListens) {
  Deployment::Set("AttributionToken5Adverts", "five");
  Deployment::Set("AttributionToken10Adverts", "ten");
  Deployment::Set("AttributionToken5AdvertsAndHalfAnHour", "five+");
  // One advert short of five and one second short of half an hour, so that the steps below cross
  // each limit separately.
  game.Player().LifetimeAdImpressionCount = 4;
  game.Player().LifetimePlaytimeSeconds = 1799;
  // This is the fifth advert, but without a session the milestone has to wait and must not be
  // marked as told.
  TrackingService::TrackAdImpression({});
  EXPECT_THAT(attribution->told, ElementsAre()) << "there is no session yet";
  // From here on somebody listens. The repeated calls must not tell "five" again.
  attribution->starts.front().OnSession(true);
  TrackingService::TryTrackAttributionLifetimeMilestones();
  TrackingService::TryTrackAttributionLifetimeMilestones();
  // Half an hour is 1800 seconds. "five+" needs the adverts and the time together.
  game.Player().LifetimePlaytimeSeconds = 1800;
  TrackingService::TryTrackAttributionLifetimeMilestones();
  EXPECT_THAT(attribution->told, ElementsAre("five", "five+"));
  // The count jumps over ten, so the milestone has to be met by reaching the number or passing it.
  game.Player().LifetimeAdImpressionCount = 12;
  TrackingService::TryTrackAttributionLifetimeMilestones();
  EXPECT_THAT(attribution->told, ElementsAre("five", "five+", "ten"));
}

// ---- notifications ----

namespace {

struct FakeNotifications : NotificationService {
  std::map<int, Notification> scheduled;
  std::map<int, Status> states;
  int permissions = 0;
  void RequestPermission() override { ++permissions; }
  void RegisterChannel(const NotificationChannel&) override {}
  // Asking for an unknown id adds it with the status whose value is zero.
  Status StatusOf(int id) override { return states[id]; }
  void Send(const Notification& notification) override {
    scheduled[notification.Id] = notification, states[notification.Id] = Status::Scheduled;
  }
  // An update replaces the notification with the same id, just as sending does.
  void Update(const Notification& notification) override { Send(notification); }
  void Cancel(int id) override { scheduled.erase(id), states.erase(id); }

  // The map is sorted by id, so the lines come in that order and not in the order of sending.
  // 603,000 seconds become 167.5 h.
  std::vector<std::string> Times() {
    std::vector<std::string> times;
    for (const auto& [id, notification] : scheduled)
      times.push_back(Format("{0}: {1} h", id, static_cast<double>(notification.DelaySeconds) / 3600));
    return times;
  }
};

}  // namespace

TEST(Notifications, FollowTheWeekAndForgetWhatIsNoLongerWanted) {
  const auto phone = std::make_shared<FakeNotifications>();
  OutsideServices::Now().Notifications = phone;
  // Day 4 is Thursday, as the clock's start shows below. The entry for day 5 is switched off and
  // must not appear.
  PlayerGame game(R"({"NotificationScheduleSO": {"_entries": [
    {"_day": 4, "_hour": 0}, {"_day": 3, "_hour": 23, "_minute": 30}, {"_day": 5, "_hour": 9, "_enabled": false}]}})");
  const auto begin = [&] {
    SceneObject::Make("Notifications")->Add<NotificationManager>();
    // A frame without length lets the manager start while the clock stands still, which keeps the
    // hours below exact.
    game.Frame(0);
  };
  begin();  // on a Thursday, at midnight
  // Wednesday at 23:30 has just passed, so it is six days and 23.5 hours away: 144 + 23.5 = 167.5.
  // The entry for this very moment is due in 0 hours and not in a week.
  EXPECT_THAT(phone->Times(), ElementsAre("52330: 167.5 h", "60000: 0 h"));
  EXPECT_EQ(phone->scheduled.begin()->second.RepeatHours, 168);

  game.Kill();
  // One minute less than three hours after the first schedule. The new entries don't count yet,
  // and the two old notifications stay.
  game.Pass(3 * 3600 - 60);
  MakeConfig(R"({"NotificationScheduleSO": {"_weeklyRepeat": false, "_entries": [{"_day": 4, "_hour": 2}]}})");
  begin();
  EXPECT_EQ(phone->scheduled.size(), 2u) << "not so soon";
  game.Kill();
  // Now the three hours are full. It is 3:00 on Thursday, so 2:00 comes again in 168 - 1 = 167
  // hours, and both old notifications are cancelled.
  game.Pass(60);
  MakeConfig(R"({"NotificationScheduleSO": {"_weeklyRepeat": false, "_entries": [{"_day": 4, "_hour": 2}]}})");
  begin();
  EXPECT_THAT(phone->Times(), ElementsAre("60200: 167 h"));
  // Three starts have asked for the permission once.
  EXPECT_EQ(phone->permissions, 1);
  // There is no fixture here to do this, so the test has to clear the shared services itself.
  OutsideServices::Now() = {};
}

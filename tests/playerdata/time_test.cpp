/*
 * Checks how the game knows what time it is. It takes the server's epoch as a snapshot, carries it
 * on with the time that passes, and derives days, weeks and days of play from it. The tests hand
 * over a snapshot directly or script the answers to the time request, then move time or the
 * phone's calendar and look at the result. They also cover slow, useless and missing answers, and
 * day marks in the save that lie ahead of the server's day.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/data_manager_stats.h"
#include "tests/support/player_game.h"
#include "tests/support/results.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The last second of a day and also of a week, so that adding 1 moves both to the next.
constexpr int64_t SundayNight = 1704067199;  // 2023-12-31 23:59:59
constexpr const char* TimeRequest = "api/player/time";

int64_t Now() {
  // Only read when the call reports success; otherwise -1 stands for an unknown time.
  int64_t now;
  return DataManager::TryGetCurrentServerEpoch(now) ? now : -1;
}

// The doubled braces are how Format writes a single one, so 5 becomes {"Epoch": 5}.
ScriptedHttp::Answer Telling(int64_t epoch) { return {.body = Format(R"({{"Epoch": {0}}})", epoch)}; }

struct UntilMidnight {
  // Must be declared before isKnown. Members are initialised in this order, and the call that sets
  // isKnown also fills seconds; the other way round the 0 would overwrite its result.
  int64_t seconds = 0;
  bool isKnown = DataManager::GetRemainingSecondsUntilNewDay(seconds);
};

}  // namespace

TEST(GameTime, DaysBeginAtMidnightAndWeeksOnMonday) {
  EXPECT_EQ(DataManager::GetDayIndex(SundayNight), 19722);
  EXPECT_EQ(DataManager::GetDayIndex(SundayNight + 1), 19723);
  EXPECT_EQ(DataManager::GetWeekIndex(SundayNight), 2817);
  EXPECT_EQ(DataManager::GetWeekIndex(SundayNight + 1), 2818);
  // The epoch began on a Thursday, so week 0 has only four days: 4 * 86400 = 345600 is the first
  // Monday.
  EXPECT_EQ(DataManager::GetWeekIndex(345599), 0);
  EXPECT_EQ(DataManager::GetWeekIndex(345600), 1);
}

TEST(GameTime, IsTheServersCarriedOn) {
  PlayerGame game;
  DataManager::ApplyServerTimeSnapshot(SundayNight);
  EXPECT_EQ(UntilMidnight().seconds, 1);
  game.Pass(1);  // as while the device sleeps
  // Midnight itself belongs to the new day, so a whole day is left and not 0 seconds.
  EXPECT_EQ(UntilMidnight().seconds, 86400);
  game.Pass(89.7);
  // 1 + 89.7 seconds have passed, and the part of a second is dropped.
  EXPECT_EQ(Now(), SundayNight + 90);
  // With this flag set the snapshot is left aside and the device's clock is used.
  game.Player().IsNative = true;
  EXPECT_EQ(Now(), Clock::UtcSeconds());
}

TEST(GameTime, NothingIsKnownBeforeTheServerHasTold) {
  PlayerGame game;
  // Ends the game that was started with a known time, so that InitData begins without a snapshot.
  // The days then fall back to 0 whole days and day 1 of play.
  game.Kill();
  DataManager::InitData();
  EXPECT_EQ(Now(), -1);
  EXPECT_FALSE(UntilMidnight().isKnown);
  EXPECT_EQ(DataManager::GetDaysPlayedSinceCreation(), 0);
  EXPECT_EQ(DataManager::GetDayPlay(), 1);
}

TEST(GameTime, DaysOfPlayBeginWithTheAccount) {
  PlayerGame game;
  struct Case {
    std::string created;
    int64_t now;  // seconds after 2024-01-01 00:00
    int wholeDays, dayOfPlay;
  };
  // Whole days are spans of 24 hours, while days of play count midnights. An account made at 23:30
  // is only 40 minutes old at 00:10, which gives 0 whole days but day 2. A creation time in the
  // future, an empty one or an unreadable one counts as the first day.
  for (const Case& each : {Case{"2024-01-01 23:30:00", 86400 + 600, 0, 2}, Case{"2024-01-01 23:30:00", 2 * 86400, 1, 3},
                           Case{"2024-01-03 00:00:00", 0, 0, 1}, Case{"", 86400, 0, 1}, Case{"never", 86400, 0, 1}}) {
    game.Player().CreateTimeString = each.created;
    DataManager::ApplyServerTimeSnapshot(SundayNight + 1 + each.now);
    EXPECT_EQ(DataManager::GetDaysPlayedSinceCreation(), each.wholeDays) << each.created;
    EXPECT_EQ(DataManager::GetDayPlay(), each.dayOfPlay) << each.created;
  }
}

TEST(GameTime, TheServerIsAskedThreeTimes) {
  PlayerGame game("{}", SundayNight);
  game.Hear(GameEvents::OnPlayerLogin, "login");
  game.Hear(GameEvents::OnServerTimeSynced, "time");
  // Each answer would take 30 seconds, but three requests are over after about 36. So a try is
  // given up long before its answer comes.
  game.Servers().On(TimeRequest, {.afterSeconds = 30});
  Task<bool> asking = DataManager::RefreshServerTimeAsync(false);
  EXPECT_FALSE(ResultOf(game, DataManager::RefreshServerTimeAsync(false))) << "it is being asked already";
  game.Run(35.8);
  EXPECT_FALSE(asking.IsDone());
  game.Run(0.5);
  EXPECT_TRUE(asking.IsDone());
  EXPECT_EQ(game.Servers().TakeRequests().size(), 3u);
  // The login is told even though no time was learned, so whoever waits for it is not held up by a
  // silent server.
  EXPECT_THAT(game.TakeHeard(), ElementsAre("login"));

  game.Servers().On(TimeRequest, {.body = R"({"Epoch": 1704067199})"});
  // Answers the first request only. An epoch of 0 is not accepted as a time, and the next try gets
  // the real one.
  game.Servers().Once(TimeRequest, {.body = R"({"Epoch": 0})"});
  EXPECT_TRUE(ResultOf(game, DataManager::RefreshServerTimeAsync(false)));
  EXPECT_THAT(game.heard, ElementsAre("time 1704067199")) << "the login is told once a run";
}

// As a phone has it whose battery was empty for long.
TEST(GameTime, IsTheServersWhateverTheCalendarOfThePhoneSays) {
  PlayerGame game;
  const int64_t epoch = Clock::UtcSeconds();
  game.knowsTime = false;
  for (const int days : {-30, 60}) {
    game.TurnClock(days * 86400.0);
    game.Restart();
    game.Servers().On(TimeRequest, Telling(epoch));
    EXPECT_TRUE(ResultOf(game, DataManager::RefreshServerTimeAsync(false)));
    // Some seconds pass while the game restarts and asks, hence the tolerance; a wrong calendar
    // would be off by weeks.
    EXPECT_NEAR(Now(), epoch, 10);
  }
}

TEST(GameTime, LocksNothingForDaysThatItOnceWentTooFar) {
  PlayerGame game;
  const int64_t today = DataManager::GetDayIndex(Clock::UtcSeconds());
  // Marks far in the future, as a wrong clock could have left them. Compared with the real day
  // they would keep rewards closed for 7000 days, so learning the server's time pulls them back to
  // today.
  game.Player().DailyFreeRewardClaimDay = game.Player().LastDailyResetDayIndex = today + 7000;
  game.Player().ArenaSaveData->LastDailyRewardClaimDayIndex = today + 7000;
  // A new player has no battle pass data yet, so it is made here to carry its mark.
  game.Player().BattlePassData = BattlePassSaveData{.FreeRenewClaimDay = today + 7000};
  game.Servers().On(TimeRequest, Telling(Clock::UtcSeconds()));
  EXPECT_TRUE(ResultOf(game, DataManager::RefreshServerTimeAsync(false)));
  EXPECT_FALSE(DataManager::CanClaimDailyFreeReward()) << "perhaps it was today";
  game.Pass(DataManager::SecondsPerDay);
  EXPECT_TRUE(DataManager::CanClaimDailyFreeReward());
  EXPECT_EQ(game.Player().LastDailyResetDayIndex, today);
  EXPECT_EQ(game.Player().ArenaSaveData->LastDailyRewardClaimDayIndex, today);
  EXPECT_EQ(game.Player().BattlePassData->FreeRenewClaimDay, today);
}

TEST(GameTime, GivesNothingTwiceWhenThePhoneIsAFewSecondsAhead) {
  PlayerGame game("{}", SundayNight - 1);
  // Monday has begun by this snapshot, and the reward is claimed for Monday. The server then says
  // that it is still Sunday, two seconds earlier.
  DataManager::ApplyServerTimeSnapshot(SundayNight + 1);
  EXPECT_TRUE(DataManager::TryClaimDailyFreeReward());
  game.Servers().On(TimeRequest, Telling(SundayNight - 1));
  EXPECT_TRUE(ResultOf(game, DataManager::RefreshServerTimeAsync(false)));
  // Now it is Monday for the server too. Had the mark been pulled back to Sunday, as those far in
  // the future are, the same day would pay a second time.
  game.Pass(5);
  EXPECT_FALSE(DataManager::CanClaimDailyFreeReward()) << "it was that of this day";
}

TEST(GameTime, IsAskedForAgainWhenTheNetworkIsBack) {
  PlayerGame game("{}", SundayNight);
  // The start is done again by hand, so that the network can be gone before the player's data is
  // initialised.
  game.Kill();
  MakeConfig();
  Deployment::Set("GameServer", "https://game.server/");
  DataManager::InitData();
  game.Phone().isOnline = false;
  DataManager::InitializeResolvedPlayerData();
  // A minute is longer than the three tries took above, so the later success must come from asking
  // anew.
  game.Run(60);
  game.Servers().On(TimeRequest, {.body = R"({"Epoch": 1704067199})"});
  game.Phone().isOnline = true;
  game.Run(4);
  EXPECT_TRUE(DataManager::HasServerTimeSnapshot());
}

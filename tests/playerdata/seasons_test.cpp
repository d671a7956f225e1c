/*
 * Checks how SeasonAt turns a calendar and a time into a season's number, its entry, the break and
 * the seconds left, and how DataManager gives the last day of an arena season. The first test
 * passes calendars directly, while the second supplies one through the balance text of PlayerGame.
 */
#include <gmock/gmock.h>

#include "config/records/boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/modes/season_calendar.h"
#include "tests/support/player_game.h"

using namespace game;

TEST(Seasons, FollowOneAnotherWithBreaks) {
  // 100 s and a break of 20, then 50 s and a break of 10.
  BossRaidSeasonConfig forEver{
      .FirstSeasonStartEpoch = 1000,
      .Seasons = {{.Id = 1, .Duration = 100, .GapToNextSeason = 20}, {.Id = 2, .Duration = 50, .GapToNextSeason = 10}}};
  BossRaidSeasonConfig once = forEver;
  once.LoopSeasons = false;
  // The number counts on while the ids repeat. One round takes 120 + 60 = 180 s, so 2200 lies 1200
  // s after the start: six rounds and 120 s. That is the start of season 14 with id 2 and 50 s
  // left. Without loops nothing follows the last break, so isWaiting is false and the remaining
  // time does not fall below 1.
  const struct {
    const BossRaidSeasonConfig& calendar;
    int64_t now;
    int number, id;
    bool isBreak, isWaiting;
    int64_t remaining;
  } moments[] = {{forEver, 990, 0, 0, true, true, 10},     {forEver, 1010, 1, 1, false, false, 90},
                 {forEver, 1110, 1, 1, true, true, 10},    {forEver, 1120, 2, 2, false, false, 50},
                 {forEver, 1175, 2, 2, true, true, 5},     {forEver, 1180, 3, 1, false, false, 100},
                 {forEver, 2200, 14, 2, false, false, 50}, {once, 1110, 1, 1, true, true, 10},
                 {once, 1175, 2, 2, true, false, 5},       {once, 9999, 2, 2, true, false, 1}};
  for (const auto& expected : moments) {
    const auto moment = SeasonAt(&expected.calendar, expected.now);
    EXPECT_EQ(moment.Number, expected.number) << expected.now;
    EXPECT_EQ(moment.Current ? moment.Current->Id : 0, expected.id) << expected.now;
    EXPECT_EQ(moment.IsBreak, expected.isBreak) << expected.now;
    EXPECT_EQ(moment.IsWaiting, expected.isWaiting) << expected.now;
    EXPECT_EQ(moment.RemainingSeconds, expected.remaining) << expected.now;
  }
  const BossRaidSeasonConfig empty, endless{.Seasons = {{}}};
  EXPECT_EQ(SeasonAt(&empty, 5).Number + SeasonAt(&endless, 5).Number, 0);
  // The type has to be named because a null pointer does not reveal it.
  EXPECT_FALSE(SeasonAt<BossRaidSeasonConfig>(nullptr, 5).IsWaiting);
}

TEST(Seasons, TheServerAsksForTheirLastDay) {
  // Season 1 fills January 2, season 2 the 3rd and 4th, and the 5th is a break. Season 3 takes the
  // first entry again and ends on the 6th, even though LoopSeasons is false. Season 0 has no date.
  PlayerGame game(R"({"ArenaSystemConfig": {"SeasonConfig": {"FirstSeasonStartEpoch": 86400, "LoopSeasons": false,
      "Seasons": [{"Duration": 86400}, {"Duration": 172800, "GapToNextSeason": 86400}]}}})");
  const char* days[] = {"", "1970-01-02", "1970-01-04", "1970-01-06"};
  for (int season = 0; season < 4; ++season)
    EXPECT_EQ(DataManager::GetArenaSeasonLastDayDateString(season), days[season]);
}

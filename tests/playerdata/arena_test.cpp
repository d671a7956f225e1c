/*
 * Takes a player through arena points, tokens, fights and the change of season, and checks what is
 * paid, kept and cleared. The fixture leaves the player at the start of the second season with the
 * first one still unsettled. A test then sets the server's standing with Answer and settles with
 * Visit. Settling depends on an answer from the server and on a known game time, and separate
 * tests withhold each of them. The fixture sets the gems to zero, so a later count of gems is what
 * was paid.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr double Day = 86400;
constexpr const char* Server = "api/arena/reward/rank";

// Seasons of three days. The first place wins 100 gems, the others up to the 50th 10, and 1 a day.
constexpr const char* Arena = R"({"ArenaSystemConfig": {
    "SeasonConfig": {"FirstSeasonStartEpoch": 1767225600, "Seasons": [{"Id": 8, "Duration": 259200}]},
    "GeneralConfig": {"StartScore": 500},
    "RankConfigs": [
        {"Rank": 1, "MaintainPoints": 400, "TopToPromoteRank": 10, "LeaderboardRewards": [
            {"MinRank": 1, "MaxRank": 1, "SeasonRewards": [{"RewardType": 2, "Quantity": 100}]},
            {"MinRank": 2, "MaxRank": 50, "SeasonRewards": [{"RewardType": 2, "Quantity": 10}],
                                          "DailyRewards": [{"RewardType": 2, "Quantity": 1}]}]},
        {"Rank": 2, "RequiredPoints": 1000, "MaintainPoints": 900},
        {"Rank": 3, "RequiredPoints": 1000}]}})";

// The player entered the arena in the first season and has fought there; now the second has begun.
class ArenaSeason2 : public testing::Test {
 protected:
  // The member game is complete before this body runs, although it is declared below. The first
  // Visit comes before the points, the purchase and the fight, so that these belong to a season
  // the save already knows.
  ArenaSeason2() {
    game.Player().Gem = 0;
    DataManager::SetArenaRank(RankType::Novice);
    Visit();
    DataManager::SetArenaPoints(1200);
    DataManager::AddArenaShopItemPurchased(7, 1);
    DataManager::AddArenaBattleRecord("Opponent", 1, 20);
    game.Run(1);
    // Drops the requests made so far, so that the first one a test takes comes from its own visit.
    game.Servers().TakeRequests();
    // Three days are one whole season, 259200 / 86400, which puts the clock just inside the
    // second.
    NextDay(3);
  }

  // The frame after the jump lets the game see the new time before the test goes on.
  void NextDay(int days = 1) {
    game.Pass(days * Day);
    game.Frame();
  }

  // Opens the lobby, and waits until everything is paid.
  ArenaRewards Visit() {
    // The claim advances while frames run, so they are run here until it is done; 40 bounds the
    // wait.
    Task<ArenaRewards> visit = DataManager::CheckAndClaimArenaRewardsAsync();
    game.RunUntil([&] { return visit.IsDone(); }, 40);
    return visit.await_resume();
  }

  // May be called again to change the standing, as the table of cases does in each round. Without
  // it the reward request finds no server.
  void Answer(const std::string& standing) { game.Servers().On(Server, {.body = standing}); }

  PlayerGame game{Arena};
};

}  // namespace

TEST(Arena, PointsAndRanks) {
  PlayerGame game(Arena);
  // 20 - 30 would be -10, but points stop at 0, so the 1100 added next count in full.
  DataManager::SetArenaPoints(20);
  DataManager::AddArenaPoints(-30);
  EXPECT_EQ(DataManager::GetArenaPoints(), 0);
  DataManager::AddArenaPoints(1100);
  EXPECT_EQ(DataManager::GetArenaRankForPoints(1100), RankType::Elite);  // the higher of two that need as much
  EXPECT_EQ(DataManager::GetArenaRankForPoints(-1), RankType::None);
  // Novice rises to Veteran and then to Elite, the last rank configured, so the third attempt has
  // nowhere to go.
  DataManager::SetArenaRank(RankType::Novice);
  EXPECT_TRUE(DataManager::TryPromoteArenaRank());
  EXPECT_TRUE(DataManager::TryPromoteArenaRank());
  EXPECT_FALSE(DataManager::TryPromoteArenaRank());
  EXPECT_EQ(DataManager::GetArenaRank(), RankType::Elite);
}

TEST(Arena, TheLastThirtyFightsAreRemembered) {
  PlayerGame game;
  // Opponents 0 to 30 make 31 fights. The newest goes to the front, so 30 is first, 1 is last and
  // 0 has dropped out.
  for (int i = 0; i < 31; ++i) DataManager::AddArenaBattleRecord("Opponent", i, 5);
  const auto& fights = DataManager::GetArenaBattlePlayerInfos();
  ASSERT_EQ(fights.size(), 30u);
  EXPECT_EQ(fights.front()->OpponentCharacterId, 30);
  EXPECT_EQ(fights.back()->OpponentCharacterId, 1);
}

TEST(Arena, TokensNeverFallBelowZero) {
  PlayerGame game;
  game.Hear(GameEvents::OnArenaTokenChange, "tokens");
  // Stored as 0: had -3 been kept, adding 4 would leave 1 and the last purchase would fail. The
  // set, the addition and the one successful purchase are heard; the two refusals are not.
  DataManager::SetArenaTokens(-3);
  DataManager::AddArenaTokens(4);
  EXPECT_FALSE(DataManager::SpendArenaTokens(5, "ArenaShop"));
  EXPECT_FALSE(DataManager::SpendArenaTokens(0, "ArenaShop"));
  EXPECT_TRUE(DataManager::SpendArenaTokens(4, "ArenaShop"));
  EXPECT_EQ(game.heard.size(), 3u);
  EXPECT_EQ(DataManager::GetArenaTokens(), 0);
}

TEST_F(ArenaSeason2, PromotesWhoStoodHighAndBeginsAnew) {
  // Place 5 earns 10 gems for the season and 1 for the day, which are the two rewards granted and
  // the 11 gems.
  Answer(R"({"InTop": true, "Rank": 5, "ArenaRank": 1, "ArenaPoint": 1200})");
  const ArenaRewards rewards = Visit();
  EXPECT_TRUE(rewards.IsNewSeason);
  EXPECT_EQ(rewards.Granted.size(), 2u);
  EXPECT_EQ(game.Player().Gem, 11);
  EXPECT_EQ(DataManager::GetArenaRank(), RankType::Veteran);
  EXPECT_EQ(DataManager::GetArenaPoints(), 500);
  EXPECT_EQ(DataManager::GetArenaShopItemPurchasedCount(7), 0);
  EXPECT_THAT(DataManager::GetArenaBattlePlayerInfos(), IsEmpty());
  const auto requests = game.Servers().TakeRequests();
  ASSERT_GE(requests.size(), 2u);
  // The season began on 1 January 2026, so its last day is the 3rd. The standing of that day is
  // asked for, although the visit takes place on the 4th.
  EXPECT_THAT(requests[0].address, testing::HasSubstr("date=2026-01-03"));

  // A second visit on the same day finds both rewards claimed; the next day only the daily gem is
  // due again.
  EXPECT_THAT(Visit().Granted, IsEmpty());
  NextDay();
  Answer(R"({"InTop": true, "Rank": 5, "ArenaRank": 1})");
  EXPECT_EQ(Visit().Granted.size(), 1u);
  EXPECT_EQ(game.Player().Gem, 12);
}

TEST_F(ArenaSeason2, RanksFollowTheLastDaysStanding) {
  // Novice needs place 10 or better and 1000 points to rise; Veteran needs 900 points to stay. The
  // first place has no daily reward, hence 100 and not 101, and Veteran has no leaderboard rewards
  // at all, hence 0.
  const struct {
    RankType before;
    const char* standing;
    RankType after;
    int gems;
  } cases[] = {
      {RankType::Novice, R"({"InTop": true, "Rank": 11, "ArenaPoint": 1200})", RankType::Novice, 11},  // too far down
      {RankType::Novice, R"({"InTop": true, "Rank": 10, "ArenaPoint": 1000})", RankType::Veteran, 11},
      {RankType::Novice, R"({"InTop": true, "Rank": 1, "ArenaPoint": 999})", RankType::Novice, 100},   // too few points
      {RankType::Novice, R"({"InTop": false, "Rank": 1, "ArenaPoint": 100})", RankType::Novice, 0},    // off the board
      {RankType::Veteran, R"({"InTop": true, "Rank": 30, "ArenaPoint": 900})", RankType::Veteran, 0},  // just enough
      {RankType::Veteran, R"({"InTop": true, "Rank": 30, "ArenaPoint": 800})", RankType::Novice, 0}};
  for (const auto& each : cases) {
    game.Player().Gem = 0;
    // Turns the save back to the unsettled first season while the clock stays in the second, so
    // that each row is settled afresh. Without the two claim marks reset, later rows would be paid
    // nothing.
    game.Player().ArenaSaveData->CurrentSeason = 1;
    game.Player().ArenaSaveData->LastSeasonRewardClaimedSeasonNumber = 0;
    game.Player().ArenaSaveData->LastDailyRewardClaimDayIndex = 0;
    DataManager::SetArenaRank(each.before);
    Answer(each.standing);
    Visit();
    EXPECT_EQ(DataManager::GetArenaRank(), each.after) << each.standing;
    EXPECT_EQ(game.Player().Gem, each.gems) << each.standing;
  }
}

TEST_F(ArenaSeason2, AKillPaysNeitherTwiceNorNever) {
  Answer(R"({"InTop": true, "Rank": 1, "ArenaPoint": 1200})");
  // At any moment while the lobby settles.
  for (int frames = 0; frames < 12; ++frames) {
    Task<ArenaRewards> visit = DataManager::CheckAndClaimArenaRewardsAsync();
    for (int i = 0; i < frames; ++i) WaitForWorkers(), game.Frame();
    // Lets go of the unfinished claim, so that the test holds nothing from before the kill.
    visit = {};
    game.Restart(PlayerGame::Ending::Killed);
    // The new season and its payment must reach the disk together: a save that says season 2
    // without 100 gems has lost them, and one that says season 1 with them would be paid again.
    EXPECT_EQ(game.Player().Gem, game.Player().ArenaSaveData->CurrentSeason == 2 ? 100 : 0) << frames;
  }
  Visit();
  EXPECT_EQ(game.Player().Gem, 100);
}

TEST_F(ArenaSeason2, WaitsForAnAnswerAndIsClaimedOnceAtATime) {
  EXPECT_FALSE(Visit().IsNewSeason);  // no server
  EXPECT_EQ(DataManager::GetArenaPoints(), 1200);

  // The answer takes 2 seconds, so the first claim is still under way when Visit starts another,
  // which must come back with nothing. The 5 seconds that follow are enough for the first to
  // finish and pay.
  game.Servers().On(Server, {.body = R"({"InTop": true, "Rank": 1})", .afterSeconds = 2});
  Task<ArenaRewards> first = DataManager::CheckAndClaimArenaRewardsAsync();
  EXPECT_THAT(Visit().Granted, IsEmpty());
  game.Run(5);
  EXPECT_TRUE(first.IsDone());
  EXPECT_EQ(game.Player().Gem, 100);
}

TEST_F(ArenaSeason2, NothingIsClearedByTheDevicesClock) {
  Answer(R"({"InTop": true, "Rank": 1})");
  game.Player().ArenaSaveData->LastSeasonRewardClaimedSeasonNumber = 1;  // nothing is owed
  game.Run(1);
  DataManager::SaveData();
  game.Run(1);
  game.knowsTime = false;
  game.Restart();
  EXPECT_FALSE(Visit().IsNewSeason);
  EXPECT_EQ(DataManager::GetArenaPoints(), 1200);
  // Only now may the season change. With no reward owed, the first place in the standing promotes
  // nobody and the points go back to the start score of 500.
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  EXPECT_TRUE(Visit().IsNewSeason);
  EXPECT_EQ(DataManager::GetArenaRank(), RankType::Novice);
  EXPECT_EQ(DataManager::GetArenaPoints(), 500);
}

TEST(Arena, AFirstVisitBeforeGameTimeIsKnownOwesNoSeason) {
  PlayerGame game(Arena, 1'767'225'600 + 4 * 86400);  // the second season
  game.knowsTime = false;
  game.Restart();
  DataManager::CheckAndMigrateArenaSeason();
  DataManager::SetArenaPoints(700);
  // From day 4 to day 5, which is still in the second season (days 3 to 5). The season noted once
  // the time is known is therefore 2, with the 700 points kept and nothing paid for a season the
  // player was not in.
  game.Pass(Day);
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  game.Player().Gem = 0;
  game.Servers().On(Server, {.body = R"({"InTop": true, "Rank": 1})"});
  DataManager::CheckAndMigrateArenaSeason();
  game.Run(2);
  EXPECT_EQ(game.Player().Gem, 0);
  EXPECT_EQ(DataManager::GetArenaPoints(), 700);
  EXPECT_EQ(game.Player().ArenaSaveData->CurrentSeason, 2);
}

TEST_F(ArenaSeason2, ThePlayerClaimsFromTheRanking) {
  RewardItems claimed;
  const RankConfig* rank = DataManager::GetArenaRankConfig();
  // The rewards end at place 50. Place 2 gets 1 gem for the day and 10 for the season, each once.
  EXPECT_FALSE(DataManager::TryClaimArenaDailyReward(rank, 51, claimed));
  EXPECT_TRUE(DataManager::TryClaimArenaDailyReward(rank, 2, claimed));
  EXPECT_FALSE(DataManager::TryClaimArenaDailyReward(rank, 2, claimed));
  EXPECT_TRUE(DataManager::TryClaimArenaSeasonReward(rank, 2, claimed));
  // The list holds the rewards of the latest call only: one item after two successful claims, and
  // none after a refusal.
  EXPECT_EQ(claimed.size(), 1u);
  EXPECT_FALSE(DataManager::TryClaimArenaSeasonReward(rank, 2, claimed));
  EXPECT_THAT(claimed, IsEmpty());
  EXPECT_EQ(game.Player().Gem, 11);
}

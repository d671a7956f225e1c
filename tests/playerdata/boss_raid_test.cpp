/*
 * Checks boss raid seasons, payments, tokens and, above all, that a run is settled once however
 * the app ends. A run starts by consuming a ticket, is noted as pending while it goes on, and is
 * settled either at its end or by CheckAndResolvePendingBossRaidSession after a restart. The
 * pending run lies in the preferences and the tickets, tokens and damage in the player's record,
 * so a kill can store one without the other. The tests cut the app off at many points and compare
 * the totals afterwards.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/device/preferences.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Seasons of a day with different bosses; the second keeps what was reached.
constexpr const char* Raid = R"({"BossRaidSystemConfig": {"BossId": 1, "BossRaidTokenReward": 10,
    "SeasonConfig": {"FirstSeasonStartEpoch": 1767225600, "Seasons": [
        {"Id": 5, "Duration": 86400, "BossId": 50}, {"Id": 6, "Duration": 86400, "ResetProgressOnStart": false}]},
    "RewardMilestones": [
        {"Id": 1, "DamageThreshold": 1000, "Rewards": [{"RewardType": 2, "Quantity": 2.5}]},
        {"Id": 2, "DamageThreshold": 2000},
        {"Id": 3, "DamageThreshold": 5000, "Rewards": [
            {"RewardType": 2, "Quantity": 3.5}, {"RewardType": 19, "Quantity": 5, "Rarity": 3}]}],
    "Missions": [{"Id": 7, "MissionType": 2, "TargetDamageType": 4}]}})";

constexpr double Day = 86400;

// Writes each reward as type and quantity in the order given, with a space after each, including
// the last. The expected texts rely on both.
std::string Text(const RewardItems& rewards) {
  std::string text;
  for (const RewardItem& reward : rewards) text += Format("{0} x{1} ", reward.RewardType, reward.Quantity);
  return text;
}

}  // namespace

TEST(BossRaid, ANewSeasonClearsOnlyWhatItShould) {
  PlayerGame game(Raid);
  // Turns the clock, runs a frame and then looks for a new season. With 0 days it only looks.
  const auto pass = [&](double days) {
    game.Pass(days * Day);
    game.Frame();
    DataManager::CheckAndMigrateBossRaidSeason();
  };
  DataManager::OnBossRaidMatchEnd(100, {{DamageType::Slash, 100}});
  DataManager::SetBossRaidTokens(9);
  DataManager::ClaimBossRaidMission(7);
  pass(0);  // the first season that is noted clears nothing
  EXPECT_EQ(DataManager::GetBossRaidAccumulatedDamage(), 100);
  EXPECT_EQ(DataManager::GetBossRaidCurrentBossId(), 50);
  // The second season keeps progress, so the damage stays. It names no boss of its own and falls
  // back to the general one, 1.
  pass(1);
  EXPECT_EQ(DataManager::GetBossRaidAccumulatedDamage(), 100);
  EXPECT_EQ(DataManager::GetBossRaidCurrentSeason(), 2);
  EXPECT_EQ(DataManager::GetBossRaidCurrentBossId(), 1);

  // A device whose clock is wrong clears nothing, until the server has told the time.
  game.Run(1);
  game.knowsTime = false;
  game.Restart();
  pass(1);
  EXPECT_EQ(DataManager::GetBossRaidCurrentSeason(), 2);
  // The timetable starts over after two seasons, so the third is the first entry again, which does
  // clear progress. Damage and claimed missions go, while the 9 tokens outlast the season.
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  pass(0);
  EXPECT_EQ(DataManager::GetBossRaidCurrentSeason(), 3);
  EXPECT_EQ(DataManager::GetBossRaidAccumulatedDamage() + DataManager::GetBossRaidDamageByType(DamageType::Slash), 0);
  EXPECT_FALSE(DataManager::IsBossRaidMissionClaimed(7));
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 9);
}

TEST(BossRaid, ARunPaysTokensAndTheMilestonesThatItIsFirstToReach) {
  PlayerGame game(Raid);
  const struct {
    float damage;
    // Milestones look at the damage of the single run: after 3000 and 2000 the total is 5000, but
    // the third milestone is paid only by the run of 5000. Halves go to the even number, so 2.5
    // gems become 2 and 3.5 become 4. The 5 tokens of that milestone join the 10 of the run as one
    // reward of 15.
    const char* rewards;
  } runs[] = {{3000, "19 x10 2 x2 "}, {2000, "19 x10 "}, {5000, "19 x15 2 x4 "}};
  for (const auto& run : runs) EXPECT_EQ(Text(DataManager::SettleBossRaidSession(run.damage, {}, false)), run.rewards);
  EXPECT_THAT(DataManager::GetClaimedBossRaidRewardMilestoneIds(), ElementsAre(1, 2, 3));
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 35);
  EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), 3);
  EXPECT_EQ(DataManager::GetBossRaidAccumulatedDamage(), 10000);

  // With true as the last argument the run is settled without being counted as a play.
  DataManager::SettleBossRaidSession(1, {}, true);
  EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), 3);
}

TEST(BossRaid, DamageCountsByItsType) {
  PlayerGame game(Raid);
  // A type with 0 damage gets no entry, so only Magic is recorded. The mission counts that type
  // alone: 50 + 20.
  DataManager::OnBossRaidMatchEnd(50, {{DamageType::Slash, 0}, {DamageType::Magic, 50}});
  DataManager::OnBossRaidMatchEnd(20, {{DamageType::Magic, 20}});
  EXPECT_EQ(game.Player().BossRaidData->AccumulatedDamageTypes.size(), 1u);
  EXPECT_EQ(DataManager::GetBossRaidMissionProgress(7), 70);
}

TEST(BossRaid, ARunThatTheAppDidNotSurviveIsPaidOnce) {
  PlayerGame game(Raid);
  const int tickets = DataManager::GetBossRaidTickets();
  DataManager::ConsumeBossRaidTickets(1);
  DataManager::UpdatePendingBossRaidSession(900, {}, false);
  // Replaces the 900 noted before; the run is later settled with 1500, not with 2400.
  DataManager::SavePendingBossRaidSessionToDisk(1500, {{DamageType::Magic, 1500}}, false);
  game.Run(1);
  for (int frames = 0; frames < 3; ++frames) {  // killed again while the lobby settles it
    game.Restart(PlayerGame::Ending::Killed);
    DataManager::CheckAndResolvePendingBossRaidSession();
    for (int i = 0; i < frames; ++i) game.Frame();
  }
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_THAT(DataManager::CheckAndResolvePendingBossRaidSession(), IsEmpty());
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 10);
  EXPECT_EQ(DataManager::GetBossRaidDamageByType(DamageType::Magic), 1500);
  EXPECT_EQ(DataManager::GetBossRaidTickets(), tickets - 1);
}

// The pending run and the player's record are kept apart, but never tell different stories.
TEST(BossRaid, AKillBetweenAnyTwoWritesNeitherGivesNorTakesAnything) {
  // The three points at which the preferences and the player's record both change. Each is cut off
  // after 0 to 23 writes.
  const std::pair<const char*, void (*)()> moments[] = {
      {"start", [] { DataManager::ConsumeBossRaidTickets(1); }},
      {"end",
       [] {
         DataManager::OnBossRaidMatchEnd(1500, {});
         DataManager::SavePendingBossRaidSessionToDisk(1500, {}, true);
       }},
      {"settlement", [] { DataManager::CheckAndResolvePendingBossRaidSession(); }}};
  for (const auto& [name, moment] : moments)
    for (const double ahead : {0, 3600})  // so is the clock, until somebody sets it
      for (int writes = 0; writes < 24; ++writes) {
        SCOPED_TRACE(Format("{0} {1} {2}", name, ahead, writes));
        PlayerGame game(Raid);
        const int tickets = DataManager::GetBossRaidTickets();
        // Compares the text; two plain character pointers would be compared by address.
        const bool hasFought = name != std::string_view("start");
        // The preparation is stored with the clock an hour ahead and the moment itself after it
        // was set right. Newer data can then bear an older time, so the times alone can't tell
        // which write came last.
        game.TurnClock(ahead);
        if (hasFought) {
          DataManager::ConsumeBossRaidTickets(1);
          DataManager::SavePendingBossRaidSessionToDisk(1500, {}, false);
        }
        game.Run(1);
        game.Restart(PlayerGame::Ending::Killed);
        game.TurnClock(-ahead);
        // Lets that many changes through and fails every later one: with 0 the first already
        // throws, with 2 the third does. The counter is atomic because workers write too, and
        // shared because the handler must be copyable, which an atomic is not.
        game.Disk().onChange = [left = std::make_shared<std::atomic<int>>(writes)](auto...) {
          if (--*left < 0) throw std::runtime_error("the app is gone");
        };
        moment();
        // The workers finish before each frame, so that the writes they have begun are counted
        // before the kill.
        for (int i = 0; i < 3; ++i) WaitForWorkers(), game.Frame();
        game.Restart(PlayerGame::Ending::Killed);
        game.TakeProblems();  // what could not be written any more
        DataManager::CheckAndResolvePendingBossRaidSession();
        // The second call must find nothing left to settle or give back.
        DataManager::CheckAndResolvePendingBossRaidSession();
        // Whichever writes survived, there are only two outcomes. A run with damage costs one
        // ticket and pays 10 tokens, 1500 damage and one play; a run that only started costs
        // nothing.
        EXPECT_EQ(DataManager::GetBossRaidTickets(), hasFought ? tickets - 1 : tickets);
        EXPECT_EQ(DataManager::GetBossRaidTokens(), hasFought ? 10 : 0);
        EXPECT_EQ(DataManager::GetBossRaidAccumulatedDamage(), hasFought ? 1500 : 0);
        EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), hasFought ? 1 : 0);
      }
}

TEST(BossRaid, AKillAtTheStartOrTheEndOfARunNeitherGivesNorTakesAnything) {
  for (int frames = 0; frames < 4; ++frames) {
    PlayerGame game(Raid);
    const int tickets = DataManager::GetBossRaidTickets();
    game.Run(1);
    // Kills the app after the given number of frames, settles what was pending and gives the
    // result a second to be stored for the next part.
    const auto killAndSettle = [&] {
      for (int i = 0; i < frames; ++i) game.Frame();
      game.Restart(PlayerGame::Ending::Killed);
      DataManager::CheckAndResolvePendingBossRaidSession();
      game.Run(1);
    };
    DataManager::ConsumeBossRaidTickets(1);
    killAndSettle();
    EXPECT_EQ(DataManager::GetBossRaidTickets(), tickets) << frames;

    // The tickets are whole again here, so this run is counted from the same number.
    DataManager::ConsumeBossRaidTickets(1);
    // Stores the start of the run first, so that only the writes of its end are at stake in the
    // kill.
    game.Run(1);
    DataManager::OnBossRaidMatchEnd(1500, {});
    DataManager::SavePendingBossRaidSessionToDisk(1500, {}, true);
    killAndSettle();
    const bool isKept = frames > 0;  // before that it is a run without damage, whose ticket comes back
    EXPECT_EQ(DataManager::GetBossRaidAccumulatedDamage(), isKept ? 1500 : 0) << frames;
    EXPECT_EQ(DataManager::GetBossRaidTokens(), isKept ? 10 : 0) << frames;
    EXPECT_EQ(DataManager::GetBossRaidTickets(), isKept ? tickets - 1 : tickets) << frames;
  }
}

// Preferences are small: there may be room for them and none for the player's record.
TEST(BossRaid, NorDoesAKillWhileTheDiskIsFullOrAfterIt) {
  for (const bool isFullAtTheStart : {true, false}) {
    PlayerGame game(Raid);
    // Only files of the player's record are refused; the preferences can still be written. The
    // flag is copied into the handler, which outlives this call.
    const auto setFull = [&](bool isFull) {
      game.Disk().onChange = [isFull](std::string_view, const std::string& name) {
        if (isFull && name.starts_with("playerData")) throw std::runtime_error("disk full");
      };
    };
    // In the first round the record can't store the ticket that was used; in the second it can't
    // store the settlement. In both, the run in the preferences has to pay its 10 tokens once.
    setFull(isFullAtTheStart);
    DataManager::ConsumeBossRaidTickets(1);
    game.Run(1);
    setFull(false);
    DataManager::SavePendingBossRaidSessionToDisk(1500, {}, false);
    game.Run(1);
    setFull(!isFullAtTheStart);
    DataManager::SaveData();
    DataManager::CheckAndResolvePendingBossRaidSession();
    // Gives the settlement time to try the full disk. In the other round the kill follows at once.
    if (!isFullAtTheStart) game.Run(1);
    game.Restart(PlayerGame::Ending::Killed);
    game.TakeProblems();
    setFull(false);
    DataManager::CheckAndResolvePendingBossRaidSession();
    EXPECT_EQ(DataManager::GetBossRaidTokens(), 10) << isFullAtTheStart;
  }
}

TEST(BossRaid, ALateHitBeginsNoOtherRun) {
  PlayerGame game(Raid);
  DataManager::ConsumeBossRaidTickets(1);
  DataManager::SettleBossRaidSession(1500, {}, false);
  // The run is already settled, so this hit must not create a new pending one, which would pay
  // another 10 tokens.
  DataManager::UpdatePendingBossRaidSession(1600, {}, false);
  EXPECT_THAT(DataManager::CheckAndResolvePendingBossRaidSession(), IsEmpty());
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 10);
}

TEST(BossRaid, ARunWithoutDamageGivesTheTicketBack) {
  PlayerGame game(Raid);
  const int tickets = DataManager::GetBossRaidTickets();
  DataManager::ConsumeBossRaidTickets(1);
  // The run was noted at its start but has no damage, so it is undone: the ticket returns and no
  // play is counted.
  DataManager::CheckAndResolvePendingBossRaidSession();
  EXPECT_EQ(DataManager::GetBossRaidTickets(), tickets);
  EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), 0);

  Preferences::SetText("BossRaid_PendingSession", "{\"IsActive\": tru");  // damaged
  // Text that can't be read counts as no run, and resolving removes it, so that it isn't met again
  // at the next start.
  EXPECT_FALSE(DataManager::HasPendingBossRaidSession());
  EXPECT_THAT(DataManager::CheckAndResolvePendingBossRaidSession(), IsEmpty());
  EXPECT_FALSE(Preferences::Has("BossRaid_PendingSession"));
}

TEST(BossRaid, TokensAndWhatTheyBuyAreCounted) {
  PlayerGame game;
  game.Hear(GameEvents::OnBossRaidTokenChange, "tokens");
  // -5 becomes 0, and 8 more make 8, so 9 are too many and 8 are just enough. The refused purchase
  // is neither heard nor tracked; the tracked line shows the amount, then the balance before and
  // after.
  DataManager::SetBossRaidTokens(-5);
  DataManager::AddBossRaidTokens(8);
  EXPECT_FALSE(DataManager::SpendBossRaidTokens(9, "BossRaidShop"));
  EXPECT_TRUE(DataManager::SpendBossRaidTokens(8, "BossRaidShop"));
  EXPECT_THAT(game.heard, ElementsAre("tokens", "tokens", "tokens"));
  EXPECT_THAT(game.tracked, ElementsAre("spend boss_raid_token 8: 8 > 0 by BossRaidShop"));
  DataManager::AddBossRaidShopItemPurchased(7, 1);
  DataManager::AddBossRaidShopItemPurchased(7, 1);
  // Tokens used are counted apart from items bought, and the reset has to clear both.
  DataManager::AddBossRaidTokenUsed(5);
  EXPECT_EQ(DataManager::GetBossRaidShopItemPurchasedCount(7), 2);
  DataManager::ResetBossRaidShopData();
  EXPECT_EQ(DataManager::GetBossRaidShopItemPurchasedCount(7) + DataManager::GetBossRaidTokenUsed(), 0);
}

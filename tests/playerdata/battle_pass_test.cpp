/*
 * Runs battle passes from small JSON configs and checks levels, rewards, tasks and the change of
 * seasons. Season gives one long season, for tests in which only levels and tasks matter;
 * Timetable gives short ones that follow each other. The tests share the same path: a config is
 * loaded with the PlayerGame, experience or task progress is added, and the player's
 * BattlePassData is compared. A task is assigned to a slot, completed, claimed and, after a wait,
 * replaced, and a claim before completion is refused.
 */
#include <gmock/gmock.h>

#include "config/assets/battle_pass_config_so.h"
#include "config/records/battle_pass.h"
#include "core/game_events.h"
#include "engine/base/random.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// A season with these levels and tasks that runs now, and for a long time.
std::string Season(const std::string& content, const std::string& common = "{}") {
  // The content goes into the list of tiers, so it must be a whole tier object with its braces.
  // The duration of 100000000 seconds is more than three years, which no wait in these tests comes
  // near.
  return R"({"BattlePassConfigSO": {"FirstSeasonStartEpoch": 1767225600, "CommonConfig": )" + common +
         R"(, "SeasonGroups": [{"SeasonGroupID": 4, "SeasonDuration": 100000000, "Tiers": [)" + content + "]}]}}";
}

// The slots' tasks, by identifier; 0 for an empty slot.
std::vector<int> Slots() {
  std::vector<int> tasks;
  for (int slot = 0; slot < 3; ++slot) {
    const auto task = DataManager::GetBattlePassTaskBySlot(slot);
    tasks.push_back(task ? task->TaskID : 0);
  }
  return tasks;
}

// Seasons of 27 days, with a day between them.
constexpr int64_t Beginning = 1'767'225'600;
// One round of a group takes 28 days, and the list starts over after its last group. firstDay
// moves the start of the whole timetable by that many days. Doubled braces in the patterns are
// literal ones for Format.
std::string Timetable(std::initializer_list<int> groups, int firstDay = 0) {
  std::string seasons;
  for (const int group : groups)
    seasons += Format(R"({0}{{"SeasonGroupID": {1}, "SeasonDuration": {2}, "GapToNextSeason": {3},
                              "Tiers": [{{"Levels": [{{"ExpRequired": 10}}, {{"ExpRequired": 20}}]}}]}})",
                      seasons.empty() ? "" : ",", group, 27 * DataManager::SecondsPerDay, DataManager::SecondsPerDay);
  return Format(R"({{"BattlePassConfigSO": {{"FirstSeasonStartEpoch": {0}, "SeasonGroups": [{1}]}}}})",
                Beginning + firstDay * DataManager::SecondsPerDay, seasons);
}

// Adds 10 to the task's count, which is enough for the tasks here to be claimed.
void Complete(int taskId) { DataManager::IncrementBattlePassTaskProgress(taskId, 10, 0, 25); }

}  // namespace

TEST(BattlePass, LevelsAreReachedByExperience) {
  PlayerGame game(Season(R"({"Levels": [{"ExpRequired": 100}, {"ExpRequired": 200}, {"ExpRequired": 300}]})"));
  game.Hear(GameEvents::OnBattlePassLevelUp, "level");
  // With rows of 100, 200 and 300, the steps to levels 1, 2 and 3 cost 100, 100 and 200. At level
  // 3 there is no further level, and the experience left over is capped at the last row, so 1000
  // more leave 300.
  const struct {
    int exp, level, left;
  } steps[] = {{0, 0, 0}, {100, 1, 0}, {100, 2, 0}, {200, 3, 0}, {1000, 3, 300}};  // the first row counts twice
  for (const auto& step : steps) {
    DataManager::AddBattlePassExp(step.exp);
    EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->Level, step.level);
    EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->CurrentExp, step.left);
  }
  // One event for each level reached; adding 0, or experience at the top level, announces nothing.
  EXPECT_THAT(game.heard, ElementsAre("level 1", "level 2", "level 3"));
  EXPECT_EQ(game.Player().BattlePassData->SeasonID, 4);
}

TEST(BattlePass, SeasonsFollowGameTime) {
  PlayerGame game(R"({"BattlePassConfigSO": {"FirstSeasonStartEpoch": 1767225600, "SeasonGroups": [
      {"SeasonDuration": 100, "GapToNextSeason": 10, "Tiers": [{"TierID": 3}]}]}})");
  EXPECT_EQ(Config().GetActiveSeasonInfo()->End, 1767225700);
  EXPECT_EQ(Config().GetBattlePassData()->TierID, 3);
  // Second 105 lies in the gap between the end at 100 and the next start at 110. There is no
  // active season then, and the only group comes round again at 1767225600 + 110.
  game.Pass(105);
  game.Frame();
  EXPECT_FALSE(Config().GetActiveSeasonInfo());
  EXPECT_EQ(Config().GetNextSeasonStartEpoch(), 1767225710);
  EXPECT_EQ(Config().GetBattlePassFirstLoopStartEpoch(), 1767225710);
  // Without a known game time no start can be given, so the result is empty and not a guess from
  // the device's clock.
  game.knowsTime = false;
  game.Restart();
  EXPECT_FALSE(Config().GetNextSeasonStartEpoch());
}

TEST(BattlePass, ANewSeasonBeginsAnewAndWhatWasNotClaimedIsOver) {
  PlayerGame game(R"({"BattlePassConfigSO": {"FirstSeasonStartEpoch": 1767225600, "SeasonGroups": [
      {"SeasonDuration": 100, "GapToNextSeason": 10, "Tiers": [{"Levels": [
          {"ExpRequired": 10, "FreeRewards": [{"RewardType": 2, "Quantity": 5}], "EliteRewards": [{"RewardType": 2, "Quantity": 7}]},
          {"ExpRequired": 10, "FreeRewards": [{"RewardType": 2, "Quantity": 100}]}]}]}]}})");
  const int gems = game.Player().Gem;
  DataManager::AddBattlePassExp(10);
  EXPECT_TRUE(DataManager::TryClaimBattlePassFreeReward(1));
  game.Pass(105);
  game.Frame();
  // The gap still shows the old level, because progress is cleared when the next season begins and
  // not when the last one ends.
  EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->Level, 1);  // between two seasons
  EXPECT_EQ(game.Player().Gem, gems + 5);
  // Second 115 is past the start at 110. The elite reward of 7 gems that was left unclaimed is not
  // paid out, so the player has only the 5 claimed before.
  game.Pass(10);
  game.Frame();
  EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->Level, 0);
  EXPECT_FALSE(DataManager::TryClaimBattlePassFreeReward(1));
  EXPECT_EQ(game.Player().Gem, gems + 5);
}

// An account may be on an old and a new version by turns.
TEST(BattlePass, AnUpdateOfTheTimetableLeavesARunningSeasonAlone) {
  // The versions add a group, replace the group, shift the start by 5 days and put it off to day
  // 500. For somebody in the middle of a season, each of these would give another season or
  // another end if it were worked out from the config alone.
  const std::string versions[] = {Timetable({1}), Timetable({1, 2}), Timetable({2}), Timetable({1, 2, 3}, 5),
                                  Timetable({1}, 500)};
  // Group 1 alone repeats every 28 days, so these days fall into its first, second and third
  // round, which end on days 27, 55 and 83.
  for (const int day : {10, 40, 70}) {
    PlayerGame game(versions[0], Beginning + day * DataManager::SecondsPerDay);
    // Exchanges the config under a living player, whose data stays as it is.
    const auto update = [&](const std::string& version) {
      Destroy(Config().Owner());
      game.Frame();
      MakeConfig(version);
    };
    // 15 experience pay the 10 for level 1 and leave 5, so a season begun anew by mistake would
    // show as level 0.
    DataManager::AddBattlePassExp(15);
    const int64_t end = Config().GetActiveSeasonInfo()->End;
    for (const std::string& version : versions) {
      update(version);
      EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->Level, 1) << "day " << day << ": " << version;
      EXPECT_EQ(Config().GetActiveSeasonInfo()->End, end);
    }
    update(versions[1]);
    // The gap is one day, so two days after the end the next season has been running for a day and
    // the level must be back at 0.
    game.Pass(static_cast<double>(end - Clock::UtcSeconds()) + 2 * DataManager::SecondsPerDay);
    game.Frame();
    EXPECT_EQ(DataManager::GetOrCreateBattlePassData()->Level, 0) << "day " << day;
  }
}

TEST(BattlePass, ALevelPaysOnceAndIsStoredWithItsReward) {
  PlayerGame game(Season(R"({"Levels": [
      {"ExpRequired": 1, "FreeRewards": [{"RewardType": 2, "Quantity": 5}]}, {"ExpRequired": 9}]})"));
  const int gems = game.Player().Gem;
  EXPECT_FALSE(DataManager::TryClaimBattlePassFreeReward(1));
  DataManager::AddBattlePassExp(2);
  EXPECT_TRUE(DataManager::TryClaimBattlePassFreeReward(1));
  EXPECT_FALSE(DataManager::TryClaimBattlePassEliteReward(1));  // there is none
  // Time for the claim to be stored. After the kill both the 5 gems and the mark must be there:
  // without the mark the level would pay again.
  game.Run(1);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_FALSE(DataManager::TryClaimBattlePassFreeReward(1));
  EXPECT_EQ(game.Player().Gem, gems + 5);
}

TEST(BattlePass, AMasterTaskFollowsFiveNoviceOnes) {
  PlayerGame game;
  int longest = 0, streak = 0, masters = 0;
  for (int i = 0; i < 2000; ++i) {
    // Every master pick ends the streak of novice ones. 2000 picks are enough for the limit of
    // five to be reached, so the longest streak is compared for equality. The share of masters is
    // random, hence the wide bounds.
    const bool isNovice = DataManager::PickNoviceOrMasterType() == 0;
    streak = isNovice ? streak + 1 : 0;
    longest = std::max(longest, streak);
    masters += !isNovice;
  }
  EXPECT_EQ(longest, 5);
  EXPECT_GT(masters, 900);
  EXPECT_LT(masters, 1300);
}

TEST(BattlePass, SlotsGetTasksThatSuit) {
  PlayerGame game(Season(R"({
      "NoviceTasks": [{"TaskID": 1, "TargetRegionIDs": [7]}, {"TaskID": 2, "TargetRegionIDs": [7]},
                      {"TaskID": 3, "TargetBiomeID": 2}],
      "MasterTasks": [{"TaskID": 1, "TargetRegionIDs": [7]}, {"TaskID": 2, "TargetRegionIDs": [7]}],
      "HeroicTasks": [{"TaskID": 3001, "TargetRegionIDs": [8]}]})"));
  // Tasks 1 and 2 are in both lists, yet neither may fill two slots, so slots 0 and 1 hold them in
  // either order. Each assignment also appends the region of its task, which gives 7, 7, 8.
  for (int slot = 0; slot < 3; ++slot) DataManager::EnsureBattlePassTaskAssignedForSlot(slot);
  // Both share a region, which is better than no task; the third is for a later biome.
  EXPECT_THAT(Slots(), testing::AnyOf(ElementsAre(1, 2, 3001), ElementsAre(2, 1, 3001)));
  EXPECT_THAT(game.Player().BattlePassData->RecentRegionIds, ElementsAre(7, 7, 8));
}

TEST(BattlePass, TheRegionThatWasLeftFirstComesBackFirst) {
  PlayerGame game(Season(R"({"HeroicTasks": [{"TaskID": 3001, "TargetRegionIDs": [8]},
                                             {"TaskID": 3002, "TargetRegionIDs": [7]}]})"));
  // Repeated because a random choice could be right by chance. The slots are emptied so that a new
  // task is needed, and the regions are set again because the assignment adds to them. 7 is the
  // older entry, and 3002 is its task.
  for (int i = 0; i < 20; ++i) {
    const auto pass = DataManager::GetOrCreateBattlePassData();
    pass->ActiveTasks = Empty;
    pass->RecentRegionIds = {7, 8};
    EXPECT_EQ(DataManager::EnsureBattlePassTaskAssignedForSlot(2)->TaskID, 3002);
  }
}

TEST(BattlePass, AnotherTaskIsPaidForOnlyWhenThereIsOne) {
  PlayerGame game(Season(R"({"HeroicTasks": [{"TaskID": 3001}, {"TaskID": 3002}]})", R"({"RenewGemCost": 50})"));
  game.Player().Gem = 50;
  // 3002 is the task to pass over here, so the slot starts with 3001, and the free renewal turns
  // it into 3002.
  DataManager::EnsureBattlePassTaskAssignedForSlot(2, 3002);
  EXPECT_TRUE(DataManager::RenewBattlePassTask(3001, false));
  EXPECT_THAT(Slots(), ElementsAre(0, 0, 3002));
  EXPECT_FALSE(DataManager::RenewBattlePassTask(3002, false));  // free once a day
  EXPECT_TRUE(DataManager::RenewBattlePassTask(3002, true));
  EXPECT_EQ(game.Player().Gem, 0);

  // With a single task there is nothing to change to. Both renewals must fail before anything is
  // used up: the 50 gems and the free renewal of the day remain.
  PlayerGame poor(Season(R"({"HeroicTasks": [{"TaskID": 3001}]})", R"({"RenewGemCost": 50})"));
  poor.Player().Gem = 50;
  DataManager::EnsureBattlePassTaskAssignedForSlot(2);
  EXPECT_FALSE(DataManager::RenewBattlePassTask(3001, true));
  EXPECT_FALSE(DataManager::RenewBattlePassTask(3001, false));
  EXPECT_EQ(poor.Player().Gem, 50);
  EXPECT_TRUE(DataManager::CanRenewBattlePassTaskFree(3001));
  EXPECT_THAT(Slots(), ElementsAre(0, 0, 3001));
}

TEST(BattlePass, AClaimedTaskIsFollowedByAnotherInGameTime) {
  PlayerGame game(Season(R"({"Levels": [{"ExpRequired": 1000}, {"ExpRequired": 1000}],
                             "HeroicTasks": [{"TaskID": 3001}, {"TaskID": 3002, "TargetBiomeID": 9}]})",
                         R"({"HeroicResetTimeSeconds": 3600})"));
  // Puts game time 50000 seconds ahead of the device, so a wait measured partly by one and partly
  // by the other would not end after 3600 seconds.
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds() + 50'000);  // the device's clock is wrong
  DataManager::EnsureBattlePassTaskAssignedForSlot(2);
  EXPECT_FALSE(DataManager::TryClaimBattlePassTaskReward(3001));
  Complete(3001);
  EXPECT_EQ(DataManager::GetBattlePassTaskBySlot(2)->CurrentCount, 10);
  EXPECT_TRUE(DataManager::TryClaimBattlePassTaskReward(3001));
  EXPECT_FALSE(DataManager::TryClaimBattlePassTaskReward(3001));

  // Returns whether slot 2 holds a task that is not yet claimed. The waits add up: 3599 seconds
  // are one too few, and one more completes the 3600. Task 3002 is for another biome, so 3001
  // follows itself.
  const auto wait = [&](double seconds) {
    game.Pass(seconds);
    game.Frame();
    DataManager::CheckAndAutoRenewExpiredTasks();
    return !DataManager::GetBattlePassTaskBySlot(2)->IsClaimed;
  };
  EXPECT_FALSE(wait(3599));
  EXPECT_TRUE(wait(1));

  // Without a task that suits, the old one stays.
  Complete(3001);
  DataManager::TryClaimBattlePassTaskReward(3001);
  // With 3001 active in slot 1 as well, it can't be given to slot 2 again, and 3002 still doesn't
  // suit. The claimed task therefore remains after the full wait.
  game.Player().BattlePassData->ActiveTasks.push_back(BattlePassTaskSaveData{.TaskID = 3001, .SlotIndex = 1});
  EXPECT_FALSE(wait(3600));
  EXPECT_THAT(Slots(), ElementsAre(0, 3001, 3001));
}

TEST(BattlePass, NoviceAndMasterTasksPayABonus) {
  PlayerGame game(Season(R"({"Levels": [{"ExpRequired": 1000}, {"ExpRequired": 1000}],
                             "NoviceTasks": [{"TaskID": 1, "ExpReward": 25}], "MasterTasks": [{"TaskID": 1}],
                             "HeroicTasks": [{"TaskID": 3001, "ExpReward": 25}]})",
                         R"({"bonusExpPercent": 10})"));
  // 25 with 10 percent more is 27.5, cut to 27. The heroic task gets no bonus, so the total
  // becomes 52. The levels cost 1000 each, so no experience is spent on one.
  const struct { int slot, task, exp; } cases[] = {{0, 1, 27}, {2, 3001, 27 + 25}};
  for (const auto& each : cases) {
    DataManager::EnsureBattlePassTaskAssignedForSlot(each.slot);
    Complete(each.task);
    EXPECT_TRUE(DataManager::TryClaimBattlePassTaskReward(each.task));
    EXPECT_EQ(game.Player().BattlePassData->CurrentExp, each.exp);
  }
}

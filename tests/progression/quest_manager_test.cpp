/*
 * Sends game events to the quest managers and checks the progress, payments and resets that
 * follow. The fixture builds a game from the Balance text, sets up the run managers, lets a day
 * and a week begin, and then records quest events as short texts that a test takes out with
 * TakeHeard. Main quests advance one at a time through their groups, while the daily ones count
 * side by side. The last test builds its own game at a midnight, because there the clock and the
 * server's answers decide.
 */
#include "progression/quests/quest_manager.h"

#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/base/time.h"
#include "engine/content/templates.h"
#include "kinds/stat_type.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "progression/quests/repeated_quests.h"
#include "save/records/equipment.h"
#include "save/records/player_data.h"
#include "tests/support/player_game.h"
#include "tests/support/results.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Quests 13 and 14 watch the same stat with targets 5 and 50, so that one value can settle the
// first and leave the second open. The daily points are chosen so that 101 and one of the 40-point
// quests reach the milestone exactly: 60 + 40 = 100.
constexpr const char* Balance = R"({
  "QuestConfigSO": {"Groups": [
    {"GroupID": 1, "Quests": [
      {"ID": 11, "QuestType": "KillEnemy", "MapID": 2, "TargetIDs": [4, 5], "TargetCount": 2, "NormalRewards": [{"RewardType": "Gem", "Quantity": 7}],
       "VipRewards": [{"RewardType": "Gem", "Quantity": 9}]},
      {"ID": 12, "QuestType": "UpgradeSlot", "TargetCount": 10},
      {"ID": 13, "QuestType": "FarmStat", "TargetIDs": [203], "TargetCount": 5},
      {"ID": 14, "QuestType": "FarmStat", "TargetIDs": [203], "TargetCount": 50}]},
    {"GroupID": 2, "Quests": [{"ID": 21, "QuestType": "Merge", "TargetCount": 1}]}]},
  "DailyQuestConfigSO": {
    "Quests": [
      {"ID": 101, "QuestType": "KillAnyEnemy", "TargetCount": 1, "ActivityPointReward": 60, "NormalRewards": [{"RewardType": "Gem", "Quantity": 3}],
       "VipRewards": [{"RewardType": "Gem", "Quantity": 1}]},
      {"ID": 102, "QuestType": "KillEnemy", "TargetIDs": [4], "TargetCount": 5, "ActivityPointReward": 40},
      {"ID": 103, "QuestType": "OpenChestShop", "TargetCount": 3, "ActivityPointReward": 40},
      {"ID": 104, "QuestType": "OpenPetEgg", "TargetCount": 3},
      {"ID": 105, "QuestType": "Login", "TargetCount": 9}],
    "MilestoneRewards": [{"RequiredPoints": 100, "Rewards": [{"RewardType": "Gem", "Quantity": 50}]}]},
  "WeeklyQuestConfigSO": {"Quests": [{"ID": 201, "QuestType": "Login", "TargetCount": 5}]}})";

struct Quests : testing::Test {
  Quests() {
    Instantiate(Templates::Get("managers/run"));
    // Begins the day and the week, which already counts as the first login day of quest 201. The
    // listeners come after it, so the setup leaves nothing in the record.
    DataManager::CheckAndResetDailyWeeklyQuests(Clock::UtcSeconds());
    game.Hear(GameEvents::OnQuestProgressUpdated, "progress");
    game.Hear(GameEvents::OnQuestCompleted, "completed");
    game.Hear(GameEvents::OnQuestClaimed, "claimed");
  }
  // Asking creates the record if there is none yet, so a quest that has not counted reads 0.
  static int Main(int quest) { return DataManager::GetOrCreateMainQuestProgress(quest)->Progress; }
  static int Daily(int quest) { return DataManager::GetOrCreateDailyQuestProgress(quest)->Progress; }
  static void Upgrade(int levels) { GameEvents::OnUpgradeSlot(SlotEquipment{}, levels); }
  // Two kills of target 4 on map 2 fulfil quest 11 and make 12 the current one. Its events are
  // taken out so that a test sees just its own.
  void CompleteTheFirst() {
    for (int kill = 0; kill < 2; ++kill) GameEvents::OnRegionMonsterKilled(4, 2);
    game.TakeHeard();
  }
  PlayerGame game{Balance};
};

}  // namespace

TEST_F(Quests, OfTheChainCountOneAfterTheOther) {
  GameEvents::OnMergeEquipment();  // for a later chapter
  // Target and map must both fit: 4 is wanted but not on map 3, and 6 is on map 2 but not wanted.
  // The kill of 5 on map 2 is the first that counts.
  GameEvents::OnRegionMonsterKilled(4, 3);
  GameEvents::OnRegionMonsterKilled(6, 2);
  EXPECT_EQ(Main(11), 0);
  GameEvents::OnRegionMonsterKilled(5, 2);
  EXPECT_EQ(Main(11), 1);
  GameEvents::OnRegionMonsterKilled(4, 2);
  EXPECT_TRUE(QuestManager::Instance()->IsCompleted(11));

  Upgrade(3);
  EXPECT_EQ(Main(12), 3);
  // 3 + 6 = 9 of 10, so the next 3 stop at the target and the surplus of 2 goes to no other quest.
  Upgrade(6);
  Upgrade(3);  // more than is needed is lost
  EXPECT_EQ(Main(12), 10);
  // Group 1 still has open quests, so the merge does not reach 21 in group 2.
  GameEvents::OnMergeEquipment();
  EXPECT_EQ(Main(21), 0);
}

TEST_F(Quests, ForAStatTheValueCountsAndWhatWasReachedIsSettledAtOnce) {
  CompleteTheFirst();
  // The stat rises while quest 12 is still the current one, so no stat quest is counting yet.
  DataManager::ModifyPlayerStat(StatType::SlashAttack, 20);
  game.TakeHeard();
  game.TakeTracked();
  // Fulfilling 12 opens 13, which finds the value 20, completes at once against its 5 and opens
  // 14. That one starts at 20 of 50.
  Upgrade(10);
  EXPECT_THAT(game.TakeHeard(),
              ElementsAre("progress 12", "completed 12", "progress 13", "completed 13", "progress 14"));
  EXPECT_EQ(Main(14), 20);
  // The change is added to the value: 20 + 30 = 50, which is the target of 14.
  DataManager::ModifyPlayerStat(StatType::SlashAttack, 30);
  GameEvents::OnPlayerRewardStat(StatType::SlashAttack, 50);
  EXPECT_TRUE(QuestManager::Instance()->IsCompleted(14));
}

TEST_F(Quests, PayEachTrackOnce) {
  QuestManager& quests = *QuestManager::Instance();
  const int gems = game.Player().Gem;
  EXPECT_FALSE(quests.ClaimReward(11, false));
  CompleteTheFirst();
  EXPECT_FALSE(quests.ClaimReward(11, true));  // not open yet
  EXPECT_TRUE(quests.ClaimReward(11, false));
  EXPECT_FALSE(quests.ClaimReward(11, false));
  EXPECT_EQ(game.Player().Gem, gems + 7);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("claimed 11"));
  // With the normal track paid, the quest stays Completed; it turns Claimed when the second track
  // has been paid as well. The gems then stand at 7 + 9 = 16 more.
  EXPECT_EQ(quests.GetQuestState(11), QuestState::Completed);

  DataManager::UnlockMainQuestGroupVip(1);
  EXPECT_TRUE(quests.ClaimReward(11, true));
  EXPECT_EQ(game.Player().Gem, gems + 16);
  EXPECT_EQ(quests.GetQuestState(11), QuestState::Claimed);
}

TEST_F(Quests, OfADayCountTogether) {
  GameEvents::OnNormalMonsterKilled(1);
  // Quest 102 names no map, so target 4 counts on map 9 too. The 10 chests opened next are cut to
  // the 3 that 103 asks for.
  GameEvents::OnRegionMonsterKilled(4, 9);
  GameEvents::OnChestShopOpened(10);
  GameEvents::OnPetEggOpened(2);  // there are no pets yet
  EXPECT_THAT((std::vector{Daily(101), Daily(102), Daily(103), Daily(104)}), ElementsAre(1, 1, 3, 0));
}

TEST_F(Quests, OfADayBringPointsForMilestones) {
  RepeatedQuests& quests = *RepeatedQuests::Of(true);
  const int gems = game.Player().Gem;
  GameEvents::OnNormalMonsterKilled(1);
  EXPECT_TRUE(quests.HasClaimableAll());
  // Quest 101 pays 3 gems and its 60 points, and the second track adds 1 gem but no points. At 60
  // of 100 the milestone stays shut.
  EXPECT_TRUE(quests.ClaimReward(101, false));
  EXPECT_FALSE(quests.ClaimReward(101, false));
  EXPECT_TRUE(quests.ClaimReward(101, true));
  EXPECT_EQ(quests.GetActivityPoints(), 60);  // with the first reward only
  EXPECT_FALSE(quests.ClaimMilestoneReward(0));
  EXPECT_FALSE(quests.HasClaimableAll());

  GameEvents::OnChestShopOpened(3);
  // Claims quest 103 for 40 more points but leaves the milestone to its own call. The gems add up
  // to 3 + 1 + 50 = 54.
  quests.ClaimAllRewards();
  EXPECT_TRUE(quests.HasClaimableMilestones());
  EXPECT_TRUE(quests.ClaimMilestoneReward(0));
  EXPECT_FALSE(quests.ClaimMilestoneReward(0));
  // There is one milestone, so place 1 is outside the list and is refused.
  EXPECT_FALSE(quests.ClaimMilestoneReward(1));
  EXPECT_EQ(game.Player().Gem, gems + 54);
}

TEST_F(Quests, OfAWeekCountEachDayOnce) {
  const auto days = [] { return DataManager::GetOrCreateWeeklyQuestProgress(201)->Progress; };
  EXPECT_EQ(days(), 1);
  GameEvents::OnPlayerLogin();
  EXPECT_EQ(days(), 1);
  // A day later the reset keeps the week's progress, and the new day's login adds 1 to it.
  game.Pass(86400);
  DataManager::CheckAndResetDailyWeeklyQuests(Clock::UtcSeconds());
  GameEvents::OnPlayerLogin();
  EXPECT_EQ(days(), 2);
}

// Who begins a week without a network played the first day, too.
TEST_F(Quests, OfAWeekCountTheDayInWhichTheyBegin) {
  // The login comes before the reset here, so the new week would stand at 0 if the reset did not
  // count the day itself.
  game.Pass(7 * 86400);
  GameEvents::OnPlayerLogin();
  DataManager::CheckAndResetDailyWeeklyQuests(Clock::UtcSeconds());
  EXPECT_EQ(DataManager::GetOrCreateWeeklyQuestProgress(201)->Progress, 1);
}

TEST_F(Quests, TellWhenTheyBeginAnew) {
  // A midnight in UTC, 20514 whole days after the Unix epoch. That was a Thursday, and 20514
  // leaves 4 when divided by 7, which gives a Monday.
  constexpr int64_t Monday = 1'772'409'600;
  const auto left = [](bool isDaily, int64_t time) {
    DataManager::ApplyServerTimeSnapshot(time);
    int64_t seconds = 0;
    EXPECT_TRUE(RepeatedQuests::Of(isDaily)->GetRemainingSeconds(seconds));
    return seconds;
  };
  EXPECT_EQ(left(true, Monday - 10), 10);
  EXPECT_EQ(left(false, Monday - 3600), 3600);
  // At the very moment of the change a full new week remains, not 0 seconds.
  EXPECT_EQ(left(false, Monday), 7 * 86400);
}

TEST(QuestManager, TheQuestsOfADayEndWithIt) {
  PlayerGame game("{}", 1'767'484'800);
  Instantiate(Templates::Get("managers/run"));
  // Lets the server answer with the given time, asks it, and returns how many daily records are
  // left afterwards.
  const auto questsAfterAsking = [&](const char* time) {
    game.Servers().On("api/player/time", {.body = time});
    EXPECT_TRUE(ResultOf(game, DataManager::RefreshServerTimeAsync(false)));
    return game.Player().DailyQuestData->Progresses.size();
  };
  questsAfterAsking(R"({"Epoch": 1767484800})");  // a day begins
  DataManager::IncrementDailyQuestProgress(1, 3);
  // 86399 seconds after the day began the record is still there; one second later it is gone.
  EXPECT_EQ(questsAfterAsking(R"({"Epoch": 1767571199})"), 1u);
  EXPECT_EQ(questsAfterAsking(R"({"Epoch": 1767571200})"), 0u);

  // Midnight also comes while the player plays, whether the server answers or not.
  DataManager::IncrementDailyQuestProgress(1, 3);
  game.Servers().Forget();
  // The last answer stood at a midnight, so this and the 5 seconds below end 5 seconds before the
  // next one. The 20 after that cross it without a server.
  game.Pass(86400 - 10);
  game.Run(5);
  EXPECT_EQ(game.Player().DailyQuestData->Progresses.size(), 1u);
  game.Run(20);
  EXPECT_EQ(game.Player().DailyQuestData->Progresses.size(), 0u);
}

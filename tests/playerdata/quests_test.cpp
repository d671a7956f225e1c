/*
 * Drives main, daily and weekly quests through DataManager and checks the answers, the stored
 * progress and the saves that follow. The progress calls are given the target and answer true when
 * they complete the quest; a completed quest can then be claimed once. Main quest progress may be
 * set back, while daily progress only rises. Group bonuses depend on the balance text handed to
 * PlayerGame, and the daily and weekly reset depends on the time passed to it.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/quests/data_manager_quests.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Group 1 is complete when quest 11 has reached 3 and quest 12 has reached 5, and its bonus of 40
// is read back as gems. Group 2 has no quests, to show that an empty group does not count as
// complete.
constexpr const char* Balance = R"({"QuestConfigSO": {"Groups": [
    {"GroupID": 1, "Quests": [{"ID": 11, "TargetCount": 3}, {"ID": 12, "TargetCount": 5}],
     "CompletionBonusRewards": [{"RewardType": 2, "Quantity": 40}]},
    {"GroupID": 2, "Quests": []}]}})";

}  // namespace

TEST(MainQuests, CountUpToTheirTarget) {
  PlayerGame game(Balance);
  std::vector<bool> answers;
  // The third call reaches the target and is the only one answered with true. The fourth changes
  // nothing, so progress stays at 3 and a caller can announce the completion once.
  for (int i = 0; i < 4; ++i) answers.push_back(DataManager::IncrementMainQuestProgress(11, 3));
  EXPECT_THAT(answers, ElementsAre(false, false, true, false));
  EXPECT_EQ(DataManager::GetOrCreateMainQuestProgress(11)->Progress, 3);

  // Four of five leaves quest 12 open, which is why its progress may still go down to 2.
  for (int i = 0; i < 4; ++i) DataManager::IncrementMainQuestProgress(12, 5);
  EXPECT_FALSE(DataManager::SetMainQuestProgressToValue(12, 2, 5));  // a stat can fall
  EXPECT_EQ(DataManager::GetOrCreateMainQuestProgress(12)->Progress, 2);

  EXPECT_TRUE(DataManager::TryClaimMainQuestReward(11, false));
  EXPECT_FALSE(DataManager::TryClaimMainQuestReward(11, false));
}

TEST(MainQuests, AGroupPaysItsBonusOnce) {
  PlayerGame game(Balance);
  const int gems = game.Player().Gem;
  DataManager::SetMainQuestProgressToValue(11, 3, 3);
  EXPECT_FALSE(DataManager::TryClaimGroupBonus(1));
  DataManager::SetMainQuestProgressToValue(12, 5, 5);
  // Neither quest's own reward was claimed before, so completing them is enough for the bonus.
  EXPECT_TRUE(DataManager::TryClaimGroupBonus(1));
  game.Run(1);
  game.Restart(PlayerGame::Ending::Killed);  // both are stored, the bonus and that it was paid
  EXPECT_FALSE(DataManager::TryClaimGroupBonus(1));
  EXPECT_EQ(game.Player().Gem, gems + 40);
  EXPECT_FALSE(DataManager::CanClaimGroupBonus(2));  // of nothing
}

TEST(MainQuests, HoursOfKillsAreSentInFewSaves) {
  PlayerGame game(Balance);
  game.Run(1);
  // Takes away what was sent during the start, so that the count at the end covers the kills
  // alone.
  game.Sent();
  // Forty kills half a second apart last 20 s, and the 15 s afterwards leave time for a delayed
  // save. The target of 1000 stays out of reach, so no completion plays a part.
  for (int kill = 0; kill < 40; ++kill) {
    DataManager::IncrementMainQuestProgress(1, 1000);
    game.Run(0.5);
  }
  game.Run(15);
  EXPECT_EQ(game.Sent().size(), 1u);
}

TEST(MainQuests, FollowThePlayersRecord) {
  PlayerGame game(Balance);
  DataManager::IncrementMainQuestProgress(11, 3);
  PlayerData other;
  // IsCompleted is left unset although the progress equals the target of 3 in the balance, so the
  // completion has to be worked out when the record is taken over.
  other.MainQuestData = QuestSaveData{.Progresses = {QuestProgressData{.ID = 11, .Progress = 3}}};
  DataManager::SetPlayerDataOverride(other, false);
  EXPECT_TRUE(DataManager::GetOrCreateMainQuestProgress(11)->IsCompleted);  // which older records don't say
  DataManager::IncrementMainQuestProgress(12, 5);
  // Quest 11 came with the new record and quest 12 was added after the change. A lookup that still
  // pointed at the old record would leave one entry here.
  EXPECT_EQ(game.Player().MainQuestData->Progresses.size(), 2u);
}

TEST(DailyQuests, OnlyRiseAndPayOnceComplete) {
  PlayerGame game;
  std::vector<bool> answers;
  for (int i = 0; i < 4; ++i) answers.push_back(DataManager::IncrementDailyQuestProgress(1, 3));
  EXPECT_THAT(answers, ElementsAre(false, false, true, false));
  EXPECT_FALSE(DataManager::TryClaimDailyQuestReward(2, false));
  // The 10 is cut to the target of 5. The 4 that follows is lower than what is stored and is
  // refused, so 5 remains.
  EXPECT_TRUE(DataManager::SetDailyQuestProgressToValue(2, 10, 5));
  EXPECT_FALSE(DataManager::SetDailyQuestProgressToValue(2, 4, 5));
  EXPECT_EQ(DataManager::GetOrCreateDailyQuestProgress(2)->Progress, 5);
  EXPECT_TRUE(DataManager::TryClaimDailyQuestReward(2, true));
  EXPECT_FALSE(DataManager::TryClaimDailyQuestReward(2, true));

  DataManager::AddWeeklyActivityPoints(20);
  // The second argument is the number of points needed: 20 are too few for 21 and enough for 20.
  // The milestone is then marked as claimed, and the same request fails.
  EXPECT_FALSE(DataManager::TryClaimWeeklyMilestoneReward(0, 21));
  EXPECT_TRUE(DataManager::TryClaimWeeklyMilestoneReward(0, 20));
  EXPECT_FALSE(DataManager::TryClaimWeeklyMilestoneReward(0, 20));
}

TEST(DailyQuests, BeginAnewEveryDayAndEveryMonday) {
  // Both are midnights in UTC, so Monday - 1 is the last second of Sunday and still belongs to the
  // old day and the old week.
  constexpr int64_t Sunday = 1'767'484'800, Monday = Sunday + 86400;  // 2026-01-04
  PlayerGame game;
  game.Hear(GameEvents::OnDailyWeeklyQuestReset, "anew");
  const struct {
    int64_t now;
    size_t daily, weekly;  // quests that are still there
    bool isTold;
  } moments[] = {{Sunday, 0, 0, true},
                 {Monday - 1, 1, 1, false},
                 {Monday, 0, 0, true},
                 {Monday + 86400, 0, 1, true},
                 {Sunday, 1, 1, false}};  // a clock that was put right
  // Every round adds one daily and one weekly quest after its check, so the counts show whether
  // the next check removed them. Tuesday clears the daily one alone, and going back to Sunday
  // clears neither.
  for (const auto& moment : moments) {
    DataManager::CheckAndResetDailyWeeklyQuests(moment.now);
    EXPECT_EQ(game.Player().DailyQuestData->Progresses.size(), moment.daily) << moment.now;
    EXPECT_EQ(game.Player().WeeklyQuestData->Progresses.size(), moment.weekly) << moment.now;
    EXPECT_EQ(!game.TakeHeard().empty(), moment.isTold) << moment.now;
    DataManager::IncrementDailyQuestProgress(1, 3);
    DataManager::IncrementWeeklyQuestProgress(1, 3);
  }
}

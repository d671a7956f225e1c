/*
 * Each test builds a PlayerGame, calls static DataManager functions for one game mode and reads
 * the result back through DataManager or the player's record. The game object has to come first,
 * because those calls work on the player it holds. What is checked is that progress does not fall
 * back, that repeated or empty input adds nothing, and that the rival bots climb as days pass.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/modes/data_manager_rivals.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "save/records/fake_leaderboard_save_data.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

TEST(Tower, RemembersTheHighestFloorAndItsMilestones) {
  PlayerGame game;
  DataManager::SetTowerMaxRealFloorPlayed(15);
  DataManager::AdvanceTowerMaxRealFloorPlayed(12);
  EXPECT_EQ(DataManager::GetTowerMaxRealFloorPlayed(), 15);
  // A floor below zero counts as the very beginning: one step up from -4 gives 1, not -3.
  DataManager::SetTowerCurrentFloor(-4);
  DataManager::AdvanceTowerFloor();
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 1);
  DataManager::ClaimTowerMilestoneReward(10);
  DataManager::ClaimTowerMilestoneReward(10);
  EXPECT_THAT(game.Player().TowerModeData->ClaimedMilestoneFloors, ElementsAre(10));
}

TEST(EssenceHunt, RemembersWhatWasCompleted) {
  PlayerGame game;
  EXPECT_TRUE(DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty::Hard));
  EXPECT_FALSE(DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty::Hard));
  // The return value tells whether something new was recorded, so None, which is no difficulty,
  // gets the same answer as the repeat before it.
  EXPECT_FALSE(DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty::None));
  EXPECT_TRUE(DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty::Hard));
  EXPECT_FALSE(DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty::Normal));
}

TEST(Tutorials, OnlyGoForward) {
  PlayerGame game;
  DataManager::SetTutorialStarted(TutorialType::TutMerge);
  EXPECT_TRUE(DataManager::IsTutorialStartedOrCompleted(TutorialType::TutMerge));
  EXPECT_FALSE(DataManager::IsTutorialCompleted(TutorialType::TutMerge));
  DataManager::SetTutorialCompleted(TutorialType::TutMerge);
  DataManager::SetTutorialStarted(TutorialType::TutMerge);
  DataManager::SetTutorialCompleted(TutorialType::TutArena);  // without a beginning
  DataManager::SetTutorialCompleted(TutorialType::None);
  EXPECT_TRUE(DataManager::IsTutorialCompleted(TutorialType::TutMerge));
  EXPECT_TRUE(DataManager::IsTutorialCompleted(TutorialType::TutArena));
  // The two entries are TutMerge and TutArena. None leaves no record, and starting TutMerge again
  // after its end neither adds one nor takes the completion back.
  EXPECT_EQ(DataManager::GetTutorialProgresses().size(), 2u);
}

TEST(Rivals, ClimbOnceADayAndStandAroundThePlayer) {
  PlayerGame game(R"({"WeaponConfigs": [{"Id": 1}, {"Id": 2, "Rarity": 5}]})");
  DataManager::InitFakeLeaderboard();
  const auto& bots = DataManager::FakeLeaderboardData->Bots;
  ASSERT_EQ(bots.size(), 100u);
  for (const auto& bot : bots) {
    // The limits are exclusive: a bot on floor 45 carries weapon 2 four times among its six
    // weapons, one on floor 40 three times, and one on floor 30 or below not at all.
    const int best = bot->CurrentFloor > 60   ? 6
                     : bot->CurrentFloor > 50 ? 5
                     : bot->CurrentFloor > 40 ? 4
                     : bot->CurrentFloor > 30 ? 3
                                              : 0;
    EXPECT_EQ(std::ranges::count(bot->WeaponIds, 2), best);
    EXPECT_EQ(bot->WeaponIds.size(), 6u);
  }
  game.Run(1);

  const int floor = bots[0]->CurrentFloor;
  game.Pass(2 * 86400);
  game.Restart(PlayerGame::Ending::Killed);
  DataManager::InitFakeLeaderboard();
  // The difference means something only if Bots[0] is the same bot as before, so the stored order
  // has to survive the restart.
  const int climbed = DataManager::FakeLeaderboardData->Bots[0]->CurrentFloor - floor;
  EXPECT_GE(climbed, 1);
  EXPECT_LE(climbed, 10);

  game.Player().NickName = "";
  // No bot should reach floor 1000, which puts the player first in a list of 100 bots and himself.
  // The empty nickname is shown as "You".
  DataManager::SetTowerCurrentFloor(1000);
  const auto list = DataManager::GetLeaderboardList();
  ASSERT_EQ(list.size(), 101u);
  EXPECT_EQ(list[0]->Name, "You");
  EXPECT_TRUE(std::ranges::is_sorted(list, std::greater(), [](const auto& entry) { return entry->CurrentFloor; }));
}

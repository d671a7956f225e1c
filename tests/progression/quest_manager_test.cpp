#include "progression/quests/quest_manager.h"

#include <gmock/gmock.h>

#include "playerdata/quests/data_manager_quests.h"
#include "save/records/player_data.h"
#include "tests/support/player_game.h"
#include "tests/support/results.h"

using namespace game;

TEST(QuestManager, TheQuestsOfADayEndWithIt) {
  PlayerGame game;
  Instantiate(Templates::Get("managers/run"));
  const auto questsAfterAsking = [&](const char* time) {
    game.Servers().On("api/player/time", {.body = time});
    EXPECT_TRUE(ResultOf(game, DataManager::RefreshServerTimeAsync(false)));
    return game.Player().DailyQuestData->Progresses.size();
  };
  questsAfterAsking(R"({"Epoch": 1767484800})");  // a day begins
  DataManager::IncrementDailyQuestProgress(1, 3);
  EXPECT_EQ(questsAfterAsking(R"({"Epoch": 1767571199})"), 1u);
  EXPECT_EQ(questsAfterAsking(R"({"Epoch": 1767571200})"), 0u);

  // Midnight also comes while the player plays, whether the server answers or not.
  DataManager::IncrementDailyQuestProgress(1, 3);
  game.Servers().Forget();
  game.Pass(86400 - 10);
  game.Run(5);
  EXPECT_EQ(game.Player().DailyQuestData->Progresses.size(), 1u);
  game.Run(20);
  EXPECT_EQ(game.Player().DailyQuestData->Progresses.size(), 0u);
}

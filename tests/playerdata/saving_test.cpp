#include <gmock/gmock.h>

#include "engine/device/preferences.h"
#include "save/player_json.h"
#include "server/session_manager.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr const char* Save = "api/player/save";

}  // namespace

TEST(Saving, ATurnIsStoredWholeAndOnce) {
  PlayerGame game;
  game.Servers().On(Save, {});
  game.Player().AccountId = "known";
  for (int i = 0; i < 11; ++i) DataManager::SaveData();
  game.Player().Gem = 7;  // later in the same turn
  game.Run(1);
  EXPECT_EQ(game.Writes(), 1);
  EXPECT_EQ(game.Sent().size(), 1u);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 7);
}

TEST(Saving, ANewAccountLearnsItsIdFromTheServer) {
  PlayerGame game;
  game.Servers().On(Save, {});
  game.Servers().On("api/player/get", {.body = R"({"AccountId": "a-1"})"});
  DataManager::SaveData();
  game.Run(1);
  EXPECT_EQ(game.Player().AccountId, "a-1");
}

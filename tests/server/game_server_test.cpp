// The stand-in server over real HTTP: what other tests rely on.
#include "tests/support/game_server.h"

#include <gmock/gmock.h>

#include "server/request_response_handler.h"
#include "tests/support/results.h"

using namespace game;
using Server = RequestResponseHandler;

namespace {

// Held as a constant because the tests below pass this provider to several account calls.
constexpr auto Google = ExternalAuthProvider::Google;

class StandInServer : public testing::Test {
 protected:
  // Runs anew before each test, so players, troubles and linked accounts of one test don't reach
  // the next.
  StandInServer() {
    game_.UseNetwork();
    server_.Serve();
  }
  // Requests tell devices apart by this preference, so a test changes device by overwriting it
  // between calls; game and server stay the same.
  void BeDevice(const char* identity) { Preferences::SetText("device_id", identity); }
  int64_t SaveUnderAccount(const char* json) { return ResultOf(game_, Server::ExternalSaveAsync(Google, "g", json)); }
  int64_t Save(const char* json) { return ResultOf(game_, Server::SaveToApiWithStatus("api/player/save", "", json)); }

  SteppedGame game_;
  GameServer server_;
};

}  // namespace

TEST_F(StandInServer, KeepsPlayers) {
  // An empty identity stands for this device itself, which has saved nothing yet, hence 404.
  EXPECT_EQ(ResultOf(game_, Server::GetPlayerDataAsync("")).Status, 404);
  EXPECT_EQ(ResultOf(game_, Server::SaveToApiWithStatus("api/player/save", "a", R"({"MapStage":3,"NickName":"Ann"})")),
            200);
  const auto player = ResultOf(game_, Server::GetPlayerDataAsync("a"));
  EXPECT_EQ(player.Data->MapStage, 3);
  EXPECT_EQ(ResultOf(game_, Server::GetPlayerByIdAsync(player.Data->AccountId)).Data->MapStage, 3);
  EXPECT_THAT(ResultOf(game_, Server::FindByNicknameAsync("Ann")), testing::ElementsAre(player.Data->AccountId));
  EXPECT_EQ(ResultOf(game_, Server::GetLeaderboardTowerAsync())->Entries.at(0)->DisplayName, "Ann");
  EXPECT_EQ(ResultOf(game_, Server::GetServerTimeAsync())->Epoch, server_.epoch);
}

TEST_F(StandInServer, LetsOneDeviceAtATimeSaveUnderAnAccount) {
  BeDevice("a");
  Save(R"({"MapStage":3})");
  // The save under the device doesn't make an account known: before the link there is nothing to
  // sign in to.
  EXPECT_EQ(ResultOf(game_, Server::ExternalSignInAsync(Google, "g")).Status, 404);
  EXPECT_EQ(ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false)).Status, 204);
  EXPECT_EQ(SaveUnderAccount(R"({"MapStage":4})"), 200);
  BeDevice("b");
  EXPECT_EQ(SaveUnderAccount("{}"), 401);
  // A refused link hands over the account's save with the 409 but not the right to write; only the
  // sign-in below gives that to b, and takes it from a.
  const auto conflict = ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false));
  EXPECT_EQ(conflict.Status, 409);
  EXPECT_EQ(conflict.Text, R"({"MapStage":4})");
  EXPECT_EQ(ResultOf(game_, Server::ExternalSignInAsync(Google, "g")).Text, R"({"MapStage":4})");
  EXPECT_EQ(SaveUnderAccount(R"({"MapStage":5})"), 200);
  BeDevice("a");
  EXPECT_EQ(SaveUnderAccount("{}"), 401);
}

TEST_F(StandInServer, GetsIntoTroubleWhenTold) {
  using Trouble = GameServer::Trouble;
  // Counting starts with the next request, so the first passes, the second fails and the third
  // passes again.
  server_.TroubleAt(2, Trouble::Fails);
  EXPECT_EQ(Save("{}"), 200);
  EXPECT_EQ(Save("{}"), 500);
  EXPECT_EQ(Save("{}"), 200);
  // The player saved above must go first. Silent and LosesAnswer both look like status 0 to the
  // game, and only the number of stored players, 0 or 1, tells them apart.
  server_.players.clear();
  server_.TroubleAt(1, Trouble::Silent);
  EXPECT_EQ(Save("{}"), 0);
  EXPECT_TRUE(server_.players.empty());
  server_.TroubleAt(1, Trouble::LosesAnswer);
  EXPECT_EQ(Save("{}"), 0);
  EXPECT_EQ(server_.players.size(), 1u);
  server_.TroubleAlways(Trouble::Rubbish);
  EXPECT_EQ(ResultOf(game_, Server::GetLeaderboardTowerAsync()), nullptr);
}

// The server that the game brings along, and that other tests rely on, over real HTTP.
#include <gmock/gmock.h>

#include "core/game_config.h"
#include "devserver/own_server.h"
#include "playerdata/data_manager.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "tests/support/game_server.h"
#include "tests/support/results.h"
#include "tests/support/test_config.h"

using namespace game;
using Server = RequestResponseHandler;

namespace {

constexpr auto Google = ExternalAuthProvider::Google;

// Puts a game with networking and a server that answers it side by side. The helpers run a request
// until its result is there, so the tests read as a plain sequence of calls and status codes.
class ServerOfTests : public testing::Test {
 protected:
  ServerOfTests() {
    game_.UseNetwork();
    server_.Serve();
  }
  // Lets one game play several phones: the requests that follow come from another device, while
  // the server keeps its records.
  void BeDevice(const char* identity) { Preferences::SetText("device_id", identity); }
  // Writes the record of the account behind the identity "g", whereas Save writes the record of
  // the device.
  int64_t SaveUnderAccount(const std::string& json) {
    return ResultOf(game_, Server::ExternalSaveAsync(Google, "g", json));
  }
  int64_t Save(const std::string& json) {
    return ResultOf(game_, Server::SaveToApiWithStatus("api/player/save", GameConfig::DeviceId(), json));
  }

  // The server is declared last, so it is destroyed first, while the game is still there.
  SteppedGame game_;
  GameServer server_;
};

}  // namespace

TEST_F(ServerOfTests, KeepsPlayers) {
  const std::string ann = ToJson(PlayerData{.DeviceId = "a", .NickName = "Ann", .MapStage = 3, .UpdatedAt = 1});
  // An empty id asks for the device's own record, and nothing has been saved yet.
  EXPECT_EQ(ResultOf(game_, Server::GetPlayerDataAsync("")).Status, 404);
  EXPECT_EQ(ResultOf(game_, Server::SaveToApiWithStatus("api/player/save", "a", ann)), 200);
  // The save held no account id: the server gave it one, and that id has to lead back to the same
  // player, both by itself and through the nickname.
  const auto player = ResultOf(game_, Server::GetPlayerDataAsync("a"));
  EXPECT_EQ(player.Data->MapStage, 3);
  EXPECT_EQ(ResultOf(game_, Server::GetPlayerByIdAsync(player.Data->AccountId)).Data->MapStage, 3);
  EXPECT_THAT(ResultOf(game_, Server::FindByNicknameAsync("Ann")), testing::ElementsAre(player.Data->AccountId));
  EXPECT_EQ(ResultOf(game_, Server::GetLeaderboardTowerAsync())->Entries.at(0)->DisplayName, "Ann");
  EXPECT_EQ(ResultOf(game_, Server::GetServerTimeAsync())->Epoch, server_.epoch);
}

TEST_F(ServerOfTests, LetsEachRemoveWhatIsHisOwn) {
  BeDevice("a");
  Save(SaveAt(3));
  ASSERT_EQ(ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false)).Status, 204);
  BeDevice("b");
  Save(SaveAt(1));
  // Device b may remove neither of the records that it names here, and that of a is still there
  // afterwards. Its own record it may remove, and a repeated request is answered with yes as well,
  // although nothing is left.
  EXPECT_FALSE(ResultOf(game_, Server::RemoveGuestPlayerOnServer("a")));
  EXPECT_FALSE(ResultOf(game_, Server::RemoveGuestPlayerOnServer("a_g")));
  EXPECT_TRUE(server_.Player("a"));
  EXPECT_TRUE(ResultOf(game_, Server::RemoveGuestPlayerOnServer("b")));
  EXPECT_TRUE(ResultOf(game_, Server::RemoveGuestPlayerOnServer("b"))) << "its answer may have been lost";
  EXPECT_FALSE(server_.Player("b"));

  ASSERT_TRUE(ResultOf(game_, Server::ExternalSignInAsync(Google, "g")).Text) << "b takes the account over";
  BeDevice("a");
  // The session of a is switched on again, but b has signed in since, so the server refuses. Once
  // a signs in anew the account is its own again and can be removed.
  SessionManager::EnableSession(Google, "g");
  EXPECT_FALSE(ResultOf(game_, Server::RemovePlayerOnServer("a")));
  EXPECT_EQ(server_.accounts.size(), 1u);
  ASSERT_TRUE(ResultOf(game_, Server::ExternalSignInAsync(Google, "g")).Text);
  EXPECT_TRUE(ResultOf(game_, Server::RemovePlayerOnServer("a")));
  EXPECT_TRUE(server_.accounts.empty());
  EXPECT_TRUE(server_.Player("a")) << "that of the device is another record";
}

TEST_F(ServerOfTests, LetsOneDeviceAtATimeSaveUnderAnAccount) {
  BeDevice("a");
  Save(SaveAt(3));
  // Nobody has linked "g" yet, so there is no account to sign in to. The link that follows makes
  // one, and from then on the device may save under it.
  EXPECT_EQ(ResultOf(game_, Server::ExternalSignInAsync(Google, "g")).Status, 404);
  EXPECT_EQ(ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false)).Status, 204);
  EXPECT_EQ(SaveUnderAccount(SaveAt(4)), 200);
  BeDevice("b");
  // Device b has neither linked nor signed in, so its save is refused with 401. Its attempt to
  // link ends in 409, and the answer carries the save that the account already has, stage 4, so
  // that the two can be compared.
  EXPECT_EQ(SaveUnderAccount(SaveAt(1)), 401);
  const auto conflict = ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false));
  EXPECT_EQ(conflict.Status, 409);
  EXPECT_EQ(conflict.Text, SaveAt(4));
  EXPECT_EQ(ResultOf(game_, Server::GetPlayerDataAsync("")).Status, 404) << "asking for a link saves nothing";
  // Signing in, unlike asking for a link, hands the account over to b. After that a is the one
  // that gets 401, although it made the account.
  EXPECT_EQ(ResultOf(game_, Server::ExternalSignInAsync(Google, "g")).Text, SaveAt(4));
  EXPECT_EQ(SaveUnderAccount(SaveAt(5)), 200);
  BeDevice("a");
  EXPECT_EQ(SaveUnderAccount(SaveAt(1)), 401);
}

TEST_F(ServerOfTests, ShowsOnItsBoardsWhatEachDevicePlaysNow) {
  const auto called = [](const char* name) {
    return ToJson(PlayerData{.DeviceId = "a", .NickName = name, .UpdatedAt = 1});
  };
  const auto names = [this] {
    const auto board = ResultOf(game_, Server::GetLeaderboardTowerAsync());
    std::vector<std::string> all;
    for (const auto& entry : board->Entries) all.push_back(entry->DisplayName);
    return all;
  };
  // After the link the server holds two saves of this device, its own and the account's. The board
  // must show one entry for both: Anna while the account is in use, and Bob once it is unlinked
  // and the device saves for itself again.
  BeDevice("a");
  Save(called("Ann"));
  ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false));
  SaveUnderAccount(called("Anna"));
  EXPECT_THAT(names(), testing::ElementsAre("Anna"));
  ResultOf(game_, Server::ExternalUnlinkAsync(Google));
  Save(called("Bob"));
  EXPECT_THAT(names(), testing::ElementsAre("Bob"));
}

// A save keeps the name of the phone on which it began, and the game looks for itself by that.
TEST_F(ServerOfTests, KnowsWhoeverGoesOnWithHisAccountOnAnotherPhone) {
  BeDevice("first");
  Save(ToJson(PlayerData{
      .DeviceId = "first", .UpdatedAt = 1, .ArenaSaveData = ArenaSaveData{.ArenaPoint = 900, .CurrentSeason = 1}}));
  ResultOf(game_, Server::ExternalLinkAsync(Google, "g", false));
  // With the guest record gone, the account's save is the one left, so the board has a single
  // entry.
  ResultOf(game_, Server::RemoveGuestPlayerOnServer("first"));
  BeDevice("second");
  ResultOf(game_, Server::ExternalSignInAsync(Google, "g"));
  const auto board = ResultOf(game_, Server::GetLeaderboardArenaAsync());
  ASSERT_EQ(board->Entries.size(), 1u);
  // The phone is called "second" by now, but the save that it took over still says "first". The
  // board and the rank have to answer to that name, or the game would not find its own entry.
  EXPECT_EQ(board->Entries[0]->DeviceId, "first");
  EXPECT_EQ(ResultOf(game_, Server::GetArenaRewardRankAsync("first"))->Rank, 1);
  // To a device without the account the same entry appears under another id, and a question about
  // "first" finds nobody in the top.
  BeDevice("third");
  EXPECT_NE(ResultOf(game_, Server::GetLeaderboardArenaAsync())->Entries[0]->DeviceId, "first");
  EXPECT_FALSE(ResultOf(game_, Server::GetArenaRewardRankAsync("first"))->InTop) << "it is nobody else's name";
}

TEST_F(ServerOfTests, TellsOfOthersWhatRivalsMaySee) {
  BeDevice("a");
  Save(SaveAt(3));
  BeDevice("b");
  Save(ToJson(PlayerData{.DeviceId = "b", .NickName = "Bob", .Gem = 500, .GoogleId = "bob@mail", .UpdatedAt = 1}));
  // Gives the ids of all entries but the asker's own, and checks on the way that no entry gives
  // away an account id.
  const auto others = [this](const char* own) {
    std::vector<std::string> names;
    const auto board = ResultOf(game_, Server::GetLeaderboardTowerAsync());
    for (const auto& entry : board->Entries) {
      EXPECT_TRUE(entry->AccountId.empty());
      if (entry->DeviceId != own) names.push_back(entry->DeviceId);
    }
    return names;
  };
  // Device b sees its own entry under its true id, so one other is left.
  ASSERT_EQ(others("b").size(), 1u);
  BeDevice("a");
  // No entry has this id, so nothing is filtered out and at(0) is the top of the board. That is
  // Bob's entry, which a sees under an id other than "b".
  const std::string seat = others("some device").at(0);
  EXPECT_NE(seat, "b");
  // The id from the board is good for looking the player up, but the answer has the gems at 0 and
  // leaves out the texts searched for below.
  const auto seen = ResultOf(game_, Server::GetPlayerDataAsync(seat)).Data;
  EXPECT_EQ(seen->NickName, "Bob");
  EXPECT_EQ(seen->Gem, 0);
  // The device id is searched for with its quotation marks, since a bare b would be found in other
  // words too.
  for (const std::string secret : {"bob@mail", "\"b\"", "account-"})
    EXPECT_EQ(ToJson(*seen).find(secret), std::string::npos) << secret;
}

TEST_F(ServerOfTests, GetsIntoTroubleWhenTold) {
  using Trouble = GameServer::Trouble;
  // Counts from this call and spoils that one request: the first save gets 200, the second 500,
  // the third 200 again.
  server_.TroubleAt(2, Trouble::Fails);
  EXPECT_EQ(Save(SaveAt(1)), 200);
  EXPECT_EQ(Save(SaveAt(1)), 500);
  EXPECT_EQ(Save(SaveAt(1)), 200);
  server_.players.clear();
  // To the game Silent and LosesAnswer look the same, status 0. The difference is on the server:
  // with Silent nothing is stored, with LosesAnswer the save is kept and just the reply goes
  // missing.
  server_.TroubleAt(1, Trouble::Silent);
  EXPECT_EQ(Save(SaveAt(1)), 0);
  EXPECT_TRUE(server_.players.empty());
  server_.TroubleAt(1, Trouble::LosesAnswer);
  EXPECT_EQ(Save(SaveAt(1)), 0);
  EXPECT_EQ(server_.players.size(), 1u);
  // An answer that cannot be read as a board reaches the caller as null.
  server_.TroubleAlways(Trouble::Rubbish);
  EXPECT_EQ(ResultOf(game_, Server::GetLeaderboardTowerAsync()), nullptr);
}

// ---- the one that the game starts by itself ----

TEST(OwnServer, WorksWithoutANetworkAndRemembersItsPlayers) {
  SteppedGame game;
  game.UseNetwork();
  // The phone stays offline throughout. NoInternet turns false as soon as an OwnServer exists, so
  // the game talks to it as if it had a connection.
  game.Phone().isOnline = false;
  EXPECT_TRUE(GameConfig::NoInternet());
  // The server is made anew in each round. In the first it knows nobody, so the stage is 0 = 1 -
  // 1. In the second it has to bring back stage 1 from the round before, 1 = 2 - 1, which shows
  // that the save outlived both the server object and the killed game.
  for (int stage = 1; stage <= 2; ++stage) {
    const OwnServer server;
    EXPECT_FALSE(GameConfig::NoInternet());
    EXPECT_NEAR(static_cast<double>(ResultOf(game, Server::GetServerTimeAsync())->Epoch), std::time(nullptr), 5);
    const auto before = ResultOf(game, Server::GetPlayerDataAsync(""));
    EXPECT_EQ(before.Data ? before.Data->MapStage : 0, stage - 1);
    EXPECT_TRUE(ResultOf(game, Server::SaveToApi("api/player/save", "device-1", SaveAt(stage))));
    game.Kill();
  }
}

TEST(OwnServer, RemembersHowStrongTheSeasonBegan) {
  DevServer server, later;
  server.arenaBeginning = {.Player = "me", .Season = 7, .Day = 20700, .Power = 5e5f};
  // The second server starts without these values, so they can have come from the bytes alone.
  later.FromBytes(server.ToBytes());
  EXPECT_EQ(ToJson(later.arenaBeginning), ToJson(server.arenaBeginning));
}

TEST(OwnServer, ClaimsNothingStoredThatIsNot) {
  SteppedGame game;
  game.UseNetwork();
  const OwnServer server;
  // From here on every change to the disk throws. The server must then answer with no, or the game
  // would take for stored what is lost at the next start.
  game.Disk().onChange = [](std::string_view, const std::string&) { throw std::runtime_error("disk full"); };
  EXPECT_FALSE(ResultOf(game, Server::SaveToApi("api/player/save", "", SaveAt(1))));
}

// Any page in this machine's browser can send to it.
TEST(OwnServer, TakesReportsFromTheGameAlone) {
  SteppedGame game;
  game.UseNetwork();
  const OwnServer server;
  // Sends an empty batch and returns the status. With an empty key the header is left out
  // altogether, as a caller who knows of no key would do.
  const auto report = [&](const std::string& key) {
    HttpRequest request{.method = HttpRequest::Method::Post,
                        .address = Deployment::Get("AnalyticsServer") + "events",
                        .body = R"({"batch": "1", "events": []})"};
    if (!key.empty()) request.headers.push_back({"X-API-Key", key});
    return ResultOf(game, Http::Send(std::move(request))).status;
  };
  EXPECT_EQ(report(""), 403);
  EXPECT_EQ(report(Deployment::Get("AnalyticsServerKey")), 204);
}

TEST(OwnServer, HasRivalsOnEveryBoard) {
  SteppedGame game;
  game.UseNetwork();
  const OwnServer server;
  // Three weapons of different rarity for one slot. The player wears the middle one, 112, at level
  // 7 and stands on floor 50, and the rivals have to suit him.
  MakeConfig(R"({"InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}]}, "WeaponConfigs": [
      {"Id": 111, "Rarity": "Rare"}, {"Id": 112, "Rarity": "Legendary"}, {"Id": 113, "Rarity": "Prismatic"}]})");
  const PlayerData me{.DeviceId = "me",
                      .SlotEquipments = {SlotEquipment{.EquipmentId = 112, .SlotID = 1, .Level = 7}},
                      .TowerModeData = TowerModeData{.CurrentFloor = 50},
                      .UpdatedAt = 1};
  DataManager::PlayerData = me;
  game.Run(2);
  ResultOf(game, Server::SaveToApi("api/player/save", "", ToJson(me)));
  const auto tower = ResultOf(game, Server::GetLeaderboardTowerAsync());
  EXPECT_GT(tower->Entries.size(), 10u);
  // There are rivals above floor 50 and below it, so the player is neither first nor last.
  EXPECT_GT(tower->Entries.front()->Score, 50);
  EXPECT_LT(tower->Entries.back()->Score, 50);
  EXPECT_GT(ResultOf(game, Server::GetLeaderboardBossRaidSeasonAsync())->Entries.size(), 10u);
  const auto arena = ResultOf(game, Server::GetLeaderboardArenaAsync(3, 2));
  ASSERT_GT(arena->Entries.size(), 10u);
  // A rival can be looked up by the id on the board like a real player, and his record bears the
  // same name. He wears 112, not the rarer 113.
  const auto best = ResultOf(game, Server::GetPlayerDataAsync(arena->Entries.front()->DeviceId)).Data;
  EXPECT_EQ(best->NickName, arena->Entries.front()->DisplayName);
  EXPECT_EQ(best->SlotEquipments.front()->EquipmentId, 112) << "as good as the player's";
}

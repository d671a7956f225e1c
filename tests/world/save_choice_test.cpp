// Which save is played, and when the server's copy may be replaced by it.
#include "world/start_up/save_choice.h"

#include <gmock/gmock.h>

#include "engine/device/preferences.h"
#include "server/ui_select_account_layer.h"
#include "tests/support/player_game.h"
#include "tests/support/results.h"

using namespace game;

namespace {

constexpr const char *Get = "api/player/get", *Save = "api/player/save", *Veteran = "2024-05-01 10:00:00";

std::string SaveWith(int gems, const std::string& account, int64_t updatedAt) {
  return ToJson(PlayerData{.DeviceId = "a", .CreateTimeString = account, .Gem = gems, .UpdatedAt = updatedAt});
}

// Begins as the first scene does; answers whether a new account began.
bool Begin(PlayerGame& game, bool hasLocalFile) {
  // The record in memory counts as a local save only when the caller says there is a file;
  // otherwise null is passed in its place.
  ServerCopy::Forget(hasLocalFile ? DataManager::PlayerData : nullptr);
  const bool isNew = ResultOf(game, FindSaveToPlay(hasLocalFile, nullptr));
  DataManager::InitializeResolvedPlayerData();
  game.Run(0.5);
  return isNew;
}

// Asks for a save, gives it half a second to go out and returns the gems of each record sent; an
// empty list means the server's copy was left alone.
std::vector<int> GemsSent(PlayerGame& game) {
  DataManager::SaveData();
  game.Run(0.5);
  std::vector<int> gems;
  for (const auto& record : game.Sent()) gems.push_back(record->Gem);
  return gems;
}

}  // namespace

// The local save is from 1'000'000. A server copy of the same account wins while it is at most
// 60'000 ms ahead, so 1'060'000 still gives Server and 1'060'001 asks; an equal or older one
// loses. Another account asks even when it is 1 ms ahead. With no local file, the server's copy is
// taken whatever its age.
TEST(SaveChoice, GoesByAccountAndAge) {
  const PlayerData local{.CreateTimeString = "a", .UpdatedAt = 1'000'000};
  const auto at = [](int64_t updatedAt, const char* account = "a") {
    return PlayerData{.CreateTimeString = account, .UpdatedAt = updatedAt};
  };
  const struct {
    bool hasLocalFile;
    std::optional<PlayerData> server;
    SaveChoice choice;
  } cases[] = {
      {true, at(1'060'000), SaveChoice::Server},
      {true, at(999'000), SaveChoice::Local},
      {true, at(1'000'000), SaveChoice::Local},
      {true, at(1'060'001), SaveChoice::AskPlayer},
      {true, at(1'000'001, "b"), SaveChoice::AskPlayer},  // a new account, made within a minute of the old one's save
      {true, {}, SaveChoice::Local},
      {false, at(1, "b"), SaveChoice::Server},
      {false, {}, SaveChoice::Local},
  };
  for (const auto& row : cases)
    EXPECT_EQ(ChooseSave(row.hasLocalFile, local, row.server ? &*row.server : nullptr), row.choice) << &row - cases;
}

// None of these answers says plainly that there is no account, as a 404 does, so none may pass for
// a new start or let an upload through.
TEST(FirstStart, WithoutAnAnswerReplacesNothingOnTheServer) {
  using Answer = ScriptedHttp::Answer;
  for (const Answer& answer :
       {Answer{.status = 0}, Answer{.status = 500}, Answer{.status = 503}, Answer{.status = 401}, Answer{.body = ""},
        Answer{.body = "null"}, Answer{.body = "{}"}, Answer{.body = R"({"error":"maintenance"})"},
        Answer{.body = "<html>"}, Answer{.status = 302}}) {
    PlayerGame game;
    game.Servers().On(Save, {});
    game.Servers().On(Get, answer);
    EXPECT_FALSE(Begin(game, false));
    EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << answer.status << answer.body;
    // The save stays marked as owed: it is put off, not dropped.
    EXPECT_TRUE(Preferences::Has(DataManager::PendingServerSaveKey));

    // Now the read succeeds and shows another account. A readable answer alone doesn't release the
    // upload, as the choice is the player's.
    game.Servers().On(Get, {.body = SaveWith(7000, Veteran, 1)});  // years of progress, after all
    EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << "until the player has chosen";

    game.Restart();  // the new account's file is there now; nobody can be asked
    game.Servers().On(Get, {.status = 500});
    Begin(game, true);
    EXPECT_THAT(GemsSent(game), testing::ElementsAre());
  }
}

TEST(FirstStart, IsANewAccountWhenTheServerSaysSoOrThereIsNoNetwork) {
  PlayerGame game;
  game.Servers().On(Save, {});
  game.Servers().On(Get, {.status = 404});
  EXPECT_TRUE(Begin(game, false));
  EXPECT_THAT(GemsSent(game), testing::ElementsAre(0));

  // A phone without a network begins a new account too, unlike the status 0 above, where the
  // request was tried and failed.
  PlayerGame offline;
  offline.Phone().isOnline = false;
  EXPECT_TRUE(Begin(offline, false));
}

TEST(ServerCopy, IsReadBeforeItIsReplaced) {
  PlayerGame game;
  game.Player().Gem = 5;
  const std::string account = game.Player().CreateTimeString;
  const int64_t stored = game.Player().UpdatedAt;
  game.Servers().On(Save, {});
  game.Phone().isOnline = false;
  Begin(game, true);
  // Ten minutes go by, twice the 300'000 ms by which the server's copy is ahead below; playing on
  // must not make the local save pass for the newer one.
  game.Run(600);
  game.Phone().isOnline = true;

  game.Servers().On(Get, {.status = 500});
  EXPECT_THAT(GemsSent(game), testing::ElementsAre());
  game.Servers().On(Get, {.body = SaveWith(9, account, stored + 300'000)});  // this device went back to an older save
  EXPECT_THAT(GemsSent(game), testing::ElementsAre());
  EXPECT_THAT(GemsSent(game), testing::ElementsAre()) << "the question is still open";

  game.Restart();
  game.Phone().isOnline = false;
  Begin(game, true);
  game.Phone().isOnline = true;
  // A copy as old as the save this device started from holds nothing new, so the 5 gems may
  // replace its 4.
  game.Servers().On(Get, {.body = SaveWith(4, account, stored)});  // where this device came from
  EXPECT_THAT(GemsSent(game), testing::ElementsAre(5));
}

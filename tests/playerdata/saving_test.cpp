/*
 * Follows the player's record from a request to the disk and on to the server, with PlayerGame
 * controlling time, files, network and the end of the app. Requests made in one turn become one
 * write, and PendingServerSaveKey stays set while the server has not taken the record. Changes
 * that may wait go through SavePlayerDataByCooldown, and a pause or a lack of memory stores them
 * early. Where it matters what is really stored, a Killed restart comes before the check. The last
 * test covers SharedWork on its own.
 */
#include <gmock/gmock.h>

#include "engine/base/loop.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "playerdata/shared_work.h"
#include "save/records/map_state_data.h"
#include "server/session_manager.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;

namespace {

constexpr const char* Save = "api/player/save";
constexpr const char* SaveUnderAccount = "api/player/external-save";

// It is the presence of the key that counts, not its value.
bool IsServerOwed() { return Preferences::Has(DataManager::PendingServerSaveKey); }

// Sent hands over the records since the last call, so each check sees only what is new.
std::vector<int> GemsSent(PlayerGame& game) {
  std::vector<int> gems;
  for (const auto& record : game.Sent()) gems.push_back(record->Gem);
  return gems;
}

void SaveWithGems(PlayerGame& game, int gems) {
  game.Player().Gem = gems;
  DataManager::SaveData();
}

}  // namespace

TEST(Saving, ATurnIsStoredWholeAndOnce) {
  PlayerGame game;
  game.Servers().On(Save, {});
  // The record is read when the write begins, not when it is asked for. Eleven requests therefore
  // give one write, and it holds the 7 that was set after them.
  for (int i = 0; i < 11; ++i) DataManager::SaveData();
  game.Player().Gem = 7;  // later in the same turn
  game.Run(1);
  EXPECT_EQ(game.Writes(), 1);
  EXPECT_THAT(GemsSent(game), ElementsAre(7));
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 7);
}

TEST(Saving, WhoComesWhileTheServerIsBusySharesTheNextSave) {
  PlayerGame game;
  // The first answer takes 1 s, and the other requests come after 0.2 and 0.4 s. The disk does not
  // wait for the server, hence three writes, but 2 and 3 share one later send. That one carries
  // the 4, for which no save was asked.
  game.Servers().On(Save, {.afterSeconds = 1});
  SaveWithGems(game, 1);
  game.Run(0.2);
  SaveWithGems(game, 2);
  game.Run(0.2);
  SaveWithGems(game, 3);
  game.Run(0.2);
  EXPECT_EQ(game.Writes(), 3);
  game.Player().Gem = 4;
  game.Run(5);
  EXPECT_THAT(GemsSent(game), ElementsAre(1, 4)) << "the record as it is when its turn comes";
}

TEST(Saving, TheServerIsOwedWhatItDidNotTake) {
  struct Case {
    const char* what;
    bool isLinked, isOnline;
    int64_t status;
    bool isOwed;
    size_t sent;
  };
  // The values are linked, online, the server's status, still owed, and records sent. When the
  // account's server answers 500, a second record goes out under the device, yet the account is
  // still owed its own. After 401 the link ends, so the device's save settles everything.
  for (const Case& each :
       {Case{"stored", false, true, 200, false, 1}, Case{"refused", false, true, 500, true, 1},
        Case{"no answer", false, true, 0, true, 1}, Case{"offline", false, false, 200, true, 0},
        Case{"stored under the account", true, true, 204, false, 1},
        Case{"the account's server fails: a copy under the device", true, true, 500, true, 2},
        Case{"another device took the account over: it is this device's own again", true, true, 401, false, 2}}) {
    PlayerGame game;
    game.Player().AccountId = "known";
    if (each.isLinked) SessionManager::EnableSession(ExternalAuthProvider::Google, "g1");
    game.Servers().On(each.isLinked ? SaveUnderAccount : Save, {.status = each.status});
    if (each.isLinked) game.Servers().On(Save, {});
    game.Phone().isOnline = each.isOnline;
    // Set beforehand, so that the cases expecting false prove that a save clears the key, not
    // merely that it was never set.
    Preferences::SetInt(DataManager::PendingServerSaveKey, 1);
    DataManager::SaveData();
    game.Run(1);
    EXPECT_EQ(IsServerOwed(), each.isOwed) << each.what;
    EXPECT_EQ(game.Sent().size(), each.sent) << each.what;
    EXPECT_EQ(SessionManager::IsActive(), each.isLinked && each.status != 401) << each.what;
  }
}

TEST(Saving, TheServerGetsWhatItIsOwedAtTheNextStartAndWhenTheNetworkIsBack) {
  PlayerGame game;
  game.Servers().On(Save, {});
  game.Phone().isOnline = false;
  SaveWithGems(game, 5);
  game.Run(1);
  game.Restart();
  DataManager::InitializeResolvedPlayerData();
  game.Run(5);
  // Offline, the start sends nothing and the record stays owed. Once the network is back it goes
  // out without another start or save.
  EXPECT_THAT(GemsSent(game), ElementsAre());
  game.Phone().isOnline = true;
  game.Run(4);
  EXPECT_THAT(GemsSent(game), ElementsAre(5));
  EXPECT_FALSE(IsServerOwed());

  // Nothing has changed and no save is asked for here, so the key alone makes the start send the
  // record.
  Preferences::SetInt(DataManager::PendingServerSaveKey, 1);
  game.Restart();
  DataManager::InitializeResolvedPlayerData();
  game.Run(1);
  EXPECT_THAT(GemsSent(game), ElementsAre(5));
}

TEST(Saving, TheServerIsOwedWhatWasOnItsWayWhenTheAppEnded) {
  PlayerGame game;
  // The answer would take far longer than the test lasts, so the app ends without knowing whether
  // the record arrived and has to count it as owed.
  game.Servers().On(Save, {.afterSeconds = 100});
  SaveWithGems(game, 5);
  game.Run(1);
  App::SetPaused(true);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_TRUE(IsServerOwed());
}

TEST(Saving, TheServersNameForTheAccountIsTaken) {
  PlayerGame game;
  game.Servers().On(Save, {});
  // The server's copy differs in its gems as well. Only the AccountId may be taken from it, or the
  // player's 5 would turn into 900.
  game.Servers().On("api/player/get",
                    {.body = R"({"DeviceId": "a", "UpdatedAt": 1, "AccountId": "a-17", "Gem": 900})"});
  SaveWithGems(game, 5);
  game.Run(1);
  EXPECT_EQ(game.Player().AccountId, "a-17");
  EXPECT_EQ(game.Player().Gem, 5);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().AccountId, "a-17");
}

// Somebody changes his account while the server thinks about the last save of the one before.
TEST(Saving, LateAnswersConcernTheAccountThatAsked) {
  constexpr auto Google = ExternalAuthProvider::Google;
  PlayerGame game;
  game.Servers().On(Save, {});
  game.Servers().On("api/player/get",
                    {.body = R"({"DeviceId": "a", "UpdatedAt": 1, "AccountId": "a-17"})", .afterSeconds = 5});
  SaveWithGems(game, 5);
  game.Run(1);
  // The answer to the first account's question is still 4 s away when the player changes. It
  // arrives during the next Run and must not replace "b-2" with "a-17".
  DataManager::SetPlayerDataOverride(PlayerData{.DeviceId = "b", .AccountId = "b-2", .UpdatedAt = 2}, false);
  game.Run(6);
  EXPECT_EQ(game.Player().AccountId, "b-2");

  SessionManager::EnableSession(Google, "before");
  game.Servers().On(SaveUnderAccount, {.status = 401, .afterSeconds = 5});
  SaveWithGems(game, 6);
  game.Run(1);
  // The 401 answers a save made for "before". When it arrives the session belongs to "now", which
  // must stay linked, and the save remains owed because nobody took it.
  SessionManager::EnableSession(Google, "now");
  game.Run(6);
  EXPECT_EQ(SessionManager::LinkedExternalId(), "now") << "nobody has taken that one over";
  EXPECT_TRUE(IsServerOwed());
}

// ---- changes that may wait ----

TEST(CooldownSave, WaitsForQuietButNotForLong) {
  struct Case {
    std::vector<double> requests;
    double savedAt;
  };
  // Each request starts a new wait of 10 s, so 0 and 8 lead to 18. Requests every 5 s until 25
  // would lead to 35, but the write comes no later than 30 s after the first.
  for (const Case& each : {Case{{0}, 10}, Case{{0, 8}, 18}, Case{{0, 5, 10, 15, 20, 25}, 30}}) {
    PlayerGame game;
    double now = 0;
    for (const double request : each.requests) {
      game.Run(request - now);
      now = request;
      DataManager::SavePlayerDataByCooldown();
    }
    // Looks 0.1 s before the expected moment and then 0.2 s after it, so a write that is early or
    // late fails the test.
    game.Run(each.savedAt - now - 0.1);
    EXPECT_EQ(game.Writes(), 0) << each.savedAt;
    game.Run(0.3);
    EXPECT_EQ(game.Writes(), 1) << each.savedAt;
    game.Run(40);
    EXPECT_EQ(game.Writes(), 1) << "nothing more was asked for";
  }
}

TEST(CooldownSave, ARequestWhileItIsSavingIsNotForgotten) {
  PlayerGame game;
  game.Servers().On(Save, {.afterSeconds = 3});
  DataManager::AddLifetimePlaytime(30);
  game.Run(11);  // the server is busy with it
  // The first save began after 10 s and is answered after 13, so this request falls in between. It
  // needs a write of its own, or the restart would find 30 instead of 60.
  DataManager::AddLifetimePlaytime(30);
  game.Run(15);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().LifetimePlaytimeSeconds, 60);
}

TEST(CooldownSave, AServerThatSaysNothingKeepsNoChangeFromTheDevice) {
  PlayerGame game;
  game.Servers().On(Save, {.afterSeconds = 100});
  DataManager::AddLifetimePlaytime(30);
  game.Run(11);
  DataManager::AddLifetimePlaytime(30);
  // The second change is due on the disk 21 s after the start, long before the server's answer, so
  // the wait for the server must not hold up the next write.
  game.Run(11);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().LifetimePlaytimeSeconds, 60);
}

// ---- moments at which the app may end ----

TEST(Saving, ImmediatelyMeansInThisFrame) {
  PlayerGame game;
  Preferences::SetInt("tickets", 3);
  // Started without waiting for it. The gems and the spawn count set afterwards belong to the same
  // turn, and a single frame has to bring both, and the preference, to the disk.
  Start(DataManager::SavePlayerDataImmediately());
  game.Player().Gem = 5;  // still in the same turn
  DataManager::MapStateData->RegionDailySpawnCounts[3] = 2;
  game.Frame();
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 5);
  EXPECT_EQ(DataManager::MapStateData->RegionDailySpawnCounts[3], 2);
  EXPECT_EQ(Preferences::GetInt("tickets"), 3);
}

TEST(Saving, WhatWaitsIsStoredWhenTheAppPausesOrEndsOrLacksMemory) {
  PlayerGame game;
  std::string lastChange;
  game.Disk().onChange = [&](std::string_view change, const std::string& name) {
    if (name.starts_with("playerData")) lastChange = change;
  };
  game.Player().Gem = 5;
  DataManager::SavePlayerDataByCooldown();
  App::SetPaused(true);
  EXPECT_EQ(lastChange, "settle") << "it outlasts a loss of power";
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 5);

  SaveWithGems(game, 6);
  // No time passes after the request, so ending the app in the ordinary way has to do the write
  // itself.
  game.Restart(PlayerGame::Ending::Quit);
  EXPECT_EQ(game.Player().Gem, 6);

  game.Player().Gem = 7;
  DataManager::SavePlayerDataByCooldown();
  App::SaveMemory();
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 7);
}

// A paused app has no next frame, in which the write would get its place.
TEST(Saving, WhatIsOnItsWayToTheDiskAtAPauseIsStored) {
  // The number of frames decides how far the write has come when the pause arrives, from not begun
  // at 0 to several steps on. Waiting for the workers each time makes the stages the same in every
  // run.
  for (int frames = 0; frames < 5; ++frames) {
    PlayerGame game;
    SaveWithGems(game, 5);
    for (int i = 0; i < frames; ++i) game.Frame(), WaitForWorkers();
    App::SetPaused(true);
    WaitForWorkers();
    game.Restart(PlayerGame::Ending::Killed);
    EXPECT_EQ(game.Player().Gem, 5) << frames;
  }
}

TEST(Saving, WhatAFullDiskRefusedIsStoredAsSoonAsThereIsRoom) {
  PlayerGame game;
  // Refuses only the player's file. The map's file could still be written, but it has to wait so
  // that the two do not tell different stories after a restart.
  const auto fill = [](std::string_view, const std::string& name) {
    if (name.starts_with("playerData")) throw std::runtime_error("disk full");
  };
  game.Disk().onChange = fill;
  DataManager::MapStateData->RegionDailySpawnCounts[3] = 2;  // smaller: there would be room for it
  SaveWithGems(game, 5);
  game.Run(1);
  EXPECT_FALSE(DataManager::IsPlayerDataStored());
  EXPECT_FALSE(Files::Has("mapStateData.dat")) << "the world knows of a kill, and the player has nothing for it";
  EXPECT_EQ(game.TakeProblems().size(), 1u);
  game.Disk().onChange = {};
  // No new save is asked for: the refused one is still remembered, and the pause tries it again.
  App::SetPaused(true);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 5);
  EXPECT_EQ(DataManager::MapStateData->RegionDailySpawnCounts[3], 2);
}

// ---- work that many ask for ----

static Task<> FailOnce() {
  // Counts across runs, so the first run fails after a frame and later ones succeed.
  static int runs;
  co_await NextFrame();
  if (++runs == 1) throw std::runtime_error("stumbled");
}

// Turns the outcome into text for comparison. Both references are kept while the coroutine is
// suspended, so the work and the list must outlive it.
static Task<> NoteEnd(SharedWork& work, std::vector<std::string>& ends) {
  try {
    co_await work.Done();
    ends.push_back("done");
  } catch (const std::exception& error) {
    ends.push_back(error.what());
  }
}

TEST(SharedWork, AFailureReachesThoseWhomTheRunServed) {
  SteppedEngine engine;
  SharedWork work(&FailOnce);
  std::vector<std::string> ends;
  // These two join the same run and both get its failure. The third asks after that run has ended,
  // so it gets a second run, which succeeds.
  Start(NoteEnd(work, ends));
  Start(NoteEnd(work, ends));
  engine.Frame();
  Start(NoteEnd(work, ends));  // too late for the first run
  engine.Run(1);
  EXPECT_THAT(ends, ElementsAre("stumbled", "stumbled", "done"));
}

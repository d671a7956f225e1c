// How a run begins: the player's record from this device or from the server, completed and played.
#include <gmock/gmock.h>

#include "engine/device/preferences.h"
#include "server/session_manager.h"
#include "tests/support/player_game.h"
#include "tests/support/results.h"

using namespace game;

namespace {

constexpr const char* Get = "api/player/get";
constexpr const char* GetFromAccount = "api/player/external-get";

// What start-up learns from the server: "save 7", "status 500", or nothing.
std::string Load(PlayerGame& game) {
  // Both callbacks append, so an answer reported twice would show up as a longer text, and no
  // report at all leaves the text empty.
  std::string result;
  Task<> loading = DataManager::GetPlayerData(
      [&](Saved<PlayerData> record) { result += record ? Format("save {0}", record->Gem) : "no save"; },
      [&](int64_t status) { result += Format("status {0}", status); });
  // The callbacks write into a local variable, so the task has to be driven to its end before this
  // function returns.
  Finish(game, std::move(loading));
  return result;
}

}  // namespace

TEST(Start, ANewPlayerBeginsAndNothingIsWrittenYet) {
  PlayerGame game;
  EXPECT_EQ(game.Player().OwnedWeapons.size(), 1u);
  EXPECT_TRUE(DataManager::MapStateData && DataManager::OneTimeEnemySaveData);
  EXPECT_TRUE(game.Disk().List("").empty());
}

TEST(Start, AnOlderRecordGetsWhatItLacks) {
  PlayerGame game;
  const Saved<PlayerData> older = PlayerData{.Gem = 5};
  // Whole sections are missing here, while the arena section below is there but lacks its battle
  // data. Completion therefore has to go inside a section as well, and must keep the 900 points it
  // finds.
  older->TowerModeData = nullptr;
  older->AdsData = nullptr;
  older->ArenaSaveData = ArenaSaveData{.ArenaPoint = 900, .ArenaShopData = ArenaShopData{.ShopItems = Empty}};
  DataManager::SetPlayerDataOverride(older, true);
  const PlayerData& player = game.Player();
  EXPECT_EQ(player.Gem, 5);
  EXPECT_FALSE(player.OwnedArmors.IsAbsent() || player.DailyQuestData->ClaimedMilestoneIndexes.IsAbsent() ||
               player.TowerModeData->ClaimedMilestoneFloors.IsAbsent() ||
               player.BossRaidData->BossRaidShopData->ShopItems.IsAbsent() ||
               player.ArenaSaveData->ArenaBattleData->ArenaBattlePlayerInfos.IsAbsent() ||
               player.AdsData->InterstitialAdsCheckpointEvaluations.IsAbsent());
  EXPECT_EQ(player.ArenaSaveData->ArenaPoint, 900);
  EXPECT_FALSE(player.BattlePassData) << "made by whoever needs it";
  // Gives the game a moment to write the completed record before it is killed. The 5 gems read
  // after the restart show that the record was kept.
  game.Run(0.1);
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_EQ(game.Player().Gem, 5);

  // A null record stands for having no save, so a fresh one takes the place of the record with 5
  // gems.
  DataManager::SetPlayerDataOverride(nullptr, false);
  EXPECT_EQ(game.Player().Gem, 0) << "a new account";
}

TEST(Start, OnlyTheServersOwnWordMeansThatThereIsNoSave) {
  struct Case {
    ScriptedHttp::Answer fromAccount, fromDevice;
    const char* learned;
  };
  // The gem count marks where a save came from: 7 is used for the account and 8 for the device.
  const auto saveWith = [](int gems) {
    return ScriptedHttp::Answer{.body = ToJson(PlayerData{.DeviceId = "a", .Gem = gems, .UpdatedAt = 1})};
  };
  const ScriptedHttp::Answer save = saveWith(7), other = saveWith(8), fails{.status = 500};
  const ScriptedHttp::Answer maintenance{.body = R"({"error":"maintenance"})"};
  const ScriptedHttp::Answer empty{}, none{.status = 404}, silent{.status = 0}, rubbish{.body = "<html>"};
  // Only a 404 or an empty answer from the account lets the device's save count: none and other
  // give "save 8". A 500, a 401, silence or an unreadable body ends with a status although the
  // device has a save, because taking a failure for "no save" could start a new game over an old
  // one. Bodies that hold no record are told as 500 from the account and as 400 from the device.
  for (const Case& each :
       {Case{save, other, "save 7"}, Case{none, other, "save 8"}, Case{empty, other, "save 8"},
        Case{none, none, "status 404"}, Case{fails, other, "status 500"}, Case{silent, other, "status 0"},
        Case{{.status = 401}, other, "status 401"}, Case{rubbish, other, "status 500"},
        Case{maintenance, other, "status 500"}, Case{none, maintenance, "status 400"}}) {
    PlayerGame game;
    // The session has to exist before loading, since the account is only asked for a player who is
    // signed in.
    SessionManager::EnableSession(ExternalAuthProvider::Google, "g1");
    game.Servers().On(Get, each.fromDevice);
    game.Servers().On(GetFromAccount, each.fromAccount);
    EXPECT_EQ(Load(game), each.learned);
  }
  // Without a session the device's save is enough, and the account's request is not even scripted.
  PlayerGame game;
  game.Servers().On(Get, save);
  EXPECT_EQ(Load(game), "save 7");
  game.Phone().isOnline = false;
  // Offline neither callback is called, so start-up can tell this from a status the server gave.
  EXPECT_EQ(Load(game), "");
}

TEST(Start, WhatIsCountedForLifeGrowsOnlyForward) {
  PlayerGame game;
  EXPECT_EQ(DataManager::AddLifetimePlaytime(30), 30);
  // A negative amount leaves the total at 30 instead of lowering it.
  EXPECT_EQ(DataManager::AddLifetimePlaytime(-5), 30);
  EXPECT_EQ(DataManager::IncrementLifetimeAdImpressionCount(), 1);
  EXPECT_EQ(DataManager::IncrementLifetimeRewardedAdCount(), 1);
  EXPECT_TRUE(DataManager::TryMarkLifetimeEventTracked("played_an_hour"));
  // No frame runs between the mark and the kill, so the mark cannot wait for a later frame to be
  // saved.
  game.Restart(PlayerGame::Ending::Killed);
  EXPECT_FALSE(DataManager::TryMarkLifetimeEventTracked("played_an_hour"));
  EXPECT_FALSE(DataManager::TryMarkLifetimeEventTracked(""));
}

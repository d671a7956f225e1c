/*
 * Puts the saving and loading of the game's records through ordinary use, damaged files,
 * broken-off writes, lost power, full disks and erasing. Tests save through the manager, either
 * waiting or at once, or write files past it to stand for damage. A hook on the disk's changes
 * counts them, notes them or throws to make them fail. Then a load shows which version survived,
 * often told by its gems. Reported problems are taken out and checked, and Kill stands between
 * saving and loading where a restart is meant.
 */
#include "save/local_database_manager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/binary.h"
#include "engine/base/random.h"
#include "save/kept_saves.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/map_state_data.h"
#include "save/records/player_data.h"
#include "save/save_file.h"
#include "tests/support/filled_record.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"

using namespace game;
using Manager = LocalDatabaseManager;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The save goes to Temporary first; then the file at Main becomes Backup and Temporary becomes
// Main. Sums lies beside them and helps to tell a damaged file.
constexpr const char *Main = "playerData.dat", *Temporary = "playerData_FN.dat.tmp", *Backup = "playerData_FN.dat.bak",
                     *Sums = "playerData.dat.sums";

Saved<PlayerData> PlayerWith(int gems) { return PlayerData{.Gem = gems}; }

struct SaveStore : testing::Test {
  SteppedGame game;

  // Reads one file past the manager, without its fallbacks; the file must be there and hold a
  // record.
  int Stored(const std::string& name) { return FromBinary<PlayerData>(Files::Read(name))->Gem; }
  // Gives -1 when the manager finds no record it can use, a number that no test saves as gems.
  int Loaded() {
    const auto player = Manager::LoadPlayerData();
    return player ? player->Gem : -1;
  }
  // Runs the game until the save has ended, whether or not it reached the disk; a failure shows
  // only in the problems.
  void Save(Saved<PlayerData> player) {
    const Task<bool> saving = Manager::SavePlayerData(std::move(player));
    EXPECT_TRUE(game.RunUntil([&] { return saving.IsDone(); }));
  }
  void FinishSaves() {
    for (int i = 0; i < 20; ++i) WaitForWorkers(), game.Frame();
  }
};

}  // namespace

TEST_F(SaveStore, KeepsTheVersionBeforeAsABackup) {
  EXPECT_EQ(Loaded(), -1);
  Save(PlayerWith(1));
  EXPECT_FALSE(Files::Has(Backup));
  Save(PlayerWith(2));
  EXPECT_EQ(Stored(Backup), 1);
  EXPECT_TRUE(Manager::TryCachePlayerData(PlayerWith(3)));
  EXPECT_EQ(Stored(Backup), 2);
  EXPECT_EQ(Loaded(), 3);
  EXPECT_FALSE(Files::Has(Temporary));

  Save(nullptr);  // an absent record wipes nothing
  EXPECT_FALSE(Manager::TryCachePlayerData(nullptr));
  EXPECT_EQ(Loaded(), 3);
}

TEST_F(SaveStore, FallsBackToWhatCanBeReadAndKeepsTheRest) {
  Save(PlayerWith(1));
  Save(PlayerWith(2));
  Files::Write(Main, Files::Read(Main).substr(0, 100));
  EXPECT_EQ(Loaded(), 1);
  EXPECT_THAT(game.TakeProblems(), ElementsAre(HasSubstr("playerData.dat is damaged and is set aside")));
  EXPECT_EQ(Loaded(), 1);  // without a main file too
  EXPECT_TRUE(game.TakeProblems().empty());

  Files::Write(Main, std::string(100, '\0'));  // the power went before the content was there
  Files::Write(Backup, "");
  Files::Write(Temporary, ToBinary(PlayerWith(5)));
  EXPECT_EQ(Loaded(), 5);
  // Main and Backup were both set aside, and Temporary was the last whole copy.
  EXPECT_EQ(game.TakeProblems().size(), 2u);
  Files::Write(Temporary, "rubbish");
  // Loading 5 had not moved it to another name, so with Temporary spoilt no copy is left.
  EXPECT_EQ(Loaded(), -1);
  EXPECT_EQ(game.TakeProblems().size(), 1u);

  for (int gems : {6, 7, 8}) Save(PlayerWith(gems));  // nothing that was set aside is overwritten
  EXPECT_EQ(Files::Read("playerData.dat.damaged").size(), 100u);
  // The first one set aside is the record cut to 100 bytes, this one the zeros; a number behind
  // the name keeps them apart.
  EXPECT_EQ(Files::Read("playerData.dat.damaged2").size(), 100u);
  EXPECT_EQ(Files::Read("playerData_FN.dat.tmp.damaged"), "rubbish");
}

TEST_F(SaveStore, ASaveOfANewerVersionStaysForIt) {
  Save(PlayerWith(1));
  std::string newer = ToBinary(PlayerData{.Gem = 3}) + "what this version doesn't know";
  // The first byte counts the members, so this record claims one more than is known here.
  ++newer[0];
  SaveFile(Main, Temporary, Backup).SaveNow(nullptr, [&] { return newer; });
  game.Kill();
  // Backup holds a readable 1 by now, yet loading throws instead of falling back, and Main stays
  // as it is, neither replaced nor set aside.
  EXPECT_THROW(Manager::LoadPlayerData(), NewerRecordError);
  EXPECT_EQ(Files::Read(Main), newer);
}

// What phones do to files. The backup goes on, whole, and is still there after the next save.
TEST_F(SaveStore, NoDamageIsPlayedAndNobodyIsLockedOut) {
  constexpr int Page = 4096;
  const auto before = Filler(19).Make<Saved<PlayerData>>(), latest = Filler(20).Make<Saved<PlayerData>>();
  const std::string whole = ToBinary(*latest);
  const int size = static_cast<int>(whole.size());
  ASSERT_GT(size, 2 * Page);
  const auto with = [&](int from, int length, auto newByte) {
    std::string bytes = whole;
    for (int i = from; i < std::min(from + length, size); ++i) bytes[i] = newByte(bytes[i]);
    return bytes;
  };
  const auto zero = [](char) { return '\0'; };
  // Adds 1 to 255, which wraps around within a byte and so never gives the old value: 250 with 10
  // added becomes 4.
  const auto other = [](char old) { return static_cast<char>(old + 1 + Random::Below(255)); };
  std::map<std::string, std::vector<std::string>> damages;
  for (int from = 0; from < size; from += Page) {
    damages["pages of zeros to its end"].push_back(with(from, size, zero));
    damages["a page of zeros"].push_back(with(from, Page, zero));
  }
  for (int i = 0; i < 300; ++i) {
    // Leaves room behind it for the 512 bytes of rubbish and for the up to 500 missing ones.
    const int from = Random::Below(size - 600);
    damages["another byte"].push_back(with(from, 1, other));
    damages["rubbish"].push_back(with(from, 512, other));
    damages["missing bytes"].push_back(whole.substr(0, from) + whole.substr(from + 1 + Random::Below(500)));
    damages["cut off"].push_back(whole.substr(0, from));
  }
  for (const auto& [what, files] : damages)
    for (const std::string& damaged : files) {
      SCOPED_TRACE(what);
      // Puts before into Backup and latest into Main; the damage then goes past the manager, so
      // Sums is not adapted to it.
      for (const auto& each : {before, latest}) ASSERT_TRUE(Manager::TryCachePlayerData(each));
      Files::Write(Main, damaged);
      game.Kill();
      const auto player = Manager::LoadPlayerData();
      ASSERT_TRUE(player && ToBinary(*player) == ToBinary(*before));
      EXPECT_EQ(game.TakeProblems().size(), 1u);
      EXPECT_FALSE(Manager::IsPlayerDataNewest());
      ASSERT_TRUE(Manager::TryCachePlayerData(latest));
      // The save must not have moved the damaged Main here, or the copy that was just played would
      // be gone.
      ASSERT_EQ(Files::Read(Backup), ToBinary(*before));
      for (const std::string& name : Files::List()) Files::Remove(name);
    }
}

// A disk that takes no more changes from one moment on is what a killed game leaves behind.
TEST_F(SaveStore, WhereverASaveBreaksOffTheNewestWholeCopyGoesOn) {
  for (const char* const lost : {"nothing", Sums, Main})
    for (int changes = 0, done = 0; done <= changes; ++changes) {
      SCOPED_TRACE(Format("{0} lost after {1} changes", lost, changes));
      for (const std::string& name : Files::List()) Files::Remove(name);
      for (int gems : {1, 2}) ASSERT_TRUE(Manager::TryCachePlayerData(PlayerWith(gems)));
      done = 0;
      // The changes up to the limit go through and the ones after it throw, as if the game had
      // ended there.
      game.Disk().onChange = [&](std::string_view, const std::string&) {
        if (++done > changes) throw std::runtime_error("killed");
      };
      const bool isSaved = Manager::TryCachePlayerData(PlayerWith(3));
      game.Disk().onChange = {};
      game.Kill();
      if (lost == Main) Files::Write(Main, ToBinary(PlayerData{.Gem = 777}));  // damaged, and can be read
      if (lost == Sums) Files::Remove(Sums);
      // With 777 in Main only older copies are left, so the best to hope for is 2. A save that
      // broke off may leave one version less: 2 instead of 3, or 1 instead of 2.
      const int newest = lost == Main ? 2 : 3;
      EXPECT_THAT(Loaded(), testing::AllOf(testing::Ge(isSaved ? newest : newest - 1), testing::Le(newest)));
      EXPECT_EQ(game.TakeProblems().size(), lost == Main ? 1u : 0u);
    }
}

// What no disk was told to keep for good is zeros after that.
TEST_F(SaveStore, ALossOfPowerLeavesTheLastSaveOrTheOneBefore) {
  std::map<std::string, bool> isLasting;
  game.Disk().onChange = [&](std::string_view change, const std::string& name) {
    // Whether a content lasts moves with its file. Main's goes to Backup before Temporary's goes
    // to Main; the other way round Backup would get the state of the new file.
    if (change == "replace") isLasting[Backup] = isLasting[Main], isLasting[Main] = isLasting[Temporary];
    // A write makes the content uncertain until the same name is settled.
    if (change == "write" || change == "settle") isLasting[name] = change == "settle";
  };
  for (int gems : {1, 2, 3}) Save(PlayerWith(gems));
  EXPECT_TRUE(Manager::TryCachePlayerData(PlayerWith(4)));
  game.Disk().onChange = {};
  for (const char* const name : {Main, Backup})
    if (!isLasting[name]) Files::Write(name, std::string(100, '\0'));
  game.Kill();
  // The immediate write of 4 was not settled and is zeros by now; 3 was settled, and had moved to
  // Backup.
  EXPECT_EQ(Loaded(), 3);
  game.TakeProblems();
}

TEST_F(SaveStore, LostAndOutdatedSumsCostNothing) {
  const auto load = [&] { return game.Kill(), Loaded(); };
  Files::Write(Main, ToBinary(PlayerData{.Gem = 2}));  // as they were before there were sums
  Files::Write(Backup, ToBinary(PlayerData{.Gem = 1}));
  EXPECT_EQ(load(), 2);
  Save(PlayerWith(3));
  EXPECT_EQ(Stored(Backup), 2);

  const std::string sums = Files::Read(Sums);
  for (int gems : {4, 5, 6}) {
    Save(PlayerWith(gems));
    // Puts back the sums from the time of 3, as if the newer ones had never reached the disk.
    Files::Write(Sums, sums);
    EXPECT_EQ(load(), gems);
  }
  for (const char* const damaged : {"", "rubbish", "rubbish that is longer than all the sums together"}) {
    Files::Write(Sums, damaged);
    EXPECT_EQ(load(), 6) << damaged;
  }
  for (int gems : {7, 8}) Save(PlayerWith(gems));
  Files::Write(Main, Files::Read(Main) + std::string(500, '\0'));  // its later pages are lost, too
  Files::Remove(Sums);
  // Without sums, the zeros behind the record are enough to refuse Main, and Backup holds 7.
  EXPECT_EQ(load(), 7);
  game.TakeProblems();
}

TEST_F(SaveStore, WhatIsKeptAsideCanBePlayedAgain) {
  const std::filesystem::path outside = std::filesystem::path(testing::TempDir()) / "kept_aside";
  std::filesystem::create_directories(outside);
  std::ofstream(outside / "playerData.dat", std::ios::binary) << ToBinary(PlayerData{.Gem = 7});
  std::ofstream(outside / "mapStateData.dat", std::ios::binary)
      << ToBinary(MapStateData{.DailySpawnResetDateTicks = 7});
  std::ofstream(outside / "rubbish", std::ios::binary) << "rubbish";
  Save(PlayerWith(1));
  // A file that can't be restored throws and leaves the present save alone.
  EXPECT_ANY_THROW(RestoreSave(outside / "rubbish"));
  EXPECT_ANY_THROW(RestoreSave(outside / "nothing"));
  EXPECT_EQ(Loaded(), 1);
  RestoreSave(outside / "playerData.dat");
  EXPECT_EQ(Loaded(), 7);
  // Only the player's file was named; the map beside it came along.
  EXPECT_EQ(Manager::LoadMapStateData()->DailySpawnResetDateTicks, 7);
  EXPECT_THAT(game.Disk().AllNames(), testing::Contains(testing::MatchesRegex("kept/.*/playerData.dat")));
  std::filesystem::remove_all(outside);
}

TEST_F(SaveStore, WritesTheRecordAsItIsWhenItsTurnComes) {
  int writes = 0;
  game.Disk().onChange = [&](std::string_view change, const std::string& name) {
    writes += change == "write" && name == Temporary;
  };
  const auto player = PlayerWith(1);
  // The first save encodes 1 at once and the other ten wait. They share the record, so the change
  // to 2 below reaches them, and one write is enough for all ten.
  for (int i = 0; i < 11; ++i) Start(Manager::SavePlayerData(player));
  player->Gem = 2;
  FinishSaves();
  EXPECT_EQ(Stored(Backup), 1);
  EXPECT_EQ(Loaded(), 2);
  EXPECT_EQ(writes, 2);  // the second one serves all that waited

  Start(Manager::SavePlayerData(player));
  Start(Manager::SavePlayerData(PlayerWith(9)));  // another record took its place meanwhile
  FinishSaves();
  EXPECT_EQ(Loaded(), 9);
}

TEST_F(SaveStore, AnImmediateWriteOvertakesOneUnderWay) {
  const auto player = PlayerWith(1);
  Start(Manager::SavePlayerData(player));  // has encoded 1 gem
  player->Gem = 2;
  EXPECT_TRUE(Manager::TryCachePlayerData(player));
  EXPECT_EQ(Loaded(), 2);
  FinishSaves();
  EXPECT_EQ(Loaded(), 2);
  // No Backup: the overtaken save of 1 was dropped and never became Main, and it left no Temporary
  // behind.
  EXPECT_THAT(Files::List(), ElementsAre(Main, Sums));
}

TEST_F(SaveStore, AFailedWriteLeavesTheFileAndIsKnown) {
  Save(PlayerWith(1));
  game.Disk().onChange = [](std::string_view, const std::string& name) {
    throw std::runtime_error(name + ": disk full");
  };
  EXPECT_FALSE(Manager::TryCachePlayerData(PlayerWith(2)));
  Save(PlayerWith(3));
  // One problem for two failures: the immediate write tells by its result, the other by a report.
  EXPECT_THAT(game.TakeProblems(), ElementsAre(HasSubstr("playerData.dat is not saved")));
  game.Disk().onChange = {};
  EXPECT_EQ(Loaded(), 1);
  Save(PlayerWith(4));  // the turn was given back
  EXPECT_EQ(Loaded(), 4);
}

TEST_F(SaveStore, AFullDiskHasTheRoomOfTheBackup) {
  for (int gems : {1, 2}) Save(PlayerWith(gems));
  game.Disk().onChange = [&](std::string_view change, const std::string& name) {
    // Room for Temporary is there only once Backup has been removed, so the save must give up
    // Backup to get through.
    if (change == "write" && name == Temporary && Files::Has(Backup)) throw std::runtime_error("disk full");
  };
  Save(PlayerWith(3));
  EXPECT_EQ(Loaded(), 3);
  EXPECT_TRUE(Manager::TryCachePlayerData(PlayerWith(4)));
  EXPECT_EQ(Loaded(), 4);
}

TEST_F(SaveStore, WhatIsUnderWayAtTheEndIsStored) {
  int settled = 0;
  game.Disk().onChange = [&](std::string_view change, const std::string& name) {
    settled += change == "settle" && name == Main;
  };
  Start(Manager::SavePlayerData(PlayerWith(1)));
  Start(Manager::SavePlayerData(PlayerWith(2)));
  game.Quit();
  EXPECT_EQ(Loaded(), 2);
  // Quitting settles Main once, though two saves were under way.
  EXPECT_EQ(settled, 1);
}

TEST_F(SaveStore, TheWorldIsWrittenInPlace) {
  const Saved<MapStateData> world = MapStateData{.DailySpawnResetDateTicks = 1};
  EXPECT_TRUE(Manager::TryCacheMapStateData(world));
  EXPECT_TRUE(Manager::TryCacheMapStateData(world));
  // Written twice, and still there is neither a backup nor a temporary file.
  EXPECT_THAT(Files::List(), ElementsAre("mapStateData.dat", "mapStateData.dat.sums"));
  EXPECT_EQ(Manager::LoadMapStateData()->DailySpawnResetDateTicks, 1);

  EXPECT_TRUE(Manager::TryCacheChestRollData(ChestRollSaveData{}));
  EXPECT_TRUE(Manager::LoadChestRollData()->States.empty());
  EXPECT_FALSE(Manager::LoadOneTimeEnemyData());
}

TEST_F(SaveStore, ErasingWaitsForWritesAndForgetsOlderSaves) {
  Save(PlayerWith(1));
  Files::Write("downloads/map.bin", "stays");
  Start(Manager::SavePlayerData(PlayerWith(2)));  // under way
  Start(Manager::SavePlayerData(PlayerWith(3)));  // before the erasing in line
  const Task<> erasing = Manager::ResetAllData();
  Start(Manager::SavePlayerData(PlayerWith(4)));  // behind it, but asked for before it was done
  EXPECT_FALSE(erasing.IsDone());
  FinishSaves();
  EXPECT_TRUE(erasing.IsDone());
  // 2 and 3 were erased, and 4 leaves nothing either, because it was asked for too early.
  EXPECT_TRUE(Files::List().empty());
  EXPECT_TRUE(Files::Has("downloads/map.bin"));
  Save(PlayerWith(5));
  EXPECT_EQ(Loaded(), 5);
}

TEST_F(SaveStore, ANewAccountCanBePlayed) {
  const auto config = MakeConfig(
      R"({"PlayerStatsConfig": {"BaseStats": [{"StatType": 100, "Value": 100}, {"StatType": 200, "Value": 10}]}})");
  const auto player = Manager::CreateNewAcc();
  EXPECT_THAT(player->NickName, testing::MatchesRegex("RPG_[0-9a-f]{5}"));
  EXPECT_EQ(player->DeviceId, "device-1");
  EXPECT_EQ(player->CreateTimeString, "2026-01-01 00:00:00");
  EXPECT_EQ(player->UpdatedAt, 1'767'225'600'000);
  EXPECT_EQ(player->SlotEquipments[0]->SlotID, 1);
  EXPECT_EQ(player->SlotEquipments[0]->EquipmentId, 111);
  EXPECT_EQ(player->SlotEquipments[0]->EquipmentInsId, player->OwnedWeapons[0]->InstanceID);
  EXPECT_THAT(player->OwnedWeapons[0]->InstanceID, testing::MatchesRegex("[0-9a-f]{8}"));
  EXPECT_EQ(player->RelicSaveData->DiggingShovelRemaining, 10);
  EXPECT_EQ(player->PetSaveData->RemainingPetEggCount, 5);
  ASSERT_EQ(player->PlayerStats.size(), 2u);
  EXPECT_EQ(player->PlayerStats[1]->StatType, StatType::Attack);

  Destroy(config->Owner());
  // Without the config an account is still made, but with no stats.
  EXPECT_TRUE(Manager::CreateNewAcc()->PlayerStats.empty());
}

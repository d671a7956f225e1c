/*
 * Runs the file functions against a real folder on disk, and in a few tests against the memory
 * disk of a SteppedGame. The fixture points Files at a folder of its own and removes it
 * afterwards, so each test starts empty. The central pattern is to write a new file and then let
 * Replace move it into place while the former one becomes the backup. The last two tests drive the
 * same pattern through a background task.
 */
#include "engine/device/files.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/waiting.h"
#include "tests/support/stepped_game.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The device's real files, in a folder that goes with the test.
class DeviceFiles : public testing::Test {
 protected:
  DeviceFiles() { Files::SetFolder(folder_); }
  ~DeviceFiles() override {
    Files::SetFolder({});
    std::filesystem::remove_all(folder_);
  }
  // The process number keeps test programs that run side by side out of each other's folder.
  const std::string folder_ =
      std::filesystem::temp_directory_path() / ("lumenfell-files-" + std::to_string(::getpid()));
};

Task<> SaveInTwoSteps() {
  // A failed write throws here, so Replace is never reached and the existing save stays.
  co_await Files::WriteInBackground("save.tmp", "new");
  Files::Replace("save.tmp", "save", "save.bak");
}

}  // namespace

TEST_F(DeviceFiles, ReplacingKeepsTheOldOneAndNeverLeavesAMomentWithoutAMainFile) {
  Files::Write("new", "0");
  // The main file has to exist before the reader starts, or its first look would already count as
  // bad.
  Files::Replace("new", "main", "old");
  EXPECT_FALSE(Files::Has("old"));
  std::atomic<bool> stop = false;
  // A plain int will do, since the test reads it only after joining the thread.
  int bad = 0;
  std::thread reader([&] {
    while (!stop) {
      std::ifstream file(folder_ + "/main");
      int number;
      if (!(file >> number)) ++bad;
    }
  });
  for (int i = 1; i <= 200; ++i) {
    Files::Write("new", std::to_string(i));
    Files::Replace("new", "main", "old");
  }
  stop = true;
  reader.join();
  EXPECT_EQ(bad, 0);
  EXPECT_EQ(Files::Read("main"), "200");
  EXPECT_EQ(Files::Read("old"), "199");
  EXPECT_THAT(Files::List(), ElementsAre("main", "old"));
  // The offset of 3 GiB needs 64 bits, as it is beyond the range of an int.
  Files::WriteAt("main", int64_t{3} << 30, "?");
  EXPECT_THROW(Files::Read("main"), std::runtime_error) << "a phone has no room for it";
}

TEST_F(DeviceFiles, WhatIsNewGetsItsPlaceEvenWhereNoBackupCanBeMade) {
  Files::Write("file", "");
  // "file" is a plain file, so nothing can be created beneath it. Two rounds are needed because
  // only the second finds a main file to back up.
  for (const char* const content : {"1", "2"}) {
    Files::Write("new", content);
    Files::Replace("new", "main", "file/old");
  }
  EXPECT_EQ(Files::Read("main"), "2");
}

TEST_F(DeviceFiles, FoldersAreMadeAsNeededAndListedOneByOne) {
  Files::Write("top", "");
  Files::Write("maps/one/a", "A");
  Files::Copy("maps/one/a", "maps/b");
  Files::Rename("maps/b", "maps/c");
  EXPECT_THAT(Files::List(), ElementsAre("top"));
  // The listing gives names with their folder and doesn't descend, so maps/one/a is left out.
  EXPECT_THAT(Files::List("maps"), ElementsAre("maps/c"));
  EXPECT_THAT(Files::List("nowhere"), ElementsAre());
  Files::Remove("maps/c");
  // Removing what is already gone must be no error.
  Files::Remove("maps/c");
  EXPECT_FALSE(Files::Has("maps/c"));
}

TEST_F(DeviceFiles, AFolderInTheirPlaceMovesAway) {
  for (const char* const name : {"main", "old", "plain"})
    std::filesystem::create_directories(folder_ + "/" + name + "/inside");
  Files::Write("plain", "1");
  for (const char* const content : {"1", "2"}) {
    Files::Write("new", content);
    Files::Replace("new", "main", "old");
  }
  // The digits are main "2", old "1" and plain "1".
  EXPECT_EQ(Files::Read("main") + Files::Read("old") + Files::Read("plain"), "211");
  EXPECT_TRUE(std::filesystem::exists(folder_ + "/main.folder/inside")) << "it may have been worth something";
}

TEST_F(DeviceFiles, GrowPieceByPieceAndGoOnWhereTheyStopped) {
  const auto download = [] {
    EXPECT_EQ(Files::Size("downloads/map"), 0);
    Files::WriteAt("downloads/map", 0, "one ");
    Files::WriteAt("downloads/map", Files::Size("downloads/map"), "two");
    // This overwrites bytes 4 to 6 in place, so the size stays at 4 + 3 = 7.
    Files::WriteAt("downloads/map", 4, "TWO");
    EXPECT_EQ(Files::Size("downloads/map"), 7);
    EXPECT_EQ(Files::Read("downloads/map"), "one TWO");
  };
  download();
  // From here on Files uses the memory disk, where the same steps must give the same results from
  // an empty start.
  const SteppedGame game;  // whose files lie in memory
  download();
}

TEST_F(DeviceFiles, FailuresNameTheFileAndNoNameLeadsOutOfTheFolder) {
  try {
    Files::Read("absent.dat");
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr("absent.dat"));
  }
  for (const char* name : {"../outside", "maps/../../outside", "/etc/hostname", ""}) {
    EXPECT_THROW(Files::Write(name, "x"), std::runtime_error) << name;
    EXPECT_THROW(Files::Read(name), std::runtime_error) << name;
  }
}

TEST_F(DeviceFiles, TheEndOfTheAppWaitsForWritesAndForWhatFollowsThem) {
  Files::Write("save", "old");
  {
    SteppedEngine engine;
    Start(SaveInTwoSteps());
    // No frame has run since the start, so End itself must see both the write and the Replace
    // after it through.
    App::End();
  }
  EXPECT_EQ(Files::Read("save"), "new");
  EXPECT_EQ(Files::Read("save.bak"), "old");
}

TEST_F(DeviceFiles, AFailedBackgroundWriteReachesItsCaller) {
  SteppedGame game;
  game.Disk().onChange = [](std::string_view, const std::string&) { throw std::runtime_error("the disk is full"); };
  Start(SaveInTwoSteps());
  // The task gets frames before the wait to start its write, and again after it to resume and
  // report the failure.
  game.Run(0.1);
  WaitForWorkers();
  game.Run(0.1);
  EXPECT_THAT(game.TakeProblems(), testing::ElementsAre(testing::HasSubstr("the disk is full")));
}

// A phone may end the game at any moment. Here a second process saves without a pause until it is killed.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/base/random.h"
#include "engine/base/waiting.h"
#include "engine/device/files.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

constexpr const char* FolderVariable = "LUMENFELL_KILLED_TEST_FOLDER";
constexpr int Reports = 3;  // the file descriptor on which the saving process tells each save that is done

// Every part of it says which version it is.
Saved<PlayerData> Version(int number) {
  Saved<PlayerData> player = PlayerData{.Gem = number};
  for (int i = 0; i < 500; ++i) player->OwnedWeapons.push_back(OwnedWeapon{number, std::to_string(number)});
  player->LastLoginUnixTime = number;
  return player;
}

// Fails the test when parts of the record disagree, for example weapons numbered 7 beside 8 gems,
// and returns the version that the gems tell.
int VersionOf(const PlayerData& player) {
  EXPECT_EQ(player.OwnedWeapons.size(), 500u);
  for (const auto& weapon : player.OwnedWeapons) EXPECT_EQ(weapon->InstanceID, std::to_string(player.Gem));
  EXPECT_EQ(player.LastLoginUnixTime, player.Gem);
  return player.Gem;
}

// Runs this same test program again with a filter that picks the disabled test. The new process
// gets no environment but the folder, and the write end of the pipe at descriptor Reports.
pid_t StartSaving(const std::string& folder, int reports) {
  const std::string variable = std::string(FolderVariable) + "=" + folder;
  const pid_t child = fork();
  if (child) return child;
  dup2(reports, Reports);
  dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
  const char* const arguments[] = {"saving", "--gtest_also_run_disabled_tests", "--gtest_filter=*SavesUntilItIsKilled",
                                   nullptr};
  const char* const variables[] = {variable.c_str(), nullptr};
  execve("/proc/self/exe", const_cast<char**>(arguments), const_cast<char**>(variables));
  // Reached only when execve fails; _exit leaves without running the parent's exit handlers in the
  // child.
  _exit(1);
}

}  // namespace

TEST(KilledGame, DISABLED_SavesUntilItIsKilled) {
  const char* const folder = getenv(FolderVariable);
  if (!folder) GTEST_SKIP() << "the test below runs this in a process of its own";
  Files::SetFolder(folder);
  const auto before = LocalDatabaseManager::LoadPlayerData();
  // Goes on from the version on disk, so the numbers grow over all the rounds.
  for (int number = before ? before->Gem + 1 : 1;; ++number) {
    const Task<bool> saving = LocalDatabaseManager::SavePlayerData(Version(number));
    // With 2 stored, 3 is under way when 4 is written at once; number is 4 then, and 4 is what
    // gets reported.
    if (number % 3 == 0) LocalDatabaseManager::TryCachePlayerData(Version(++number));
    while (!saving.IsDone()) RunPostedCalls();
    if (write(Reports, &number, sizeof number) != sizeof number) return;
  }
}

TEST(KilledGame, ComesBackWithTheOldOrTheNewRecord) {
  SteppedEngine engine;
  const std::string folder = testing::TempDir() + "killed_game_" + std::to_string(getpid());
  int newest = 0;
  for (int i = 0; i < 100; ++i) {
    int pipeEnds[2];
    ASSERT_EQ(pipe(pipeEnds), 0);
    const pid_t saving = StartSaving(folder, pipeEnds[1]);
    // With this end still open here, the last read would wait forever instead of ending once the
    // child is dead.
    close(pipeEnds[1]);
    int done = 0, report;
    const auto hear = [&] { return read(pipeEnds[0], &report, sizeof report) == sizeof report && (done = report); };
    ASSERT_TRUE(hear());  // it is under way
    std::this_thread::sleep_for(std::chrono::microseconds(Random::Below(5000)));
    kill(saving, SIGKILL);
    waitpid(saving, nullptr, 0);
    // Takes in what was reported before the kill; done keeps the last number.
    while (hear()) {
    }
    close(pipeEnds[0]);

    Files::SetFolder(folder);
    const auto player = LocalDatabaseManager::LoadPlayerData();
    ASSERT_TRUE(player);
    const int found = VersionOf(*player);
    // A save is reported only when it is done, so nothing older may come back.
    EXPECT_GE(found, done);
    EXPECT_LE(found, done + 2);  // one save is ahead of the reports, and one more may overtake it
    // The first hear() waited for a new save in this round, so the version must have grown.
    EXPECT_GT(found, newest);
    newest = found;
  }
  Files::SetFolder({});
  std::filesystem::remove_all(folder);
}

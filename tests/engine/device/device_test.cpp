/*
 * Checks packing, the device's identity, addresses, the log, packaged files and environment values
 * against what callers rely on. Tests that need a running game build a SteppedGame, whose disk and
 * phone can be inspected or made to fail. The identity tests then pass a null platform before they
 * ask for the identity.
 */
#include "engine/device/device.h"

#include <SDL2/SDL_log.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "engine/device/app_package.h"
#include "engine/device/gzip.h"
#include "tests/support/stepped_game.h"

using namespace engine;

TEST(Gzip, UnpacksWhatItPackedUpToABound) {
  std::string text;
  // The product peaks near 396 million and so fits an int. The remainders repeat every 1000
  // numbers, which gives 50 equal runs of 2890 digits for the packer to find.
  for (int i = 0; i < 50'000; ++i) text += std::to_string(i * 7919 % 1000);
  const std::string packed = Gzip(text);
  EXPECT_LT(packed.size(), text.size() / 2);
  EXPECT_TRUE(Gunzip(packed, text.size()) == text);
  EXPECT_EQ(Gunzip(Gzip(""), 0), "");
  EXPECT_THROW(Gunzip(packed, text.size() - 1), std::runtime_error);
  EXPECT_THROW(Gunzip(Gzip(std::string(100 << 20, 'a')), 1 << 20), std::runtime_error);
  // The missing byte belongs to the gzip trailer, behind all of the text, so a stream that ends
  // early has to be noticed even when its content came through.
  EXPECT_THROW(Gunzip(std::string_view(packed).substr(0, packed.size() - 1), 1 << 20), std::runtime_error);
  EXPECT_THROW(Gunzip("{}", 1 << 20), std::runtime_error);
  EXPECT_THROW(Gunzip("", 1 << 20), std::runtime_error);
}

TEST(Device, KeepsItsIdentityWithTheGamesFolder) {
  SteppedGame game;
  Device::SetPlatform(nullptr);  // the real one
  const std::string first = Device::Identity();
  EXPECT_EQ(first.size(), 32u);
  game.Quit();
  Device::SetPlatform(nullptr);
  Preferences::RemoveAll();
  EXPECT_EQ(Device::Identity(), first);
}

TEST(Device, HasAnIdentityOfItsOwnWhateverHappensToItsFile) {
  SteppedGame game;
  // The stored value has the right length but unusable content. The hook comes after this write,
  // which it would otherwise stop as well.
  Files::Write("settings/identity", std::string(32, '\0'));
  game.Disk().onChange = [](std::string_view, const std::string&) { throw std::runtime_error("there is no room"); };
  Device::SetPlatform(nullptr);
  const std::string own = Device::Identity();
  EXPECT_EQ(own.size(), 32u);
  EXPECT_EQ(own.find('\0'), own.npos);
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

TEST(Device, OpensAddressesAndNothingElse) {
  SteppedGame game;
  Device::OpenAddress("https://example.org");
  for (const char* other : {"/bin/sh", "--help", "file:///etc/passwd", ":", ""})
    EXPECT_THROW(Device::OpenAddress(other), std::runtime_error);
  EXPECT_THAT(game.Phone().opened, testing::ElementsAre("https://example.org"));
}

TEST(Device, GivesLinesOfTheLogToTheSystem) {
  SteppedGame game;
  // A lambda passed as a C function pointer can't capture, so the lines go into a static.
  static std::vector<std::string> lines;
  SDL_LogOutputFunction usual;
  void* itsData;
  SDL_LogGetOutputFunction(&usual, &itsData);
  SDL_LogSetOutputFunction([](void*, int, SDL_LogPriority priority,
                              const char* line) { lines.push_back(Format("{0} {1}", int{priority}, line)); },
                           nullptr);
  Device::LogToSystem();
  // The percent signs must arrive unchanged, which they wouldn't if the line became a printf
  // format.
  Log::Warning("[Test] {0}", "100% %s");
  EXPECT_THAT(lines, testing::ElementsAre(Format("{0} [Test] 100% %s", int{SDL_LOG_PRIORITY_WARN})));
  SDL_LogSetOutputFunction(usual, itsData);
  Log::SetEnabled(true);
}

TEST(AppPackage, HasTheFilesThatCameAlong) {
  EXPECT_EQ(AppPackage::Read("content/shapes.json").value_or("").size(),
            std::filesystem::file_size("content/shapes.json"));
  EXPECT_FALSE(AppPackage::Read("content/no_such_file"));
  EXPECT_FALSE(AppPackage::Read("content"));
}

TEST(Deployment, TakesTheEnvironment) {
  SteppedGame game;
  EXPECT_EQ(Deployment::Get("TestServer", "none"), "none");
  ::setenv("LUMENFELL_TEST_SERVER", "http://127.0.0.1:8080/", 1);
  // TestServer is looked up as LUMENFELL_TEST_SERVER, and the default returned before must not
  // stick.
  EXPECT_EQ(Deployment::Get("TestServer", "none"), "http://127.0.0.1:8080/");
  ::unsetenv("LUMENFELL_TEST_SERVER");
}

#include "engine/device/device.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/device/gzip.h"
#include "tests/support/stepped_game.h"

using namespace engine;

TEST(Gzip, UnpacksWhatItPackedUpToABound) {
  std::string text;
  for (int i = 0; i < 50'000; ++i) text += std::to_string(i * 7919 % 1000);
  const std::string packed = Gzip(text);
  EXPECT_LT(packed.size(), text.size() / 2);
  EXPECT_TRUE(Gunzip(packed, text.size()) == text);
  EXPECT_EQ(Gunzip(Gzip(""), 0), "");
  EXPECT_THROW(Gunzip(packed, text.size() - 1), std::runtime_error);
  EXPECT_THROW(Gunzip(Gzip(std::string(100 << 20, 'a')), 1 << 20), std::runtime_error);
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

TEST(Device, OpensAddressesAndNothingElse) {
  SteppedGame game;
  Device::OpenAddress("https://example.org");
  for (const char* other : {"/bin/sh", "--help", "file:///etc/passwd", ":", ""})
    EXPECT_THROW(Device::OpenAddress(other), std::runtime_error);
  EXPECT_THAT(game.Phone().opened, testing::ElementsAre("https://example.org"));
}

TEST(Deployment, TakesTheEnvironment) {
  SteppedGame game;
  EXPECT_EQ(Deployment::Get("TestServer", "none"), "none");
  ::setenv("LUMENFELL_TEST_SERVER", "http://127.0.0.1:8080/", 1);
  EXPECT_EQ(Deployment::Get("TestServer", "none"), "http://127.0.0.1:8080/");
  ::unsetenv("LUMENFELL_TEST_SERVER");
}

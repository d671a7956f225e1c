/*
 * Checks that the device's identity is trimmed, stored on first use and afterwards read from the
 * preferences, and that being offline is noticed.
 */
#include "core/game_config.h"

#include <gtest/gtest.h>

#include "tests/support/stepped_game.h"

using namespace game;

TEST(GameConfig, KeepsTheFirstIdentityOfTheDevice) {
  SteppedGame game;
  game.Phone().identity = "  phone 7\n";
  EXPECT_EQ(GameConfig::DeviceId(), "phone 7");
  game.Phone().identity = "other";
  EXPECT_EQ(GameConfig::DeviceId(), "phone 7");
  // The stored value wins over what the phone reports.
  Preferences::SetText("device_id", "set by hand");
  EXPECT_EQ(GameConfig::DeviceId(), "set by hand");
  EXPECT_FALSE(GameConfig::NoInternet());
  game.Phone().isOnline = false;
  EXPECT_TRUE(GameConfig::NoInternet());
}

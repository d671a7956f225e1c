/*
 * Lets eight players with fixed seeds go through all maps in order and compares the average
 * minutes for each map with a target that doubles from one map to the next.
 */
#include <gtest/gtest.h>

#include <cstdio>

#include "engine/base/random.h"
#include "tests/config/balance_player.h"
#include "tests/support/stepped_engine.h"

namespace game {
namespace {

constexpr int Players = 8;

// docs/balance.md says what these times should be, and how to change them.
TEST(Balance, TheFirstBossFallsAfterTwentyMinutesAndEachMapTakesTwiceAsLong) {
  SteppedEngine engine;
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  std::vector<double> minutes(config->GetMaps().size()), power = minutes, health = minutes;
  for (int seed = 1; seed <= Players; ++seed) {
    Random::Seed(static_cast<uint64_t>(seed));
    BalancePlayer player(*config);
    for (size_t map = 0; map < minutes.size(); ++map) {
      // BeatMap answers with the minutes since the start of the game, so what came before is taken
      // off. If he stands at 20 and comes back with 61, this map took 41.
      const double before = player.Minutes();
      minutes[map] += (player.BeatMap(static_cast<int>(map) + 1, 400) - before) / Players;
      power[map] += player.Power() / Players;
      health[map] += player.Stat(StatType::MaxHealth) / Players;
    }
  }
  // The targets run 20, 40, 80 and so on, each with a fifth of leeway: a third map passes between
  // 64 and 96 minutes.
  double expected = 20;
  for (size_t map = 0; map < minutes.size(); ++map, expected *= 2) {
    std::printf("map %zu: %.0f minutes; then %.0f damage a second, %.0f health\n", map + 1, minutes[map], power[map],
                health[map]);
    EXPECT_NEAR(minutes[map], expected, expected * 0.2);
  }
}

}  // namespace
}  // namespace game

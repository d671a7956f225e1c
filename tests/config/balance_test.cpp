#include <gtest/gtest.h>

#include <cstdio>

#include "collection/pets/pet_controller.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "engine/base/random.h"
#include "tests/config/balance_player.h"
#include "tests/support/stepped_engine.h"

namespace game {
namespace {

// docs/balance.md says what these times should be, and how to change them.
TEST(Balance, TheFirstBossFallsAfterTwentyMinutesAndEachMapTakesTwiceAsLong) {
  constexpr int Players = 8;
  SteppedEngine engine;
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  std::vector<double> minutes(config->GetMaps().size()), power = minutes, health = minutes;
  for (int seed = 1; seed <= Players; ++seed) {
    Random::Seed(static_cast<uint64_t>(seed));
    BalancePlayer player(*config);
    for (size_t map = 0; map < minutes.size(); ++map) {
      const double before = player.Minutes();
      minutes[map] += (player.BeatMap(static_cast<int>(map) + 1, 400) - before) / Players;
      power[map] += player.Power() / Players;
      health[map] += player.Stat(StatType::MaxHealth) / Players;
    }
  }
  double expected = 20;
  for (size_t map = 0; map < minutes.size(); ++map, expected *= 2) {
    std::printf("map %zu: %.0f minutes; then %.0f damage a second, %.0f health\n", map + 1, minutes[map], power[map],
                health[map]);
    EXPECT_NEAR(minutes[map], expected, expected * 0.2);
  }
}

// Of what the hero deals himself, against somebody who stands long enough.
TEST(Balance, APetIsFeltOnEachMapAndDecidesNone) {
  constexpr float Strike = 0.6f;  // seconds
  SteppedEngine engine;
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  Random::Seed(1);
  BalancePlayer player(*config);
  for (int map = 1; map <= 3; ++map) {
    player.BeatMap(map, 400);
    const double held = player.HitsFor(player.Weapons().front()->DamageType);
    std::string line;
    for (const PetConfig& pet : config->GetAllPetConfigs()) {
      const auto mind = config->GetPetController(pet.Id);
      const double share = mind->attackShare / (mind->attackTimeout + Strike) * held / player.Power();
      EXPECT_GT(share, 0.03) << pet.Name << " on map " << map;
      EXPECT_LT(share, 0.25) << pet.Name << " on map " << map;
      line += Format("  {0} {1:F1} %", mind->Owner().Name(), share * 100);
    }
    std::printf("map %d:%s\n", map, line.c_str());
  }
}

}  // namespace
}  // namespace game

// What a thousand gems are worth to players of each age, whatever they buy. docs/balance.md tells why some of it is worth less.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "engine/base/random.h"
#include "tests/config/balance_player.h"
#include "tests/config/kinds_of_players.h"
#include "tests/support/stepped_engine.h"

namespace game {
namespace {

std::string NameOfGood(const BalancePlayer::Good& good) {
  const RewardType type = good.reward.RewardType;
  return Format("{0}{1}", NameOf(type), type == RewardType::Chest ? Format(" {0}", good.reward.ItemId) : "");
}

TEST(Prices, AreFairAtEachAge) {
  constexpr int Players = 12, Gems = 1000;
  SteppedEngine engine;
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  for (const char* const age : {"hunt_opens", "dunes", "raid_opens", "all_maps", "third_day", "week", "month"}) {
    SCOPED_TRACE(age);
    std::map<std::string, double> growth;  // in per cent
    for (int seed = 1; seed <= Players; ++seed) {
      Random::Seed(static_cast<uint64_t>(seed));
      BalancePlayer player(*config);
      Grow(player, KindOf(age));
      for (const BalancePlayer::Good& good : player.Goods()) {
        constexpr int Tries = 5;  // as chance has its part
        for (int i = 0; i < Tries; ++i)
          growth[NameOfGood(good)] += std::log(player.GrowthBy(good, Gems * 3)) * 100 / 3 / Players / Tries;
      }
    }
    std::printf("%-11s", age);
    std::vector<double> worth;
    for (const auto& [good, percent] : growth) {
      std::printf("  %s %.1f", good.c_str(), percent);
      worth.push_back(percent);
    }
    std::printf("\n");
    std::ranges::sort(worth);
    const double usual = std::max(worth[worth.size() / 2], 1.0);  // less than that nobody feels
    EXPECT_LT(worth.back(), usual * 4) << "there is nothing else to buy";
    EXPECT_GT(growth["Chest 2"], growth["Chest 1"] * 0.9) << "a golden chest is the better buy";
  }
}

}  // namespace
}  // namespace game

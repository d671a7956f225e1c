// What a month of free pickaxes digs up, with the game's own tables. docs/balance.md says what is wanted.
#include <gtest/gtest.h>

#include <cstdio>
#include <map>

#include "config/config_holder.h"
#include "config/records/relics.h"
#include "engine/base/random.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"
#include "tests/config/household.h"

namespace game {
namespace {

// A way of playing and the bounds on its result. Both bounds are inclusive and apply to the
// average of the players, not to each of them.
struct Habit {
  const char* name;
  int shovels;       // a day
  int fewest, most;  // kinds of relics after the month
};

// Counts for one player, or their sums over all players of a habit.
struct Findings {
  int boards = 0, relics = 0, kinds = 0, sets = 0, highest = 0;
};

// Plays thirty days in a fresh game. The player's number is the seed, so the same number repeats
// the same month while the tables are unchanged.
Findings PlayAMonth(int shovelsADay, int player) {
  SteppedGame game;
  Random::Seed(static_cast<uint64_t>(player));
  SceneObject::Make("config")->Add<ConfigHolder>();
  // The ten shovels at the start come on top of the daily ones: 6 a day add 180 to them in the
  // month.
  DataManager::PlayerData =
      PlayerData{.MapStage = 2, .RelicSaveData = RelicSaveData{.RelicDatas = Empty, .DiggingShovelRemaining = 10}};
  Findings found;
  for (int day = 0; day < 30; ++day) {
    DataManager::AddDiggingShovel(shovelsADay);
    const Finds today = DigAll();
    found.boards += today.boards, found.relics += today.relics;
    RaiseRelics();
    game.Run(0.1);
  }
  std::map<int, int> sets;
  for (const Saved<RelicData>& relic : DataManager::GetOwnedRelics()) {
    found.highest = std::max(found.highest, relic->Level);
    // A set is counted at the moment its third relic turns up. The comparison is with exactly 3,
    // so a further one wouldn't count it again.
    found.sets += ++sets[Config().GetRelicConfig(relic->Id)->RelicSetId] == 3;
    ++found.kinds;
  }
  return found;
}

TEST(RelicMonth, FillsACollectionSlowly) {
  for (const Habit& habit : {Habit{"6 a day, for adverts", 6, 5, 12},
                             {"15 a day, with an hour's equipment", 15, 8, 15},
                             {"50 a day, with five hours' equipment", 50, 12, 18}}) {
    Findings sum;
    // Seeds 0 to 11. Averaging keeps one lucky month from deciding the test.
    constexpr int Players = 12;
    for (int player = 0; player < Players; ++player) {
      const Findings found = PlayAMonth(habit.shovels, player);
      sum.boards += found.boards, sum.relics += found.relics, sum.kinds += found.kinds, sum.sets += found.sets,
          sum.highest += found.highest;
    }
    // Divides as a double: 59 kinds among 12 players are 4.9 and miss a lower bound of 5, which
    // whole numbers would blur.
    const auto each = [](int all) { return static_cast<double>(all) / Players; };
    std::printf("%s: %.0f boards, %.0f relics, %.1f kinds, %.1f whole sets, the best at level %.1f\n", habit.name,
                each(sum.boards), each(sum.relics), each(sum.kinds), each(sum.sets), each(sum.highest));
    EXPECT_GE(each(sum.kinds), habit.fewest) << habit.name;
    EXPECT_LE(each(sum.kinds), habit.most) << habit.name;
  }
}

}  // namespace
}  // namespace game

// A hero is left to fight for whole nights: what a fight makes has to go with it.
//   HOURS=12 build/test_app --gtest_filter=Night.*      tells each hour how much memory he takes
#include <gtest/gtest.h>
#include <malloc.h>

#include <cstdio>
#include <cstdlib>

#include "config/records/maps.h"
#include "player/gameplay_event_manager.h"
#include "tests/app/rich_player.h"
#include "tests/support/play_test.h"

using namespace game;

namespace {

double Kilobytes() {
  const auto heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / 1e3;
}

struct Night : PlayTest {
  Night() {
    game.PlayAs(4, &MakeVeteran);
    game.GoTo(Config().GetMaps().front().SpawnRegions.front().position);
    GameplayEventManager::OnEnemyKilledByPlayer.Add(
        &game.Hero(), [this](Ref<EnemyBase>, Ref<PlayerInstance>) { ++kills; }, 1);
  }
  void Fight(double minutes) { game.Run(minutes * 60); }
  int kills = 0;
};

}  // namespace

TEST_F(Night, NothingPilesUp) {
  Fight(15);  // until he has met everybody, and pools are full
  const double before = Kilobytes();
  kills = 0;
  Fight(20);
  EXPECT_GT(kills, 200);
  EXPECT_LT(Kilobytes() - before, 100);
  const char* const hours = std::getenv("HOURS");
  for (int hour = 1; hours && hour <= std::atoi(hours); ++hour) {
    Fight(60);
    std::printf("after %d h: %.0f kB more, %d kills\n", hour, Kilobytes() - before, kills);
  }
}

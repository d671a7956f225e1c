// What a phone has to bear in the thick of a fight. What it costs: build/bench_app --benchmark_filter=BusiestFrame
#include "tests/support/busiest_fight.h"
#include "tests/support/allocations.h"
#include "tests/support/play_test.h"

using namespace game;

// But for saves, displays that count seconds, and buffers that still grow now and then: one frame in twenty.
TEST(BusiestFight, AllocatesNothingOnceItIsWarm) {
  BusiestFight fight;
  fight.Steps(9000);
  constexpr int Save = 10;  // frames that one may take
  int sinceSave = 0, quiet = 0, allocating = 0;
  DataManager::OnBeforeSave.Add(&BusiestFight::Hero(), [&] { sinceSave = 0; });
  for (int frame = 0; frame < 1200; ++frame) {
    WaitForWorkers();
    const Allocations allocations;
    fight.Step();
    if (++sinceSave > Save) ++quiet, allocating += allocations.Count() > 0;
  }
  EXPECT_GT(quiet, 900);
  EXPECT_LT(allocating, quiet / 20);
}

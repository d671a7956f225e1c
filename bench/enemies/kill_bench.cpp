// An enemy falls and pays, beside the same two seconds in which it lives on: no more work, and nothing is allocated once
// the pools are warm.
#include <benchmark/benchmark.h>

#include "tests/enemies/wilderness.h"
#include "tests/support/allocations.h"

using namespace game;

static void TwoSeconds(benchmark::State& state, bool withKill) {
  Wilderness game(R"({"regionId": 1, "enemyId": 1, "spawnCount": 1, "pointCooldown": 8, "Rewards": [
    {"RewardType": "MaxHealth", "Quantity": 8}]})");
  int64_t allocated = 0;
  for (auto _ : state) {
    state.PauseTiming();
    const auto enemy = game.AwaitEnemy();
    game.Run(45);  // all is saved
    const Allocations allocations;
    state.ResumeTiming();
    if (withKill) game.Slay(enemy);
    for (int frames = 0; frames < 110; ++frames) game.Frame();
    state.PauseTiming();
    allocated = allocations.Count();
    game.Run(10);
    state.ResumeTiming();
  }
  state.counters["allocations at last"] = static_cast<double>(allocated);
}
BENCHMARK_CAPTURE(TwoSeconds, InPeace, false)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(TwoSeconds, WithAKill, true)->Unit(benchmark::kMicrosecond)->Iterations(30);

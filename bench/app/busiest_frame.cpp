// The busiest frame that players meet, without drawing, and what it is spent on.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "engine/base/loop.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "tests/support/allocations.h"
#include "tests/support/busiest_fight.h"
#include "tests/support/frame_meter.h"

using namespace game;

namespace {

// "usual_us" stays below 1000 on a desktop, "allocations" at some hundred in all: saves, and clocks.
void BusiestFrame(benchmark::State& state) {
  BusiestFight fight;
  fight.Steps(1800);
  for (auto _ : state) {
    std::vector<double> times(1800);
    const Allocations allocations;
    for (double& time : times) {
      const double start = OwnTime();
      fight.Step();
      time = (OwnTime() - start) * 1000;
    }
    state.counters["allocations"] = static_cast<double>(allocations.Count());
    std::ranges::sort(times);
    state.counters["least_us"] = times[times.size() / 100];
    state.counters["usual_us"] = times[times.size() / 2];
    state.counters["worst_us"] = times[times.size() * 99 / 100];
  }
  std::fputs(FrameTimes::Table().c_str(), stderr);
  Window::Open({.width = 1080, .height = 2340, .shown = false});
  Loop::SetDrawing(true);
  for (int frame = 0; frame < 6; ++frame) fight.Step();  // what is new on it needs a few
  state.counters["draw_calls"] = Gpu::ThisFrame().calls;
  state.counters["triangles"] = Gpu::ThisFrame().triangles;
  state.counters["kB_sent"] = static_cast<double>(Gpu::ThisFrame().bytesSent) / 1e3;
}
BENCHMARK(BusiestFrame)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace

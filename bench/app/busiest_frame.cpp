// The busiest frame that players meet, without drawing, and what it is spent on.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "config/assets/survival_config.h"
#include "engine/base/loop.h"
#include "engine/picture/gpu.h"
#include "engine/picture/window.h"
#include "modes/game_mode_manager.h"
#include "tests/support/allocations.h"
#include "tests/support/busiest_fight.h"
#include "tests/support/frame_meter.h"

using namespace game;

namespace {

// A full field in the survival mode, and nobody falls.
struct FullField : RunningGame {
  FullField() {
    PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
    SurvivalConfig& rules = ConfigHolder::Instance()->SurvivalConfig.Fill();
    rules.SpawnInterval = 0.2f, rules.BossSetting.Weight = 0;  // they would go on coming
    rules.ScalingRules = {{.PeriodSeconds = 0.1f, .ValueIncrease = 1e4f}};
    GameModeManager::Instance()->EnterMode(GameModeType::Survival);
    RunUntil(&GameMode::IsInGameMode, 20);
  }
  void Step() {
    Hero().Health->BeginInvincibility();
    Frame(1 / 60.0);
  }
  void Steps(int frames) {
    for (; frames > 0; --frames) WaitForWorkers(), Step();
  }
};

// "usual_us" stays below 1000 on a desktop, "allocations" at some hundred in all: saves, and clocks.
template <class Fight>
void Measure(benchmark::State& state) {
  Fight fight;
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
BENCHMARK(Measure<BusiestFight>)->Name("BusiestFrame")->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(Measure<FullField>)->Name("SurvivalFrame")->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace

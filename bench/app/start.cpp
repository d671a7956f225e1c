// How long a start takes, and which of its frames are long. DRAWN=1 draws them, too.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <thread>

#include "engine/picture/window.h"
#include "start/selection/ui_select_character_layer.h"
#include "tests/support/frame_meter.h"
#include "tests/support/running_game.h"

using namespace game;

namespace {

// A frame at the pace of a game: the workers have that time, too.
double Measure(RunningGame& game, double at) {
  constexpr double Pace = 1000 / 60.0;
  const double whole = MeasureFrame([&] { game.Frame(1 / 60.0); }, Format("{0:F2} s", at));
  std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(Pace - whole));
  return whole;
}

void LongFrames(benchmark::State& state) {
  const bool isDrawn = std::getenv("DRAWN") != nullptr;
  RunningGame game;
  game.MeasureWork();
  if (isDrawn) Window::Open({.width = 540, .height = 1170, .shown = false});
  game.PlayAs(3);
  for (auto _ : state) {
    game.Kill();  // as phones do
    game.Start();
    Loop::SetDrawing(isDrawn);
    double whileLoading = 0, atPlay = 0, seconds = 0;
    for (; !game.IsInWorld(); seconds += 1 / 60.0) whileLoading = std::max(whileLoading, Measure(game, seconds));
    for (double left = 10; left > 0; left -= 1 / 60.0) atPlay = std::max(atPlay, Measure(game, seconds + 10 - left));
    state.counters["longest_while_loading_ms"] = whileLoading;
    state.counters["longest_at_play_ms"] = atPlay;
  }
}
BENCHMARK(LongFrames)->Iterations(2)->Unit(benchmark::kMillisecond);

// A new player is asked for a character then.
void FromFirstStartToChoice(benchmark::State& state) {
  RunningGame game;
  game.MeasureWork();
  for (auto _ : state) {
    game.Start();
    double seconds = 0;
    for (; !FindFirst<UISelectCharacterLayer>(); seconds += 1 / 60.0) Measure(game, seconds);
    state.counters["seconds"] = seconds;
  }
}
BENCHMARK(FromFirstStartToChoice)->Iterations(1);

// Seconds of the player's time, of which the full bar stays for one. The server has no save, and answers when told.
void FromStartToWalking(benchmark::State& state, bool isOnline, double answersAfter) {
  RunningGame game;
  game.MeasureWork();
  game.PlayAs(3);
  for (auto _ : state) {
    game.Quit();
    game.Phone().isOnline = isOnline;
    Deployment::Set("GameServer", "https://game.server/");
    game.Servers().On("", {.status = 404, .afterSeconds = answersAfter});
    game.Start();
    double seconds = 0;
    for (; !game.IsInWorld(); seconds += 1 / 60.0) Measure(game, seconds);
    state.counters["seconds"] = seconds;
  }
}
BENCHMARK_CAPTURE(FromStartToWalking, Offline, false, 0)->Iterations(1);
BENCHMARK_CAPTURE(FromStartToWalking, Online, true, 0.1)->Iterations(1);
BENCHMARK_CAPTURE(FromStartToWalking, SlowNetwork, true, 3)->Iterations(1);
BENCHMARK_CAPTURE(FromStartToWalking, SilentNetwork, true, 1000)->Iterations(1);

}  // namespace

// Which frames of a start are long, and in which stage: by the time that the game's own thread has worked, so that others
// on a busy machine don't count. DRAWN=1 draws them too.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string>
#include <thread>

#include "engine/base/loop.h"
#include "engine/picture/window.h"
#include "tests/support/own_time.h"
#include "tests/support/running_game.h"

using namespace game;

namespace {

constexpr double Long = 8;  // milliseconds here, which are 16 and more on a phone

double mark = 0;
std::array<double, static_cast<size_t>(Stage::Count)> spent;

template <Stage stage>
void End() {
  const double now = OwnTime();
  spent[static_cast<size_t>(stage)] += now - std::exchange(mark, now);
}
constexpr int Last = 1'000'000;
const Loop::Joined joined[] = {{Stage::Input, Last, &End<Stage::Input>},
                               {Stage::Physics, Last, &End<Stage::Physics>},
                               {Stage::Navigation, Last, &End<Stage::Navigation>},
                               {Stage::Started, Last, &End<Stage::Started>},
                               {Stage::Update, Last, &End<Stage::Update>},
                               {Stage::Waiting, Last, &End<Stage::Waiting>},
                               {Stage::Animation, Last, &End<Stage::Animation>},
                               {Stage::AfterAnimation, Last, &End<Stage::AfterAnimation>},
                               {Stage::LateUpdate, Last, &End<Stage::LateUpdate>},
                               {Stage::Layout, Last, &End<Stage::Layout>},
                               {Stage::Free, Last, &End<Stage::Free>},
                               {Stage::Draw, Last, &End<Stage::Draw>}};

// Runs a frame at the pace of a game, and tells of a long one.
double Measure(RunningGame& game, double at) {
  spent = {};
  const double start = mark = OwnTime();
  game.Frame(1 / 60.0);
  const double whole = OwnTime() - start;
  if (whole > Long) {
    std::string line = Format("{0:F2} s: {1:F1} ms", at, whole);
    for (const auto& [name, stage] : EnumNames(Stage{}))
      if (const double part = spent[static_cast<size_t>(stage)]; part > 1) line += Format(", {0} {1:F1}", name, part);
    std::fprintf(stderr, "%s\n", line.c_str());
  }
  std::this_thread::sleep_for(std::chrono::microseconds(static_cast<int>(std::max(16.0 - whole, 0.0) * 1000)));
  return whole;
}

void LongFrames(benchmark::State& state) {
  const bool isDrawn = std::getenv("DRAWN") != nullptr;
  RunningGame game;
  game.MeasureWork();
  if (isDrawn) Window::Open({.width = 540, .height = 1170, .shown = false});
  game.PlayAs(3);
  for (auto _ : state) {
    game.Quit();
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

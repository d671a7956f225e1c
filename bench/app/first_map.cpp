// Living on the first map, without drawing.
#include <benchmark/benchmark.h>

#include "tests/support/running_game.h"

using namespace game;

// Under 2 milliseconds.
static void FrameOfTheFirstMap(benchmark::State& state) {
  RunningGame game;
  game.PlayAs(3);
  game.Run(10);  // the rest of the map follows
  const char* keys[] = {"Up", "Down"};
  int frames = 0;
  for (auto _ : state) {
    if (frames % 200 == 0) Window::KeyChanged()({.key = keys[frames / 200 % 2], .pressed = true});
    game.Frame();
    if (++frames % 200 == 0) Window::KeyChanged()({.key = keys[(frames / 200 + 1) % 2], .pressed = false});
  }
}
BENCHMARK(FrameOfTheFirstMap)->Unit(benchmark::kMicrosecond);

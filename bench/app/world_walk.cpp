// Walking from map to map, without drawing: what the frames cost while the next one comes in, and what stays behind.
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <thread>

#include "engine/base/waiting.h"
#include "engine/picture/gpu.h"
#include "engine/sound/sound.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "tests/support/frame_meter.h"
#include "tests/support/running_game.h"
#include "world/ground.h"
#include "world/loading/map_scene_load_manager.h"

using namespace game;

namespace {

// A player who has opened all maps.
struct Wanderer : RunningGame {
  Wanderer() {
    MeasureWork();
    PlayAs(3, [](PlayerData& player) { player.MapStage = 3; });
    Run(12);  // the rest of the map follows
    Hero().Health->BeginInvincibility();
  }

  bool isAtPlay = false;  // frames come at the pace of a game, else as fast as they can

  // Along the middle of the world, over whatever stands there; the times of all frames in milliseconds. It stops early
  // when that scene has come.
  std::vector<double> Go(float from, float to, const char* awaited = "") {
    constexpr float Speed = 6;
    std::vector<double> times;
    const float step = Speed * static_cast<float>(FrameLength) * (to > from ? 1 : -1);
    for (float z = from; (to - z) * step > 0 && !MapSceneLoadManager::IsLoaded(awaited); z += step) {
      Vector3 place{0, 1, z};
      if (const auto ground = Ground::Below(place)) place.y = ground->HeightAt(place);
      PlayerInstance::Instance()->MovementController->TeleportTo(place);
      if (isAtPlay)
        std::this_thread::sleep_for(std::chrono::duration<double>(FrameLength));  // workers have that time, too
      else
        WaitForWorkers();
      times.push_back(MeasureFrame([this] { Frame(); }, Format("at {0:F0}", z), isAtPlay ? 2.5 : 1e9));
      if (z == from) times.clear();  // a jump
    }
    return times;
  }
};

double Median(std::vector<double> times) {
  std::ranges::nth_element(times, times.begin() + std::ssize(times) / 2);
  return times[times.size() / 2];
}

// What the process holds, in megabytes, once the heap has given back what it can.
double Memory() {
  malloc_trim(0);
  std::ifstream pages("/proc/self/statm");
  double all = 0, resident = 0;
  pages >> all >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

// What the game has asked for and not given back, in megabytes.
double HeapMemory() { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }

}  // namespace

// Northwards the second map comes in, and on the way back the first. "ratio": at most 2.
static void WalkingWhileAMapLoads(benchmark::State& state) {
  Wanderer wanderer;
  wanderer.Go(-20, 40);
  for (auto _ : state) {
    wanderer.isAtPlay = true;
    const std::vector<double> before = wanderer.Go(-10, 40);
    wanderer.Go(40, 45);
    std::vector<double> meanwhile = wanderer.Go(45, 110, "World_01_Biome_02_North");
    const bool secondCame = MapSceneLoadManager::IsLoaded("World_01_Biome_02_North");
    wanderer.isAtPlay = false;
    wanderer.Go(60, 250), wanderer.Go(250, 200);
    wanderer.isAtPlay = true;
    wanderer.Go(200, 195);
    const std::vector<double> back = wanderer.Go(195, 130, "World_01_Biome_01_North");
    meanwhile.insert(meanwhile.end(), back.begin(), back.end());
    if (!secondCame || !MapSceneLoadManager::IsLoaded("World_01_Biome_01_North"))
      state.SkipWithError("a map did not come");
    state.counters["seconds_each"] = static_cast<double>(meanwhile.size()) * wanderer.FrameLength / 2;
    state.counters["before_ms"] = Median(before);
    state.counters["meanwhile_ms"] = Median(meanwhile);
    state.counters["ratio"] = Median(meanwhile) / Median(before);
    state.counters["longest_before_ms"] = std::ranges::max(before);
    state.counters["longest_ms"] = std::ranges::max(meanwhile);
  }
}
BENCHMARK(WalkingWhileAMapLoads)->Iterations(1)->Unit(benchmark::kMillisecond);

// What the far maps are made of stays for the next visit, and then no more comes. "ratio" and "next_round": at most 1.1 and 1.02.
static void ThroughAllMapsAndBack(benchmark::State& state) {
  Wanderer wanderer;
  const float end = MapSceneLoadManager::Instance()->Maps().back().North - 20;
  wanderer.Go(-90, 40), wanderer.Go(40, -90), wanderer.Go(-90, 0);  // the first map alone
  const double first = Memory();
  for (auto _ : state) {
    wanderer.Go(0, end);
    state.counters["far_MB"] = Memory();
    wanderer.Go(end, -90);
    wanderer.Go(-90, 0);
    const double again = Memory();
    wanderer.Go(0, end), wanderer.Go(end, -90), wanderer.Go(-90, 0);
    state.counters["first_MB"] = first, state.counters["again_MB"] = again;
    state.counters["ratio"] = again / first, state.counters["next_round"] = Memory() / again;
  }
}
BENCHMARK(ThroughAllMapsAndBack)->Iterations(1)->Unit(benchmark::kMillisecond);

// The hero plays by itself, half an hour in each of the first two maps; a frame is drawn now and then. Heap and
// graphics together: at most 300, with the window's own pictures.
static void AnHourInTwoMaps(benchmark::State& state) {
  Wanderer wanderer;
  Window::Open({.width = 1080, .height = 2340, .shown = false});
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  Loudspeaker::Open();
  const auto look = [&] {
    Loop::SetDrawing(true);
    wanderer.Run(0.1);
    Loop::SetDrawing(false);
  };
  const auto note = [&](const std::string& when) {
    const double card = static_cast<double>(Gpu::Memory()) / 1e6;  // on the heap, too, without a real card
    state.counters[when + "_heap_MB"] = HeapMemory() - card, state.counters[when + "_graphics_MB"] = card;
  };
  for (auto _ : state) {
    look();
    note("0_start");
    for (const float middle : {0.0f, 230.0f}) {
      wanderer.Go(wanderer.Hero().Position().z, middle);
      AutoPlayManager::Instance()->StartAutoPlay(false);
      for (int minute = 0; minute < 30; ++minute) {
        wanderer.Run(60), look();
        Loudspeaker::Close(), Loudspeaker::Open();  // it plays no faster here, and music would pile up
      }
      note(middle == 0 ? "1_first" : "2_second");
    }
  }
  Loudspeaker::Close();
}
BENCHMARK(AnHourInTwoMaps)->Iterations(1)->Unit(benchmark::kMillisecond);

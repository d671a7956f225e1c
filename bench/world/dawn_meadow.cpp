// The first map: how long its scenes load, and what a frame of it costs while somebody walks through it, without
// drawing.
#include <benchmark/benchmark.h>

#include "culling/distance_culling_manager.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/space/character_mover.h"
#include "engine/space/navigation.h"
#include "tests/support/pack.h"
#include "world/ground.h"

using namespace game;

namespace {

Ref<CharacterMover> Prepare() {
  ResetRun();
  ContentFiles::SetFolders({"content", "tests/content"});
  Scene::Make("Bench")->Wake();
  const auto culling = Instantiate(Templates::Get("map_culling"));
  const auto walker = SceneObject::Make("Walker");
  walker->SetPosition({1, 1, -95});
  culling->Get<DistanceCullingManager>()->playerTransform = walker;
  Scenes::SetPriority(LoadingPriority::High);
  return walker->Add<CharacterMover>();
}

void LoadScene(const std::string& name) {
  const auto load = Scenes::Load(name);
  while (load->Progress() < 1) {
    // The workers finish before the frame that can use their results, so no frames are spent on
    // mere polling.
    WaitForWorkers();
    Loop::RunFrame(0.016);
  }
}

const char* const Parts[] = {"World_01_Biome_01", "World_01_Biome_01_South", "World_01_Biome_01_Middle",
                             "World_01_Biome_01_North"};

void Load(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    Prepare();
    // The parts before the measured one are loaded off the clock: with 2 as the argument, parts 0
    // and 1 are there already and just part 2 is timed.
    for (int i = 0; i < state.range(0); ++i) LoadScene(Parts[i]);
    state.ResumeTiming();
    LoadScene(Parts[state.range(0)]);
  }
  state.SetLabel(Parts[state.range(0)]);
}
// The range has to match the indexes of Parts.
BENCHMARK(Load)->DenseRange(0, 3)->Unit(benchmark::kMillisecond);

void Frame(benchmark::State& state) {
  const auto walker = Prepare();
  for (const char* part : Parts) LoadScene(part);
  // Comes after the parts, so that the mesh covers them.
  Navigation::BuildNow();
  for (int i = 0; i < 200; ++i) Loop::RunFrame(0.016);
  float turn = 0;
  for (auto _ : state) {
    // Turning 0.3 degrees a frame makes a full circle in 1200 frames, which with steps of 0.1 is
    // about 19 units in radius. The downward part keeps the walker on the ground.
    walker->Move(Quaternion::Euler(0, turn += 0.3f, 0) * Vector3{0, -0.1f, 0.1f});
    Loop::RunFrame(0.016);
  }
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

// Sixty hunters around prey that walks up and down on the ground, or on a ledge above it that nobody can reach.
void Hunt(benchmark::State& state, float height) {
  Prepare();
  for (const char* part : Parts) LoadScene(part);
  constexpr Vector3 Middle{4, 0, -84};
  const auto onGround = [](Vector3 place) { return Vector3{place.x, Ground::Below(place)->HeightAt(place), place.z}; };
  const auto ledge = SceneObject::Make("Ledge");
  ledge->SetLayer(Layers::Number("Map"));
  ledge->SetPosition(onGround(Middle) + Vector3::Up() * height);
  if (height > 0) ledge->Add<BoxCollider>()->SetSize({14, 1, 3});
  // Built after the ledge, so that its box is there when the mesh is made.
  Navigation::BuildNow();
  const auto prey = SceneObject::Make("Prey");
  Pack pack;
  while (pack.Size() < 60) {
    const Vector3 place = Middle + Vector3{Random::Between(-30.0f, 30.0f), 0, Random::Between(-12.0f, 30.0f)};
    // A place with no mesh within 1 unit is dropped and another one drawn, so the loop goes on
    // until 60 hunters stand.
    if (const auto onMesh = Navigation::Nearest(onGround(place), 1)) pack.Add(*onMesh, prey, false);
  }
  float way = 0;
  const auto frame = [&] {
    // Swings between 6 units left and right of the middle, within the ledge's width of 14; at 0.05
    // a frame, there and back takes 480 frames.
    const Vector3 place = Middle + Vector3::Right() * (PingPong(way += 0.05f, 12) - 6);
    prey->SetPosition(height > 0 ? Vector3{place.x, ledge->Position().y + 0.5f, place.z} : onGround(place));
    Loop::RunFrame(1 / 60.0);
  };
  // Gives the hunters ten seconds to gather before the timing.
  for (int i = 0; i < 600; ++i) frame();
  for (auto _ : state) frame();
}
void HuntInReach(benchmark::State& state) { Hunt(state, 0); }
void HuntBelowALedge(benchmark::State& state) { Hunt(state, 5); }
// A fixed number of frames gives both hunts the same stretch of game time, 20 seconds.
BENCHMARK(HuntInReach)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK(HuntBelowALedge)->Unit(benchmark::kMicrosecond)->Iterations(1200);  // at most twice HuntInReach

}  // namespace

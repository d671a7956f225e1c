// The first map: how long its scenes load, and what a frame of it costs while somebody walks through it, without
// drawing.
#include <benchmark/benchmark.h>

#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/space/character_mover.h"
#include "engine/space/navigation.h"
#include "world/culling/distance_culling_manager.h"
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
    for (int i = 0; i < state.range(0); ++i) LoadScene(Parts[i]);
    state.ResumeTiming();
    LoadScene(Parts[state.range(0)]);
  }
  state.SetLabel(Parts[state.range(0)]);
}
BENCHMARK(Load)->DenseRange(0, 3)->Unit(benchmark::kMillisecond);

void Frame(benchmark::State& state) {
  const auto walker = Prepare();
  for (const char* part : Parts) LoadScene(part);
  Navigation::BuildNow();
  for (int i = 0; i < 200; ++i) Loop::RunFrame(0.016);
  float turn = 0;
  for (auto _ : state) {
    walker->Move(Quaternion::Euler(0, turn += 0.3f, 0) * Vector3{0, -0.1f, 0.1f});
    Loop::RunFrame(0.016);
  }
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

}  // namespace

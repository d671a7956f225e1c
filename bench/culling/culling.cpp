// A frame of the world while the player stands still among 5,000 things that can be hidden: under a tenth of a
// millisecond.
#include <benchmark/benchmark.h>

#include "culling/culling_entities.h"
#include "culling/culling_grid.h"
#include "culling/distance_culling_manager.h"
#include "engine/base/life.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "engine/base/scene.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"

using namespace game;

template <class Backend>
static void StandStill(benchmark::State& state) {
  engine::ResetRun();
  const CullingSettings settings{.updateFrequency = 1};
  Backend backend(settings);
  std::vector<Ref<DistanceCullableObject>> all;
  for (int i = 0; i < 5000; ++i) {
    const auto object = SceneObject::Make("tree");
    object->SetPosition({Random::Between(-100.0f, 100.0f), 0, Random::Between(-100.0f, 100.0f)});
    all.push_back(object->Add<DistanceCullableObject>());
    backend.Add(*all.back());
  }
  const CullingPlayer player{};
  backend.Update(player);
  for (auto _ : state) backend.Update(player);
  for (const auto& object : all) backend.Remove(*object);
}
BENCHMARK(StandStill<CullingGrid>);
BENCHMARK(StandStill<CullingEntities>);

// What a hundred enemies of some thirty parts cost a frame, without drawing: near the player, and out of its sight.
// Those take at most a tenth.
static void Crowd(benchmark::State& state) {
  engine::ResetRun();
  engine::ContentFiles::SetFolders({"content", "tests/content"});
  Loop::SetDrawing(false);
  engine::Scene::Make("Bench")->Wake();
  const auto culling = engine::Instantiate(engine::Templates::Get("map_culling"))->Get<DistanceCullingManager>();
  culling->playerTransform = SceneObject::Make("player");
  const auto distance = static_cast<float>(state.range(0));
  for (int i = 0; i < 100; ++i) {
    const auto enemy = engine::Instantiate(engine::Templates::Get("figures/biped"));
    enemy->SetPosition({static_cast<float>(i % 10), 0, distance + static_cast<float>(i / 10)});
    const auto animator = enemy->Add<Animator>();
    animator->controller = AnimatorController::Load("enemy_biped");
    animator->SetFloat("vel", 1);
    enemy->Add<DistanceCullableObject>();
  }
  for (int i = 0; i < 10; ++i) Loop::RunFrame(0.016);
  for (auto _ : state) Loop::RunFrame(0.016);
}
BENCHMARK(Crowd)->Arg(20)->Arg(200)->Unit(benchmark::kMicrosecond);

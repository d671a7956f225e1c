// A frame of the world while the player stands still among 5,000 things that can be hidden: under a tenth of a
// millisecond.
#include <benchmark/benchmark.h>

#include "engine/base/life.h"
#include "engine/base/per_run.h"
#include "engine/base/random.h"
#include "world/culling/culling_entities.h"
#include "world/culling/culling_grid.h"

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

// Taking a pooled instance and giving it back, beside switching the same object on and off: at most twice as long.
#include <benchmark/benchmark.h>

#include "core/pool_extensions.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"

using namespace game;

namespace {

class Spark : public Component {
 public:
  void OnEnabled() override { ++shown; }
  void OnUpdate() override {}
  int shown = 0;
};

// An effect as the game has them: a few parts, each with something that moves.
Ref<Spark> MakeEffect() {
  const auto root = SceneObject::Make("effect");
  for (int i = 0; i < 4; ++i) SceneObject::Make("part", root)->Add<Spark>();
  const auto effect = root->Add<Spark>();
  root->SetActive(false);
  return effect;
}

}  // namespace
COMPONENT(Spark)

static void SwitchOnAndOff(benchmark::State& state) {
  const auto effect = MakeEffect();
  for (auto _ : state) {
    effect->Owner().SetActive(true);
    effect->Owner().SetActive(false);
  }
  ResetRun();
}
BENCHMARK(SwitchOnAndOff);

static void TakeAndGiveBack(benchmark::State& state) {
  const auto original = MakeEffect();
  PoolExtensions::PrespawnObjectToPool(original, 20);
  for (auto _ : state) PoolExtensions::ReturnToPool(PoolExtensions::GetFromPool(original, true));
  ResetRun();
}
BENCHMARK(TakeAndGiveBack);

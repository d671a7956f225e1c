// An enemy that comes out of its pool and goes back, beside switching its body on and off: at most four times as long.
#include <benchmark/benchmark.h>

#include "config/config_holder.h"
#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "engine/content/templates.h"
#include "tests/support/stepped_game.h"

using namespace game;

static void SwitchOnAndOff(benchmark::State& state) {
  SteppedGame game;
  const auto body = Instantiate(Templates::Get("enemies/slime"));
  for (auto _ : state) {
    body->SetActive(false);
    body->SetActive(true);
  }
}
BENCHMARK(SwitchOnAndOff)->Unit(benchmark::kMicrosecond);

static void ComeAndGo(benchmark::State& state) {
  SteppedGame game;
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  const EnemyData* const slime = config->GetConfig(1);
  for (auto _ : state) {
    const auto enemy = PoolExtensions::GetFromPool<EnemyBase>(Templates::Get("enemies/slime"), true);
    enemy->PrepareForSpawn(nullptr, {1, 0, 1}, {});
    enemy->InitData(slime, {});
    PoolExtensions::ReturnToPool(enemy);
  }
}
BENCHMARK(ComeAndGo)->Unit(benchmark::kMicrosecond);

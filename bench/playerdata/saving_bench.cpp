// What saves cost the main thread: a player with 2,000 items, and everything that a save does in the frames after it.
#include <benchmark/benchmark.h>

#include "playerdata/equipment/data_manager_equipment.h"
#include "tests/support/player_game.h"

using namespace game;

// The argument is how often the record is saved in one frame. Eleven times should cost little more than once.
static void SaveData(benchmark::State& state) {
  PlayerGame game;
  game.Servers().On("api/player/save", {});
  game.Player().AccountId = "known";
  for (int i = 0; i < 1000; ++i) {
    DataManager::TryOwnWeapon(111, "test");
    DataManager::TryOwnArmor(201, "test");
  }
  game.Run(1);
  for (auto _ : state) {
    for (int64_t i = 0; i < state.range(0); ++i) DataManager::SaveData();
    for (int frame = 0; frame < 6; ++frame) {
      game.Frame();
      state.PauseTiming();
      WaitForWorkers();
      state.ResumeTiming();
    }
    state.PauseTiming();
    if (game.Sent().size() != 1) state.SkipWithError("one save should reach the server");
    state.ResumeTiming();
  }
}
BENCHMARK(SaveData)->Arg(1)->Arg(11)->Unit(benchmark::kMicrosecond);

static void FindOwnedItem(benchmark::State& state) {
  PlayerGame game;
  for (int i = 0; i < 2000; ++i) DataManager::TryOwnArmor(201, "test");
  const std::string id = DataManager::GetOwnedEquipments()[1000]->InstanceID;
  for (auto _ : state) benchmark::DoNotOptimize(DataManager::GetOwnedEquipment(id));
}
BENCHMARK(FindOwnedItem);

// What it costs the main thread to write the player's record to the disk at once, and to read it at the start.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/device/files.h"
#include "save/equipment_instance_factory.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "tests/support/filled_record.h"
#include "tests/support/stepped_engine.h"

using namespace game;

namespace {

struct Disk {
  // Stands first so that it is up before the record is made and goes after it.
  SteppedEngine engine;
  std::filesystem::path folder = std::filesystem::temp_directory_path() / "lumenfell_disk_bench";
  Saved<PlayerData> player = Filler(20).Make<PlayerData>();
  Disk() {
    Files::SetFolder(folder);
    // Two hundred weapons with ids 100 to 299 come on top of what Filler made.
    for (int i = 0; i < 200; ++i) player->OwnedWeapons.push_back(EquipmentInstanceFactory::CreateWeapon(100 + i));
  }
  // Takes the folder setting back before the folder itself is deleted.
  ~Disk() {
    Files::SetFolder({});
    std::filesystem::remove_all(folder);
  }
};

void WriteToDisk(benchmark::State& state) {
  const Disk disk;
  for (auto _ : state)
    if (!LocalDatabaseManager::TryCachePlayerData(disk.player)) state.SkipWithError("not written");
}
void ReadFromDisk(benchmark::State& state) {
  const Disk disk;
  // The record is written before the timed loop starts, so the loop measures reading alone.
  for (int i = 0; i < 2; ++i) LocalDatabaseManager::TryCachePlayerData(disk.player);
  for (auto _ : state) benchmark::DoNotOptimize(LocalDatabaseManager::LoadPlayerData());
}

}  // namespace

BENCHMARK(WriteToDisk)->Unit(benchmark::kMicrosecond);
BENCHMARK(ReadFromDisk)->Unit(benchmark::kMicrosecond);

// Reading all balance that the game has, against the bare parse of the same bytes; and finding a record by its
// identifier.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "config/remote_config_manager.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/content/address.h"
#include "tests/support/test_config.h"

using namespace game;

namespace {

// Compares what the game's own reading costs with the bare parse, both on one JSON text. That text
// is made on the first call, by loading the config files and writing their records out again, and
// is then kept for the whole process. So the benchmarks that parse, read, apply or look up work on
// the same records, and only LoadAllFiles goes back to the files.
const std::string& AllRecords() {
  static const std::string text = [] {
    ConfigHolder config;
    static_cast<ConfigAssets&>(config) = ConfigAssets::Load();
    return ToJson(config.GetRecords());
  }();
  return text;
}

void ParseOnly(benchmark::State& state) {
  // The parser needs spare bytes behind the text, so it gets a padded copy, made before the
  // timing.
  const simdjson::padded_string text(AllRecords());
  simdjson::dom::parser parser;
  for (auto _ : state) benchmark::DoNotOptimize(parser.parse(text).error());
  state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(text.size()));
}
BENCHMARK(ParseOnly)->Unit(benchmark::kMicrosecond);

void ReadAllRecords(benchmark::State& state) {
  for (auto _ : state) {
    // The optional lets the records be destroyed at a chosen moment, while the clock stands.
    std::optional<GameConfigWrapper> records(FromJson<GameConfigWrapper>(AllRecords()));
    state.PauseTiming();  // the records stay in the game
    records.reset();
    state.ResumeTiming();
  }
  state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(AllRecords().size()));
}
BENCHMARK(ReadAllRecords)->Unit(benchmark::kMicrosecond);

// With all its rules checked: this happens at the start, on the main thread.
void TakeADocument(benchmark::State& state) {
  // The holder has to exist before the loop, since only applying the document is timed.
  SceneObject::Make("config")->Add<ConfigHolder>();
  for (auto _ : state)
    if (!RemoteConfigManager::ApplyRemoteConfig(AllRecords())) state.SkipWithError("refused");
  ResetRun();
}
BENCHMARK(TakeADocument)->Unit(benchmark::kMicrosecond)->Iterations(30);

void LoadAllFiles(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(ConfigAssets::Load());
}
BENCHMARK(LoadAllFiles)->Unit(benchmark::kMicrosecond);

void FindAWeapon(benchmark::State& state) {
  // The config is built once, outside the loop, so a round is a single lookup.
  const auto config = MakeConfig(AllRecords());
  for (auto _ : state) benchmark::DoNotOptimize(config->GetWeaponConfig(446));
  ResetRun();
}
BENCHMARK(FindAWeapon);

void FindAnEnemy(benchmark::State& state) {
  const auto config = MakeConfig(AllRecords());
  for (auto _ : state) benchmark::DoNotOptimize(config->GetConfig(20));
  ResetRun();
}
BENCHMARK(FindAnEnemy);

}  // namespace

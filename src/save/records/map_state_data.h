// What the world remembers between runs. It stays on the device. Keys are the regions where enemies spawn, a list has
// one entry for each enemy of the region's group, times are ticks of 100 ns since 0001-01-01.
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct MapStateData {
  SavedMap<int, SavedList<int64_t>> RegionEnemyCooldowns = Empty;   // an older form of RegionRespawnTicks, only read
  SavedMap<int, int> RegionDailySpawnCounts = Empty;                // enemies used up since the last daily reset
  int64_t DailySpawnResetDateTicks = 0;                             // the midnight that began the counted day
  SavedMap<int, SavedList<int>> RegionActiveRewardIndices = Empty;  // the reward shown with each enemy; -1: not chosen
  SavedMap<int, SavedList<int64_t>> RegionRespawnTicks = Empty;     // 0: not waiting
  DESCRIBE(MapStateData, RegionEnemyCooldowns, RegionDailySpawnCounts, DailySpawnResetDateTicks,
           RegionActiveRewardIndices, RegionRespawnTicks)
};

// Enemies that appear only once, as long as they are hurt and alive.
struct OneTimeEnemyState {
  bool IsDead = false;
  float CurrentHealth = 0;
  DESCRIBE(OneTimeEnemyState, IsDead, CurrentHealth)
};

struct OneTimeEnemySaveData {
  SavedMap<int, Saved<OneTimeEnemyState>> States = Empty;
  DESCRIBE(OneTimeEnemySaveData, States)
};

}  // namespace game

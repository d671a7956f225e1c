/*
 * Tells from the entries and the record of kills whether a region is empty, and until when.
 */
#include "enemies/spawning/spawn_region.h"

#include <algorithm>

#include "playerdata/data_manager_progress.h"

namespace game {

bool SpawnRegion::IsLost() const {
  return point.spawnRule == SpawnPointRule::OneTimeOnly && DataManager::IsOneTimeOnlyKilled(key);
}

std::optional<int64_t> SpawnRegion::EmptyUntil(int64_t now) const {
  const bool isEmpty = std::ranges::all_of(entries, [now](const auto& entry) { return entry.IsAway(now); });
  // all_of also holds for an empty list, so a region without entries needs its own test before
  // min.
  if (!isEmpty || entries.empty()) return {};
  return std::ranges::min(entries, {}, &EnemyRespawnEntry::targetTicks).targetTicks;
}

}  // namespace game

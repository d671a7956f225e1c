/*
 * Keeps the state of the regions in the records of DataManager and asks for a save when something
 * in them changes. The getters of the records give a default (0, -1 or none) where a record or an
 * entry is absent, and the setters first compare with that answer, so writing the same value again
 * causes no save. CleanUp takes over the old cooldowns and then drops what is over. Respawn times
 * and daily counts rest on the time that GetCurrentTicks gives.
 */
#include "enemies/spawning/region_state.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_time.h"
#include "save/records/map_state_data.h"

namespace game {
namespace {

using RespawnTicks = SavedList<int64_t>;
constexpr int64_t TicksPerDay = DataManager::SecondsPerDay * TicksPerSecond;

// The player's record goes along: the world must not remember more of a fight than the player has of it.
void MarkMapStateDirty() { DataManager::SavePlayerDataByCooldown(); }

// What is kept for one place of a region; `none` when nothing is.
template <class T>
T ValueAt(const SavedMap<int, SavedList<T>>& regions, int key, int place, T none) {
  // A list reaches only as far as the highest place written so far, so a place behind its end
  // counts as `none`.
  const auto region = regions.find(key);
  const bool isKept = region != regions.end() && static_cast<size_t>(place) < region->second.size();
  return isKept ? region->second[static_cast<size_t>(place)] : none;
}
template <class T>
SavedList<T>& PutAt(SavedMap<int, SavedList<T>>& regions, int key, int place, T value, T none) {
  SavedList<T>& region = regions[key];
  // Places skipped on the way are filled with `none`: writing place 2 of a new region gives none,
  // none, value. A list that is long enough keeps its length.
  if (region.size() <= static_cast<size_t>(place)) region.resize(static_cast<size_t>(place) + 1, none);
  region[static_cast<size_t>(place)] = value;
  return region;
}

bool IsWaiting(const RespawnTicks& region, int64_t now) {
  return std::ranges::any_of(region, [now](int64_t ticks) { return ticks > now; });
}

template <class Map, class Condition>
size_t EraseIf(Map& map, Condition condition) {
  return std::erase_if(static_cast<typename Map::Plain&>(map), condition);
}

// ---- older forms ----

// Dates stand as they are. A small number is an amount of seconds from now on.
int64_t TicksOfLegacyCooldown(int64_t cooldown, int64_t now) {
  constexpr int64_t LastTickOf2019 = 637'134'335'999'999'999, LastTickOfAll = 3'155'378'975'999'999'999;
  if (cooldown > LastTickOf2019) return cooldown;
  // The limit is divided, rather than the cooldown multiplied, so nothing overflows before it is
  // checked. A cooldown of 90 becomes now + 90 * TicksPerSecond; zero, a negative number or one
  // that would pass the last tick gives 0, which means that nobody is away.
  const bool isPossible = cooldown > 0 && cooldown <= (LastTickOfAll - now) / TicksPerSecond;
  return isPossible ? now + cooldown * TicksPerSecond : 0;
}

void MigrateLegacyCooldownsToRespawnTicks(MapStateData& state, int64_t now) {
  for (const auto& [key, cooldowns] : state.RegionEnemyCooldowns)
    for (size_t place = 0; place < cooldowns.size(); ++place) {
      const int number = static_cast<int>(place);
      const int64_t ticks = TicksOfLegacyCooldown(cooldowns[place], now);
      // Only a time that is still ahead and later than the stored one is taken, so an old record
      // can't shorten a newer one. SetRespawnTicks writes to another map than the one being
      // walked, so the loop stays valid.
      if (ticks > now && ticks > RegionState::GetRespawnTicks(key, number))
        RegionState::SetRespawnTicks(key, number, ticks);
    }
  if (state.RegionEnemyCooldowns.empty()) return;
  // If the old map stayed, its amounts of seconds would be counted anew from the start of the next
  // run.
  state.RegionEnemyCooldowns.clear();
  MarkMapStateDirty();
}

void CleanExpiredOneTimeEnemyStates(OneTimeEnemySaveData& enemies) {
  // What stays is an enemy with health left that is dead neither by its own state nor by the kill
  // record. A null state goes as well.
  const auto isOver = [](const auto& entry) {
    const auto& [key, state] = entry;
    return !state || state->IsDead || state->CurrentHealth <= 0 || DataManager::IsOneTimeOnlyKilled(key);
  };
  if (EraseIf(enemies.States, isOver) > 0) MarkMapStateDirty();
}

}  // namespace

// ---- time ----

// By the phone's clock as it was when the run began: who sets it ahead while he plays brings nobody back.
static int64_t TicksOfPhone() {
  // First asked after 60 seconds of play, it stores the clock less those 60 seconds. From then on
  // the clock isn't read again in this run, and only RealNow moves the result.
  static PerRun<std::optional<int64_t>> beginning;
  const auto played = static_cast<int64_t>(Time::RealNow() * TicksPerSecond);
  if (!*beginning) *beginning = Clock::UtcTicks() - played;
  return **beginning + played;
}
int64_t RegionState::GetCurrentTicks() {
  int64_t epoch;
  // The server counts seconds since 1970. They are moved to the scale of the Clock, so that both
  // sources can be compared with stored ticks.
  return DataManager::TryGetCurrentServerEpoch(epoch) ? UnixEpochTicks + epoch * TicksPerSecond : TicksOfPhone();
}
static int64_t GetMidnightTicks() {
  const int64_t now = RegionState::GetCurrentTicks();
  // Ticks count from a midnight, so the remainder of a day is the time since the last one, in UTC.
  return now - now % TicksPerDay;
}
int64_t RegionState::GetNextMidnightTicks() { return GetMidnightTicks() + TicksPerDay; }

// ---- who is away ----

int64_t RegionState::GetRespawnTicks(int key, int place) {
  return DataManager::MapStateData ? ValueAt<int64_t>(DataManager::MapStateData->RegionRespawnTicks, key, place, 0) : 0;
}

void RegionState::SetRespawnTicks(int key, int place, int64_t ticks) {
  // An absent entry reads as 0, so setting 0 where nothing is kept ends here and creates no list.
  if (!DataManager::MapStateData || GetRespawnTicks(key, place) == ticks) return;
  auto& regions = DataManager::MapStateData->RegionRespawnTicks;
  // Asked with 0 in place of the present time, IsWaiting tells whether any place still holds a
  // time. A region with nothing but zeros is dropped.
  if (!IsWaiting(PutAt<int64_t>(regions, key, place, ticks, 0), 0)) regions.erase(key);
  MarkMapStateDirty();
}

void RegionState::ClearRespawnTicks(int key) {
  if (DataManager::MapStateData && DataManager::MapStateData->RegionRespawnTicks.erase(key)) MarkMapStateDirty();
}

// ---- how many are gone today ----

// Counts of another day are over, also of one that a wrong clock has brought.
static bool AreOfToday(const MapStateData& state) { return state.DailySpawnResetDateTicks == GetMidnightTicks(); }

int RegionState::GetDailyCount(int key) {
  // Counts of another day read as 0 but stay in the record until the next increment clears them.
  if (!DataManager::MapStateData || !AreOfToday(*DataManager::MapStateData)) return 0;
  const auto& counts = DataManager::MapStateData->RegionDailySpawnCounts;
  const auto found = counts.find(key);
  return found == counts.end() ? 0 : found->second;
}

void RegionState::IncrementDailySpawnCount(int key) {
  if (!DataManager::MapStateData) return;
  MapStateData& state = *DataManager::MapStateData;
  // This has to come before the date is set, or the counts of another day would pass for today's.
  if (!AreOfToday(state)) state.RegionDailySpawnCounts.clear();
  state.DailySpawnResetDateTicks = GetMidnightTicks();
  ++state.RegionDailySpawnCounts[key];
  MarkMapStateDirty();
}

// ---- rewards of bosses ----

int RegionState::GetActiveReward(int key, int place) {
  return DataManager::MapStateData ? ValueAt(DataManager::MapStateData->RegionActiveRewardIndices, key, place, -1) : -1;
}

void RegionState::SetActiveReward(int key, int place, int index) {
  if (!DataManager::MapStateData || GetActiveReward(key, place) == index) return;
  PutAt(DataManager::MapStateData->RegionActiveRewardIndices, key, place, index, -1);
  MarkMapStateDirty();
}

// ---- enemies that live only once ----

std::optional<float> RegionState::GetOneTimeHealth(int key) {
  if (!DataManager::OneTimeEnemySaveData) return {};
  const auto& states = DataManager::OneTimeEnemySaveData->States;
  const auto found = states.find(key);
  // A missing entry, a null state, a dead enemy and health of 0 or less all end in none.
  const bool isHurt = found != states.end() && found->second && !found->second->IsDead;
  return isHurt && found->second->CurrentHealth > 0 ? std::optional(found->second->CurrentHealth) : std::nullopt;
}

void RegionState::SetOneTimeHealth(int key, std::optional<float> health) {
  if (!DataManager::OneTimeEnemySaveData || GetOneTimeHealth(key) == health) return;
  if (health)
    DataManager::OneTimeEnemySaveData->States[key] = OneTimeEnemyState{.CurrentHealth = *health};
  else
    DataManager::OneTimeEnemySaveData->States.erase(key);
  MarkMapStateDirty();
}

void RegionState::CleanUp() {
  const int64_t now = GetCurrentTicks();
  DataManager::CleanExpiredBossRespawnCooldowns(now);
  if (DataManager::MapStateData) {
    MapStateData& state = *DataManager::MapStateData;
    MigrateLegacyCooldownsToRespawnTicks(state, now);
    // A region goes only when none of its places waits. With ends at 50 and 900 and now at 100 the
    // whole list stays, since a place is found by its position in it.
    const auto isOver = [now](const auto& region) { return !IsWaiting(region.second, now); };
    if (EraseIf(state.RegionRespawnTicks, isOver) > 0) MarkMapStateDirty();
  }
  if (DataManager::OneTimeEnemySaveData) CleanExpiredOneTimeEnemyStates(*DataManager::OneTimeEnemySaveData);
}

}  // namespace game

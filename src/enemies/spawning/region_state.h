// What the world remembers of its regions from one run to the next: whose enemies are away and until when, how many
// fell today, and which reward each boss holds. It lies in the records of DataManager, and a change is saved by itself.
//
// The places of a region are numbered from 0. Times are ticks, as of the Clock.
#pragma once
#include <cstdint>
#include <optional>

#include "core/prelude.h"

namespace game::RegionState {

constexpr int RegionsPerMap = 10000;
constexpr int CompositeRegionKey(int mapId, int regionId) { return mapId * RegionsPerMap + regionId; }

// ---- time: the server's, else this device's ----
int64_t GetCurrentTicks();
int64_t GetNextMidnightTicks();

// ---- until when an enemy is away; 0: it isn't ----
int64_t GetRespawnTicks(int key, int place);
void SetRespawnTicks(int key, int place, int64_t ticks);
void ClearRespawnTicks(int key);  // of all places

// ---- how many enemies of a region are gone since midnight ----
int GetDailyCount(int key);
void IncrementDailySpawnCount(int key);

// ---- the reward of a place's next enemy, by its number in the region's list; -1: none chosen yet ----
int GetActiveReward(int key, int place);
void SetActiveReward(int key, int place, int index);

// ---- the health of an enemy that lives only once; none: it is whole ----
std::optional<float> GetOneTimeHealth(int key);
void SetOneTimeHealth(int key, std::optional<float> health);

void CleanUp();  // at the start of a run: what is over goes, and older forms are taken over

}  // namespace game::RegionState

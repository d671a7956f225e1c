// How far the player has come: maps, and enemies that are killed once and for all.
// Nothing in the game calls GetCurrentBiome yet.
#pragma once
#include <cstdint>

#include "core/prelude.h"

namespace game::DataManager {

// ---- maps: the highest one reached is also the player's level, and the biome ----
int GetCurrentLevel();  // 1 without a player
void SetCurrentLevel(int level);
int GetCurrentBiome();
void SetCurrentBiome(int biomeId);
void UnlockMap(int mapId);  // does nothing for one that was reached before

// ---- kills ----
void RegisterBossKilled(int bossId);  // tells OnBossFirstKill the first time
bool IsBossKilled(int bossId);
void RegisterOneTimeOnlyKill(int regionId);  // of a region whose enemy never comes back
bool IsOneTimeOnlyKilled(int regionId);

// ---- when enemies come back, by region; ticks of 100 ns since 0001-01-01 ----
// Of these enemies it is part of the player's save, so that installing the game anew brings none back early.
bool IsEnemyIdSaveToServer(int enemyId);
void SetBossRespawnCooldown(int regionId, int64_t targetTicks);  // below 1: it may come back now
int64_t GetBossRespawnCooldown(int regionId);                    // 0 when it may
void CleanExpiredBossRespawnCooldowns(int64_t currentTicks);

}  // namespace game::DataManager

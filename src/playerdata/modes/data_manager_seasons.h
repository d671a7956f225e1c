// When the seasons of the boss raid and of the arena run. Their calendars are configuration, so the same for everybody.
// Season numbers begin at 1 and go on when a calendar begins again; 0 means that there is none.
//
//   int64_t seconds;
//   if (DataManager::IsArenaSeasonWaiting(seconds)) return ShowNextSeasonIn(seconds);
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/prelude.h"

namespace game {

struct ArenaSeason;
struct BossRaidSeason;

namespace DataManager {

int GetCurrentBossRaidSeasonNumber(), GetCurrentArenaSeasonNumber();

// The season, or in a break the one before it; none before the first. With the seconds that the season or the break
// still lasts.
const BossRaidSeason* GetCurrentBossRaidSeason();
const BossRaidSeason* GetCurrentBossRaidSeason(int64_t& remainingSeconds, bool& isBreakPeriod);
const ArenaSeason* GetCurrentArenaSeason();
const ArenaSeason* GetCurrentArenaSeason(int64_t& remainingSeconds, bool& isBreakPeriod);

// Whether the next season is still to begin, and in how many seconds.
bool IsBossRaidSeasonWaiting(int64_t&remainingSeconds), IsArenaSeasonWaiting(int64_t&remainingSeconds);
std::optional<int64_t> GetBossRaidNextSeasonStartEpoch();  // none while a season runs

// "yyyy-MM-dd", as the game's server names the day; empty without such a season.
std::string GetArenaSeasonLastDayDateString(int seasonNumber);

}  // namespace DataManager
}  // namespace game

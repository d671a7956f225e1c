/*
 * Answers questions about seasons by placing the time of SeasonClock in the configured calendar.
 * RaidNow and ArenaNow work that out anew with each call, and nothing is remembered here. Two
 * calls in a row may therefore fall on either side of a season's end; the overloads with out
 * parameters take all their answers from one moment. The seasons they return are pointers into the
 * configuration, not copies.
 */
#include "playerdata/modes/data_manager_seasons.h"

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "config/records/boss_raid.h"
#include "engine/base/format.h"
#include "engine/base/time.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/season_calendar.h"

namespace game {

// The variable has no value until the call succeeds, so it is read only then.
int64_t SeasonClock() {
  int64_t now;
  return DataManager::TryGetCurrentServerEpoch(now) ? now : Clock::UtcSeconds();
}

namespace {

// Null where the configuration has none.
const BossRaidSeasonConfig* RaidCalendar() {
  const BossRaidSystemConfig* config = Config().GetBossRaidSystemConfig();
  // Null is a valid answer: SeasonAt turns it into a moment with number 0 and no season.
  return config && config->SeasonConfig ? &*config->SeasonConfig : nullptr;
}
const ArenaSeasonConfig* ArenaCalendar() {
  const ArenaSystemConfig* config = Config().GetArenaSystemConfig();
  return config && config->SeasonConfig ? &*config->SeasonConfig : nullptr;
}

SeasonMoment<BossRaidSeason> RaidNow() { return SeasonAt(RaidCalendar(), SeasonClock()); }
SeasonMoment<ArenaSeason> ArenaNow() { return SeasonAt(ArenaCalendar(), SeasonClock()); }

// Null doesn't mean that the out parameters are empty: before the first season they hold the
// seconds until it starts, and a break.
template <class Season>
const Season* Tell(const SeasonMoment<Season>& moment, int64_t& remainingSeconds, bool& isBreakPeriod) {
  remainingSeconds = moment.RemainingSeconds;
  isBreakPeriod = moment.IsBreak;
  return moment.Current;
}

template <class Season>
bool TellWaiting(const SeasonMoment<Season>& moment, int64_t& remainingSeconds) {
  // The break behind the last season of a calendar that doesn't begin again isn't waiting, so it
  // gives 0 here although Tell reports its remaining seconds.
  remainingSeconds = moment.IsWaiting ? moment.RemainingSeconds : 0;
  return moment.IsWaiting;
}

}  // namespace

int DataManager::GetCurrentBossRaidSeasonNumber() { return RaidNow().Number; }
const BossRaidSeason* DataManager::GetCurrentBossRaidSeason() { return RaidNow().Current; }
const BossRaidSeason* DataManager::GetCurrentBossRaidSeason(int64_t& remainingSeconds, bool& isBreakPeriod) {
  return Tell(RaidNow(), remainingSeconds, isBreakPeriod);
}
bool DataManager::IsBossRaidSeasonWaiting(int64_t& remainingSeconds) {
  return TellWaiting(RaidNow(), remainingSeconds);
}

std::optional<int64_t> DataManager::GetBossRaidNextSeasonStartEpoch() {
  int64_t remaining;
  return IsBossRaidSeasonWaiting(remaining) ? std::optional(SeasonClock() + remaining) : std::nullopt;
}

int DataManager::GetCurrentArenaSeasonNumber() { return ArenaNow().Number; }
const ArenaSeason* DataManager::GetCurrentArenaSeason() { return ArenaNow().Current; }
const ArenaSeason* DataManager::GetCurrentArenaSeason(int64_t& remainingSeconds, bool& isBreakPeriod) {
  return Tell(ArenaNow(), remainingSeconds, isBreakPeriod);
}
bool DataManager::IsArenaSeasonWaiting(int64_t& remainingSeconds) { return TellWaiting(ArenaNow(), remainingSeconds); }

std::string DataManager::GetArenaSeasonLastDayDateString(int seasonNumber) {
  const ArenaSeasonConfig* calendar = ArenaCalendar();
  if (!calendar || seasonNumber < 1 || calendar->Seasons.empty() || CycleLength(*calendar) <= 0) return {};
  const auto count = static_cast<int>(calendar->Seasons.size());
  // With three seasons, number 8 gives 7 / 3 = 2 full passes and place 7 % 3 = 1, the second
  // season of the third pass.
  const int cycles = (seasonNumber - 1) / count, place = (seasonNumber - 1) % count;
  int64_t start = calendar->FirstSeasonStartEpoch + CycleLength(*calendar) * cycles;
  for (int i = 0; i < place; ++i) start += SlotLength(calendar->Seasons[i]);
  // Start plus duration is already the first second after the season. Without the -1, a season
  // that ends at midnight would be dated a day late.
  const int64_t lastSecond = start + calendar->Seasons[place].Duration - 1;
  return Format("{0:yyyy-MM-dd}", Moment{UnixEpochTicks + lastSecond * TicksPerSecond});
}

}  // namespace game

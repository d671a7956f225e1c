// Where a moment lies in a calendar of seasons, as the boss raid and the arena have them: seasons follow one another
// from the first one's start, each with a break behind it. Some calendars begin again after the last one, for ever.
#pragma once
#include <algorithm>
#include <cstdint>

#include "core/prelude.h"

namespace game {

template <class Season>
struct SeasonMoment {
  int Number = 0;                   // from 1, counting on when the calendar begins again; 0: there is no season
  const Season* Current = nullptr;  // in a break the season before it
  bool IsBreak = false;             // also before the first season
  int64_t RemainingSeconds = 0;     // of the season, or of the break
  bool IsWaiting = false;           // in a break with a season behind it
};

template <class Season>
int64_t SlotLength(const Season& season) {
  return int64_t{season.Duration} + season.GapToNextSeason;
}

// Of one pass through all seasons.
template <class Calendar>
int64_t CycleLength(const Calendar& calendar) {
  int64_t length = 0;
  for (const auto& season : calendar.Seasons) length += SlotLength(season);
  return length;
}

// The seasons' clock: game time, or the device's as long as that is unknown. The device's may be wrong, so nothing is
// ever cleared by it.
int64_t SeasonClock();

// `calendar` may be null.
template <class Calendar>
auto SeasonAt(const Calendar* calendar, int64_t now) {
  using Season = typename decltype(calendar->Seasons)::value_type;
  SeasonMoment<Season> moment;
  if (!calendar || calendar->Seasons.empty()) return moment;
  const int64_t elapsed = now - calendar->FirstSeasonStartEpoch, cycle = CycleLength(*calendar);
  if (elapsed < 0) {
    moment.IsBreak = moment.IsWaiting = true;
    moment.RemainingSeconds = -elapsed;
    return moment;
  }
  if (cycle <= 0) return moment;

  // A calendar that is over stays in its last second.
  const int64_t position = calendar->LoopSeasons ? elapsed % cycle : std::min(elapsed, cycle - 1);
  const int64_t cycles = calendar->LoopSeasons ? elapsed / cycle : 0;
  const auto count = static_cast<int64_t>(calendar->Seasons.size());
  moment.Number = static_cast<int>(count * cycles + 1);
  int64_t start = 0;
  for (const Season& season : calendar->Seasons) {
    const int64_t end = start + season.Duration, next = start + SlotLength(season);
    if (start <= position && position < next) {
      const bool isLast = &season == &calendar->Seasons.back();
      moment.Number += static_cast<int>(&season - calendar->Seasons.data());
      moment.Current = &season;
      moment.IsBreak = position >= end;
      moment.RemainingSeconds = (moment.IsBreak ? next : end) - position;
      moment.IsWaiting = moment.IsBreak && (calendar->LoopSeasons || !isLast);
      break;
    }
    start = next;
  }
  return moment;
}

}  // namespace game

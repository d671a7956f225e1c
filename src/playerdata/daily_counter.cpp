/*
 * Keeps a count beside the index of the day it belongs to, both in the preferences, so that a
 * count from another day reads as 0 without being erased.
 */
#include "playerdata/daily_counter.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"

namespace game {
namespace {

int64_t DayThatCounts() {
  int64_t today;
  return DataManager::TryGetToday(today) ? today : DataManager::GetDayIndex(Clock::UtcSeconds());
}

}  // namespace

int DailyCounter::Today() const {
  return Preferences::GetInt(dayKey_) == DayThatCounts() ? Preferences::GetInt(countKey_) : 0;
}

void DailyCounter::Increment() const {
  // Read before the day index is overwritten below: after that, yesterday's count would pass for
  // one of today.
  const int count = Today() + 1;
  Preferences::SetInt(dayKey_, static_cast<int32_t>(DayThatCounts()));
  Preferences::SetInt(countKey_, count);
  Start(DataManager::SavePlayerDataImmediately());  // together with what was claimed or bought
}

int DailyCounter::Remaining(int limit) const { return limit < 1 ? Unlimited : std::max(limit - Today(), 0); }

}  // namespace game

#include "playerdata/daily_counter.h"

#include <algorithm>

#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"

namespace game {

int DailyCounter::Today() const {
  int64_t today;
  return DataManager::TryGetToday(today) && Preferences::GetInt(dayKey_) == today ? Preferences::GetInt(countKey_) : 0;
}

void DailyCounter::Increment() const {
  int64_t today;
  if (!DataManager::TryGetToday(today)) return;
  const int count = Today() + 1;
  Preferences::SetInt(dayKey_, static_cast<int32_t>(today));
  Preferences::SetInt(countKey_, count);
  Start(DataManager::SavePlayerDataImmediately());  // together with what was claimed or bought
}

int DailyCounter::Remaining(int limit) const { return limit < 1 ? Unlimited : std::max(limit - Today(), 0); }

}  // namespace game

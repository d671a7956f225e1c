/*
 * Keeps view counts by type, a count for the day and a short history of types. Both records share
 * one helper for the history. The daily methods first drop a count from another UTC day, so even
 * reading it can change the record.
 */
#include "save/records/popup_stat_save_data.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/time.h"

namespace game {

static void Remember(SavedList<int>& history, int type, int windowSize) {
  history.push_back(type);
  // A negative window counts as 0 and empties the list; with 3 kept, a fourth entry pushes out the
  // oldest.
  const size_t kept = static_cast<size_t>(std::max(windowSize, 0));
  if (history.size() > kept) history.erase(history.begin(), history.end() - static_cast<ptrdiff_t>(kept));
}

void PopupStatSaveData::AddToHistory(int type, int windowSize) { Remember(RecentPopupHistory, type, windowSize); }
void PopupStatGemSaveData::AddToHistory(int type, int windowSize) { Remember(RecentPopupHistory, type, windowSize); }

void PopupStatSaveData::IncrementViewCount(int type) {
  int& count = ViewCountByRewardType[type];
  count = SaturatingAdd(count, 1);
}
int PopupStatSaveData::GetViewCount(int type) const {
  const auto found = ViewCountByRewardType.find(type);
  return found == ViewCountByRewardType.end() ? 0 : found->second;
}

int PopupStatSaveData::GetDailyViewCount() {
  CheckAndResetDaily();
  return DailyViewCount;
}
void PopupStatSaveData::IncrementDailyViewCount() {
  CheckAndResetDaily();
  DailyViewCount = SaturatingAdd(DailyViewCount, 1);
}
void PopupStatSaveData::CheckAndResetDaily() {
  constexpr int64_t TicksPerDay = 86400 * TicksPerSecond;
  const int64_t now = Clock::UtcTicks();
  const int64_t today = now - now % TicksPerDay;
  // Any difference resets the count, so a clock set back by a day also starts again from 0.
  if (LastViewDateTicks == today) return;
  DailyViewCount = 0;
  LastViewDateTicks = today;
}

}  // namespace game

// What the offers of stat boosts remember between runs. Stats are kept by their RewardType number.
// Nothing in the game calls GetDailyViewCount and IncrementDailyViewCount yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

// Offers paid for by watching an ad.
struct PopupStatSaveData {
  SavedMap<int, int> ViewCountByRewardType = Empty;
  SavedList<int> RecentPopupHistory = Empty;  // oldest first
  int DailyViewCount = 0;
  int64_t LastViewDateTicks = 0;  // the midnight that began the counted day
  DESCRIBE(PopupStatSaveData, ViewCountByRewardType, RecentPopupHistory, DailyViewCount, LastViewDateTicks)

  void AddToHistory(int type, int windowSize);  // keeps the latest `windowSize`
  void IncrementViewCount(int type);
  int GetViewCount(int type) const;
  int GetDailyViewCount();
  void IncrementDailyViewCount();
  void CheckAndResetDaily();
};

// Offers paid for with gems.
struct PopupStatGemSaveData {
  SavedList<int> RecentPopupHistory = Empty;  // oldest first
  DESCRIBE(PopupStatGemSaveData, RecentPopupHistory)

  void AddToHistory(int type, int windowSize);
};

}  // namespace game

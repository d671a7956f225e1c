// What the player has been offered, has read and has claimed.
#pragma once
#include <cstdint>

#include "engine/base/describe.h"

namespace game {

struct TimedOfferState {
  int PackId = 0;
  int64_t StartedAtUtcTicks = 0;  // when the offer was first shown
  DESCRIBE(TimedOfferState, PackId, StartedAtUtcTicks)
};

struct UserMailState {
  bool IsRead = false;
  bool IsClaimed = false;
  bool IsDeleted = false;
  DESCRIBE(UserMailState, IsRead, IsClaimed, IsDeleted)
};

// How often a pack of the stat shop was claimed on one day.
struct DailyClaimState {
  int PackId = 0;
  int64_t DayIndex = 0;  // -1 in a new entry
  int Count = 0;         // free claims
  int AdsCount = 0;      // claims paid for by watching an ad
  DESCRIBE(DailyClaimState, PackId, DayIndex, Count, AdsCount)
};

}  // namespace game

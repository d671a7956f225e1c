// Counts something for one day of game time, on this device: claims for ads, bundles that were bought. Until the game's
// time is known, the device's own date takes its place: who plays without a network has each day's share as well.
#pragma once
#include <string>

#include "core/prelude.h"

namespace game {

class DailyCounter {
 public:
  // The preferences hold it as NameDayIndex and NameDayCount.
  explicit DailyCounter(const std::string& name) : dayKey_(name + "DayIndex"), countKey_(name + "DayCount") {}

  int Today() const;
  void Increment() const;

  // What is left of a day's limit, or Unlimited when the limit is 0 or less.
  static constexpr int Unlimited = -1;
  int Remaining(int limit) const;

 private:
  std::string dayKey_, countKey_;
};

}  // namespace game

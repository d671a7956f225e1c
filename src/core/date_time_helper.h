// Dates as they are stored, and lengths of time as players read them.
// Nothing in the game calls CountDownTask and GetTimeZone yet.
#pragma once
#include <chrono>
#include <functional>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/format.h"
#include "engine/base/task.h"

namespace game {

// Whole seconds convert by themselves: FormatTime(90min, ...). Moments are apart by
// TimeSpan(later.ticks - earlier.ticks).
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

enum class TimeDisplayFormat {
  Standard = 0,       // 1d:01h:01m:01s
  Compact = 1,        // 1:01:01:01
  LessStandard = 2,   // 1d:1h, 1m:5s
  DayHourMinute = 3,  // 0d:01h:02m
};

class DateTimeHelper {
 public:
  static constexpr Moment MinDateTime{630'822'816'000'000'000};  // 2000-01-01: stands for "no date"

  // "yyyy-MM-dd HH:mm:ss", or another usual form: 2024/3/5, 3/5/2024 7:08 PM. MinDateTime for what is no date.
  static Moment ToDefaultDateTime(std::string_view text);
  static std::string ToDefaultString(Moment moment);
  // For logs that somebody reads beside a player's own story: what saves and servers count in seconds or milliseconds
  // since 1970, in the device's time. "N/A" for no date.
  static std::string FormatEpochToDateTimeString(int64_t epoch);

  static std::string FormatTime(TimeSpan span, TimeDisplayFormat format);
  // At most so many parts, largest first, without those that are 0; with their letters if wanted.
  static std::string FormatTime(TimeSpan span, int numberElements, bool timeChar);

  // Tells the time that is left, every frame; at `nextTime` (UTC) tells 00:00 and calls the action.
  static Task<> CountDownTask(Moment nextTime, std::function<void(const std::string&)> countDown,
                              std::function<void()> action, CancelToken token, TimeDisplayFormat format);

  static std::string GetTimeZone();  // "GMT+5.50"
};

}  // namespace game

/*
 * Reads dates by taking six numbers off the front of a text, and writes dates and lengths of time
 * as text. Parse answers bad input with an empty optional, which ToDefaultDateTime turns into
 * MinDateTime. Both forms of FormatTime split the span with Parts and gather the pieces in Joined;
 * CountDownTask uses the first form. Ticks are units of 100 nanoseconds.
 */
#include "core/date_time_helper.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "engine/base/time.h"

namespace game {
namespace {

using namespace std::chrono;

// The next whole number behind one of `separators`, which is taken off as well; none at the end of the text.
std::optional<int> TakeNumber(std::string_view& text, std::string_view separators) {
  // An ended text counts as 0, so a date without a time means midnight. Parse itself refuses this
  // for year, month and day.
  if (text.empty()) return 0;
  if (!separators.empty()) {
    if (separators.find(text.front()) == separators.npos) return std::nullopt;
    text.remove_prefix(1);
  }
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // from_chars accepts a minus sign: in "2024--3-5" the first dash is the separator and -3 is
  // left, which is refused here. So is a number too large for int.
  if (error != std::errc() || number < 0) return std::nullopt;
  text.remove_prefix(static_cast<size_t>(end - text.data()));
  return number;
}

std::optional<Moment> Parse(std::string_view text) {
  std::array<int, 6> parts{};
  const bool isAfternoon = text.ends_with(" PM"), isHalfDay = isAfternoon || text.ends_with(" AM");
  if (isHalfDay) text.remove_suffix(3);
  constexpr std::string_view Separators[] = {"", "-/.", "-/.", " T", ":", ":"};
  for (size_t i = 0; i < parts.size(); ++i) {
    const std::optional<int> part = i < 3 && text.empty() ? std::nullopt : TakeNumber(text, Separators[i]);
    if (!part) return std::nullopt;
    parts[i] = *part;
  }
  // A fraction of a second or a Z may follow and is ignored, with all behind it; other leftovers
  // make the text no date.
  if (!text.empty() && text.front() != '.' && text.front() != 'Z') return std::nullopt;
  // No day exceeds 31, so such a third number must be the year: 3, 5, 2024 becomes 2024, 3, 5,
  // with the month read first.
  if (parts[2] > 31) std::rotate(parts.begin(), parts.begin() + 2, parts.begin() + 3);  // the year stands last
  if (isHalfDay) {
    if (parts[3] < 1 || parts[3] > 12) return std::nullopt;
    // 12 AM becomes 0, 12 PM stays 12 and 7 PM becomes 19.
    parts[3] = parts[3] % 12 + (isAfternoon ? 12 : 0);
  }
  const auto [y, month, d, h, min, s] = parts;
  const year_month_day date{year(y), std::chrono::month(static_cast<unsigned>(month)), day(static_cast<unsigned>(d))};
  if (!date.ok() || y < 1 || y > 9999 || h > 23 || min > 59 || s > 59) return std::nullopt;
  const seconds sinceEpoch = sys_days(date).time_since_epoch() + hours(h) + minutes(min) + seconds(s);
  return Moment{UnixEpochTicks + TimeSpan(sinceEpoch).count()};
}

struct Parts {
  // 90061 seconds give 1 day, 1 hour, 1 minute and 1 second. The casts cut toward zero, so a
  // negative span gives parts that are negative or 0.
  explicit Parts(TimeSpan span)
      : days(duration_cast<std::chrono::days>(span).count()),
        hours(duration_cast<std::chrono::hours>(span).count() % 24),
        minutes(duration_cast<std::chrono::minutes>(span).count() % 60),
        seconds(duration_cast<std::chrono::seconds>(span).count() % 60) {}
  int64_t days, hours, minutes, seconds;
};

class Joined {
 public:
  void AddIf(bool wanted, std::string_view text, int64_t value) {
    if (!wanted) return;
    if (!text_.empty()) text_ += ':';
    text_ += Format(text, value);
  }
  std::string Take() { return std::move(text_); }

 private:
  std::string text_;
};

}  // namespace

Moment DateTimeHelper::ToDefaultDateTime(std::string_view text) { return Parse(text).value_or(MinDateTime); }

std::string DateTimeHelper::ToDefaultString(Moment moment) {
  return Format("{0:yyyy-MM-dd HH:mm:ss}", Moment{std::max(moment.ticks, MinDateTime.ticks)});
}

std::string DateTimeHelper::FormatEpochToDateTimeString(int64_t epoch) {
  constexpr int64_t EndOfYear9999 = 253'402'300'800;  // in seconds; as milliseconds it is a day of 1978
  if (epoch < 1) return "N/A";
  // Values from the limit on are taken as milliseconds: 1709622480000 becomes 1709622480.
  const int64_t utc = epoch < EndOfYear9999 ? epoch : epoch / 1000;
  // A value still too large after the division skips the offset and ends up printed as the plain
  // number.
  const int64_t local = utc < EndOfYear9999 ? utc + Clock::LocalOffsetSeconds(utc) : EndOfYear9999;
  return local < EndOfYear9999 ? ToDefaultString({UnixEpochTicks + local * TicksPerSecond}) : Format("{0}", epoch);
}

std::string DateTimeHelper::FormatTime(TimeSpan span, TimeDisplayFormat format) {
  const auto [d, h, m, s] = Parts(span);
  const bool onlySeconds = d == 0 && h == 0 && m == 0 && s >= 0;
  Joined text;
  switch (format) {
    case TimeDisplayFormat::Standard:
      // Includes a span of 0, which gives "00s"; the conditions below would leave it empty.
      if (onlySeconds) return Format("{0:D2}s", s);
      text.AddIf(d > 0, "{0}d", d);
      text.AddIf(d > 0 || h > 0, "{0:D2}h", h);
      text.AddIf(d > 0 || h > 0 || m > 0, "{0:D2}m", m);
      text.AddIf(d > 0 || h > 0 || m > 0 || s >= 1, "{0:D2}s", s);
      break;
    case TimeDisplayFormat::Compact:
      if (onlySeconds) return Format("00:{0:D2}", s);
      text.AddIf(d > 0, "{0}", d);
      text.AddIf(d > 0 || h > 0, "{0:D2}", h);
      // Minutes are always shown, so 65 seconds read "01:05".
      text.AddIf(true, "{0:D2}", m);
      text.AddIf(d > 0 || h > 0 || m > 0 || s >= 1, "{0:D2}", s);
      break;
    // Small parts drop out beside large ones: 1d 2h 3m gives "1d:2h", and 2h 3m 4s gives "2h:3m".
    // Less than a second gives an empty text.
    case TimeDisplayFormat::LessStandard:
      text.AddIf(d > 0, "{0}d", d);
      text.AddIf(h >= 1, "{0}h", h);
      text.AddIf(m >= 1 && d == 0, "{0}m", m);
      text.AddIf(d == 0 && h == 0 && s >= 1, "{0}s", s);
      break;
    case TimeDisplayFormat::DayHourMinute:
      text.AddIf(true, "{0}d", d);
      text.AddIf(true, "{0:D2}h", h);
      text.AddIf(true, "{0:D2}m", m);
      break;
  }
  return text.Take();
}

std::string DateTimeHelper::FormatTime(TimeSpan span, int numberElements, bool timeChar) {
  const Parts parts(span);
  struct Row {
    int64_t value;
    const char *plain, *lettered;
  };
  Joined text;
  for (const Row& row : {Row{parts.days, "{0}", "{0}d"}, Row{parts.hours, "{0}", "{0}h"},
                         Row{parts.minutes, "{0}", "{0}m"}, Row{parts.seconds, "{0:00}", "{0:00}s"}}) {
    // A part that is 0 doesn't use up the count: 1 day and 5 minutes with two elements give
    // "1d:5m".
    if (row.value <= 0 || numberElements <= 0) continue;
    text.AddIf(true, timeChar ? row.lettered : row.plain, row.value);
    --numberElements;
  }
  return text.Take();
}

// The parameters are taken by value because the coroutine still needs them after its caller has
// gone on. Once the token is seen cancelled, neither callback runs again.
Task<> DateTimeHelper::CountDownTask(Moment nextTime, std::function<void(const std::string&)> countDown,
                                     std::function<void()> action, CancelToken token, TimeDisplayFormat format) {
  while (!token.IsCancelled()) {
    // Measured anew from the clock each frame, so slow frames add no error.
    const int64_t left = nextTime.ticks - Clock::UtcTicks();
    if (countDown) countDown(left > 0 ? FormatTime(TimeSpan(left), format) : "00:00");
    if (left <= 0) {
      if (action) action();
      co_return;
    }
    co_await NextFrame();
  }
}

std::string DateTimeHelper::GetTimeZone() {
  const double hours = static_cast<double>(Clock::LocalOffsetSeconds(Clock::UtcSeconds())) / 3600;
  // A negative number brings its own minus sign. The decimals are parts of an hour: five and a
  // half hours read "+5.50".
  return Format("GMT{0}{1:0.00}", hours >= 0 ? "+" : "", hours);
}

}  // namespace game

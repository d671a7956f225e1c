/*
 * Reads a Moment from text and writes one back by a picture. Reading eats the text from the front:
 * each part that fits is cut off, and what remains decides whether the text is accepted. Both
 * directions go through the chrono calendar and shift days between the Unix epoch and 0001-01-01.
 * The ticks hold the clock time as written; the offset travels beside them and is not added in or
 * taken out.
 */
#include "engine/base/moment.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstdlib>

#include "engine/base/time.h"

namespace engine {
namespace {

constexpr int64_t TicksPerDay = 86'400 * TicksPerSecond, UnixEpochDay = UnixEpochTicks / TicksPerDay;

// Takes a whole number of exactly so many digits from the text, behind one of the marks when there are any.
bool Take(std::string_view& text, std::string_view marks, size_t digits, int& number) {
  const size_t start = marks.empty() ? 0 : 1;
  // A refusal leaves text and number as they were, so an optional part can be tried and passed
  // over.
  if (text.size() < start + digits || (start && marks.find(text[0]) == marks.npos)) return false;
  const std::string_view found = text.substr(start, digits);
  if (found.find_first_not_of("0123456789") != found.npos) return false;
  std::from_chars(found.data(), found.data() + digits, number);
  text.remove_prefix(start + digits);
  return true;
}

void WriteDigits(std::string& out, int64_t value, size_t least) {
  // Pads but never cuts: 7 with least 2 gives 07, 2026 with least 2 stays 2026.
  const std::string digits = std::to_string(value);
  out.append(least - std::min(least, digits.size()), '0').append(digits);
}

void WriteOffset(std::string& out, int minutes) {
  out += minutes < 0 ? '-' : '+';
  WriteDigits(out, std::abs(minutes) / 60, 2);
  out += ':';
  WriteDigits(out, std::abs(minutes) % 60, 2);
}

}  // namespace

void WriteMoment(std::string& out, Moment moment, std::string_view picture) {
  using namespace std::chrono;
  const year_month_day date{sys_days(days(moment.ticks / TicksPerDay - UnixEpochDay))};
  const int64_t seconds = moment.ticks % TicksPerDay / TicksPerSecond, hour = seconds / 3600;
  for (size_t i = 0; i < picture.size();) {
    const size_t length = std::min(picture.find_first_not_of(picture[i], i), picture.size()) - i;
    switch (picture[i]) {
      case 'y': WriteDigits(out, length == 2 ? int{date.year()} % 100 : int{date.year()}, length); break;
      case 'M': WriteDigits(out, unsigned{date.month()}, length); break;
      case 'd': WriteDigits(out, unsigned{date.day()}, length); break;
      case 'H': WriteDigits(out, hour, length); break;
      // Hour 0 gives 12, 12 stays 12 and 13 gives 1.
      case 'h': WriteDigits(out, (hour + 11) % 12 + 1, length); break;
      case 'm': WriteDigits(out, seconds / 60 % 60, length); break;
      case 's': WriteDigits(out, seconds % 60, length); break;
      // The added second puts a 1 in front that keeps the leading zeros and is then dropped: 1234
      // ticks become 10001234, of which fff writes 000.
      case 'f': out += std::to_string(TicksPerSecond + moment.ticks % TicksPerSecond).substr(1, length); break;
      case 'z': WriteOffset(out, moment.offsetMinutes); break;
      default: out += picture.substr(i, length);
    }
    i += length;
  }
}

std::optional<Moment> ReadMoment(std::string_view text) {
  int year, month, day, hour = 0, minute = 0, second = 0;
  if (!Take(text, "", 4, year) || !Take(text, "-", 2, month) || !Take(text, "-", 2, day)) return {};
  // A date alone means midnight, but an hour needs its minutes.
  if (Take(text, "T ", 2, hour) && !Take(text, ":", 2, minute)) return {};
  Take(text, ":", 2, second);

  int64_t fraction = 0;
  int digit;
  if (text.starts_with('.')) {
    text.remove_prefix(1);
    // The first digit counts tenths, so .5 adds 5,000,000 ticks. After seven digits the unit is 0
    // and further ones are eaten without effect.
    for (int64_t unit = TicksPerSecond / 10; Take(text, "", 1, digit); unit /= 10) fraction += unit * digit;
  }
  // Noted before Take eats the sign: in -00:30 the hours are 0 and could not carry it.
  const int side = text.starts_with('-') ? -1 : 1;
  int zoneHours = 0, zoneMinutes = 0;
  if (!text.empty() && text != "Z" &&
      (!Take(text, "+-", 2, zoneHours) || !Take(text, ":", 2, zoneMinutes) || !text.empty()))
    return {};

  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day))};
  if (!date.ok() || year < 1 || hour > 23 || minute > 59 || second > 59) return {};
  const int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + UnixEpochDay;
  return Moment{days * TicksPerDay + (hour * 3600 + minute * 60 + second) * TicksPerSecond + fraction,
                side * (zoneHours * 60 + zoneMinutes)};
}

}  // namespace engine

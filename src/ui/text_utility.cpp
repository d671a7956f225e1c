/*
 * Turns terms, time spans and amounts into text for the player. Terms are translated first and
 * filled afterwards, since the places for arguments stand in the translation. Time spans are
 * written with fixed letters, which are then exchanged for the language's own units. Shortened
 * amounts are cut off, not rounded, so a counter doesn't show more than there is.
 */
#include "ui/text_utility.h"

#include <cmath>

#include "core/game_config.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/text/local_format.h"
#include "engine/text/unicode.h"
#include "ui/localization.h"

namespace game {

std::string TextUtility::GetI2(std::string_view term) {
  const std::string_view translation = Localization::Translate(term);
  return std::string(translation.empty() ? term : translation);
}

std::string TextUtility::Raise(const std::string& text) { return ToUpper(text); }

std::string TextUtility::Fill(std::string_view term, std::initializer_list<FormatArgument> arguments) {
  const std::string format = GetI2(term);
  std::string filled;
  // If the places can't be filled, the player sees the translation with its places still open, and
  // the log tells which term it was.
  if (TryFormatAll(filled, format, {arguments.begin(), arguments.size()}, LocalForm())) return filled;
  Log::Error("[TextUtility] Lỗi format term '{0}' với chuỗi '{1}': a place has no argument", term, format);
  return format;
}

std::string TextUtility::FormatRemainingTime(int64_t remainingSeconds) {
  // A time that has already passed reads as zero.
  const int64_t seconds = std::max<int64_t>(remainingSeconds, 0);
  // 90061 seconds give 1 day, 25 % 24 = 1 hour and 1501 % 60 = 1 minute; from a day on the seconds
  // are dropped.
  const int64_t days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
  return InOwnUnits(days ? Format("{0:D2}D {1:D2}H {2:D2}M", days, hours, minutes)
                         : Format("{0:D2}H {1:D2}M {2:D2}S", hours, minutes, seconds % 60));
}

std::string TextUtility::WhyTimeIsUnknown() {
  return GetI2(GameConfig::NoInternet() ? "ui_no_internet" : "ui_checking");
}

std::string TextUtility::InOwnUnits(std::string_view time) {
  // The order must match Units, small letters first and capitals four places later: 'H' is at 5,
  // so it becomes Units[1] in capitals. Other characters are copied, so the input should have no
  // words in it, as their letters would be exchanged too.
  constexpr std::string_view Letters = "dhmsDHMS";
  constexpr const char* Units[] = {"ui_unit_days", "ui_unit_hours", "ui_unit_minutes", "ui_unit_seconds"};
  std::string own;
  for (const char letter : time) {
    const size_t unit = Letters.find(letter);
    if (unit == Letters.npos)
      own += letter;
    else
      own += unit < 4 ? GetI2(Units[unit]) : ToUpper(GetI2(Units[unit - 4]));
  }
  return own;
}

std::string TextUtility::ToShortNumberString(int64_t number) {
  // From large to small, because the first unit that fits is taken. Negative numbers fit none and
  // are written out in full.
  constexpr struct {
    int64_t unit;
    char suffix;
  } Units[] = {
      {1'000'000'000'000'000, 'a'}, {1'000'000'000'000, 'T'}, {1'000'000'000, 'B'}, {1'000'000, 'M'}, {1'000, 'K'}};
  for (const auto& [unit, suffix] : Units)
    if (number >= unit) return TruncateToOneDecimal(static_cast<double>(number) / static_cast<double>(unit)) + suffix;
  return std::to_string(number);
}

std::string TextUtility::TruncateToOneDecimal(double value) {
  // Cuts toward zero: 999.999 becomes 9999 / 10 = 999.9 and not 1000.
  return FormatLocal("{0:0.#}", std::trunc(value * 10) / 10);
}

std::string NumberDisplayUtility::FormatCompactValue(int64_t value) {
  // Negated as unsigned, because the lowest int64_t has no positive counterpart.
  const uint64_t size = value < 0 ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value);
  if (size >= 1'000'000) return FormatCompactUnitValue(value, 1'000'000, "m");
  if (size >= 1'000) return FormatCompactUnitValue(value, 1'000, "k");
  return std::to_string(value);
}

std::string NumberDisplayUtility::FormatCompactValue(float value) {
  return FormatCompactValue(Truncate<int64_t>(value));
}

std::string NumberDisplayUtility::FormatCompactUnitValue(int64_t value, int64_t unit, std::string_view suffix) {
  const uint64_t size = value < 0 ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value);
  // Whole numbers do the cutting, so no float error can shift a digit: 12345 with unit 1000 gives
  // 12 and 345 * 100 / 1000 = 34, hence 12.34. The unit must be above zero.
  const uint64_t one = static_cast<uint64_t>(unit), hundredths = size % one * 100 / one;
  const double shortened = static_cast<double>(size / one) + static_cast<double>(hundredths) / 100;
  // The sign is put in front as text, since the size has lost it.
  return FormatLocal("{0}{1:0.##}{2}", value < 0 ? "-" : "", shortened, suffix);
}

}  // namespace game

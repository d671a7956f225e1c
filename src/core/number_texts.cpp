/*
 * Formats numbers for display and wraps text in colour tags. The FormatValue overloads end in the
 * one that takes decimals, which tries Shorten first and falls back to plain digits when that
 * gives nothing.
 */
#include "core/number_texts.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/text/local_format.h"

namespace game {

// Empty below 1000. A quotient that rounds up to 1000 keeps its letter.
static std::string Shorten(float value) {
  // The first row whose limit lies above the value wins: 1500000 is not below 1e6 but is below
  // 1e9, so it is divided by 1e6 and gives 1.5 with M.
  constexpr struct {
    float below, unit;
    char letter;
  } Ladder[] = {
      {1e6f, 1e3f, 'K'}, {1e9f, 1e6f, 'M'}, {1e12f, 1e9f, 'B'}, {std::numeric_limits<float>::infinity(), 1e12f, 'T'}};
  if (value < 1000) return {};
  for (const auto& [below, unit, letter] : Ladder)
    if (value < below) return FormatLocal("{0:0.##}", value / unit) + letter;
  // Infinity and NaN are below no limit and end here, so they are formatted as plain numbers.
  return {};
}

std::string InfinityHelper::FormatValue(float value) { return FormatValue(value, value == std::trunc(value) ? 0 : 1); }
std::string InfinityHelper::FormatValue(float value, int decimals) {
  const std::string text = Shorten(value);
  return text.empty() ? FormatLocal("{0:F" + std::to_string(decimals) + "}", value) : text;
}
std::string InfinityHelper::FormatValue(float value, bool isPercent) {
  return FormatValue(value) + (isPercent ? "%" : "");
}
std::string InfinityHelper::FormatValueVer2(float value) { return FormatValue(value, 0); }

std::string InfinityHelper::BuildStringColor(std::string_view text, Color color) {
  // Clamping keeps each channel at two hex digits: 0.5 gives 127.5, rounds to 128 and prints as
  // 80.
  const auto channel = [](float value) { return std::clamp(RoundHalfToEven(value * 255), 0, 255); };
  return Format("<color=#{0:X2}{1:X2}{2:X2}>{3}</color>", channel(color.r), channel(color.g), channel(color.b), text);
}

}  // namespace game

// Terms and numbers as players read them.
// Nothing in the game calls ToShortNumberString yet.
#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/format.h"

namespace game {

class TextUtility {
 public:
  // The term in the player's language; a text that is no term comes back as it is.
  static std::string GetI2(std::string_view term);
  // With its places filled: GetI2Format("ui_boss_coming", seconds).
  template <class... Arguments>
  static std::string GetI2Format(std::string_view term, const Arguments&... arguments) {
    if constexpr (sizeof...(arguments) == 0)
      return GetI2(term);
    else
      return Fill(term, {FormatArgument(arguments)...});
  }

  template <class... Arguments>
  static std::string InCapitals(std::string_view term, const Arguments&... arguments) {
    return Raise(GetI2Format(term, arguments...));
  }

  static std::string FormatRemainingTime(int64_t remainingSeconds);  // 01H 02M 05S, from a day on 01D 01H 01M
  static std::string WhyTimeIsUnknown();                             // told where a countdown would stand
  static std::string InOwnUnits(std::string_view time);              // "2d:03h" as the player's language shortens it
  static std::string ToShortNumberString(int64_t number);            // 1.9K, 2.5M: rounded down
  static std::string TruncateToOneDecimal(double value);

 private:
  static std::string Raise(const std::string& text);
  static std::string Fill(std::string_view term, std::initializer_list<FormatArgument> arguments);
};

// Counters: 1.05k, 12.34k, 2.5m. Rounded down.
class NumberDisplayUtility {
 public:
  static std::string FormatCompactValue(int64_t value);
  static std::string FormatCompactValue(int value) { return FormatCompactValue(int64_t{value}); }
  static std::string FormatCompactValue(float value);
  static std::string FormatCompactUnitValue(int64_t value, int64_t unit, std::string_view suffix);
};

}  // namespace game

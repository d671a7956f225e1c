// Texts with places for arguments: Format("{0} of {1:N0} ({2:0.##})", 3, 1200, 0.5f) gives "3 of 1,200 (0.5)".
//
// {} takes the next argument. After the colon: D2 (digits), N0 (groups of thousands), F1 (decimals), X8, G, or a
// picture such as 0.##, 00, #,##0.0, and for moments d (the date), HH:mm:ss, yyyy-MM-ddTHH:mm:ss.fffffffzzz. {{ and }}
// stand for braces. A bad text is written unfilled and reported; it never fails.
//
// Numbers and dates are written the same on every device. What players read is written in the form of their language:
// see FormatLocal in engine/text/local_format.h.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/base/moment.h"

namespace engine {

// The marks of a language.
struct NumberForm {
  std::string_view decimalMark = ".", groupMark = ",";
  int firstGroup = 3, furtherGroups = 3;  // 3 and 2: 12,34,567
  std::string_view date = "yyyy-MM-dd";
};

class FormatArgument {
 public:
  using Value = std::variant<int64_t, uint64_t, double, float, bool, std::string_view, Moment>;
  template <class T>
  FormatArgument(const T& value) : value_(Pack(value)) {}
  const Value& Get() const { return value_; }

 private:
  template <class T>
  static Value Pack(const T& value) {
    if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, double> ||
                  std::is_same_v<T, Moment>)
      return value;
    else if constexpr (std::is_enum_v<T>)
      return static_cast<int64_t>(value);
    else if constexpr (std::is_integral_v<T> && std::is_unsigned_v<T>)
      return static_cast<uint64_t>(value);
    else if constexpr (std::is_integral_v<T>)
      return static_cast<int64_t>(value);
    else
      return std::string_view(value);
  }
  Value value_;
};

std::string FormatAll(std::string_view text, std::span<const FormatArgument> arguments, const NumberForm& form = {});
// Empty when the text asks for an argument that is not there, or is not well formed.
bool TryFormatAll(std::string& result, std::string_view text, std::span<const FormatArgument> arguments,
                  const NumberForm& form = {});

template <class... Arguments>
std::string Format(std::string_view text, const Arguments&... arguments) {
  if constexpr (sizeof...(arguments) == 0) {
    return FormatAll(text, {});
  } else {
    const FormatArgument packed[] = {FormatArgument(arguments)...};
    return FormatAll(text, packed);
  }
}

}  // namespace engine

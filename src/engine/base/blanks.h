// White space around what people type, and what stands in settings.
#pragma once
#include <string>
#include <string_view>

namespace engine {

constexpr std::string_view Blanks = " \t\r\n\v\f";

inline bool IsBlank(std::string_view text) { return text.find_first_not_of(Blanks) == text.npos; }

inline std::string Trimmed(std::string_view text) {
  if (IsBlank(text)) return {};
  const size_t first = text.find_first_not_of(Blanks);
  return std::string(text.substr(first, text.find_last_not_of(Blanks) - first + 1));
}

}  // namespace engine

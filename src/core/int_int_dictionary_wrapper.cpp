/*
 * Turns a short text of pairs into a map: the constructor strips blanks and outer braces, cuts the
 * rest at commas, splits each piece at its first colon and stores it when ToNumber accepts both
 * halves.
 */
#include "core/int_int_dictionary_wrapper.h"

#include <charconv>
#include <optional>

namespace game {
namespace {

constexpr std::string_view Blanks = " \t\r\n";

std::string_view Trim(std::string_view text, std::string_view what) {
  const size_t first = text.find_first_not_of(what);
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(what) - first + 1);
}

std::optional<int> ToNumber(std::string_view text) {
  text = Trim(Trim(Trim(text, Blanks), "\""), Blanks);
  // from_chars reads a minus but no plus, so one plus is dropped; "+-5" keeps its plus and is
  // refused.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

}  // namespace

IntIntDictionaryWrapper::IntIntDictionaryWrapper(std::string_view zipData) {
  std::string_view rest = Trim(zipData, Blanks);
  while (rest.starts_with('{')) rest.remove_prefix(1);
  while (rest.ends_with('}')) rest.remove_suffix(1);
  while (!rest.empty()) {
    const std::string_view pair = rest.substr(0, rest.find(','));
    // The last piece has no comma behind it, so the step is capped at what is left.
    rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
    const size_t colon = pair.find(':');
    if (colon == pair.npos) continue;
    const std::optional<int> key = ToNumber(pair.substr(0, colon)), value = ToNumber(pair.substr(colon + 1));
    // A repeated key keeps its last value.
    if (key && value) entries_[*key] = *value;
  }
}

}  // namespace game

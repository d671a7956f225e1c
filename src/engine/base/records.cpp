#include "engine/base/records.h"

#include <charconv>
#include <strings.h>

namespace engine {

bool detail::SameName(std::string_view a, std::string_view b, bool ignoreCase) {
  if (a.size() != b.size()) return false;
  return ignoreCase ? strncasecmp(a.data(), b.data(), a.size()) == 0 : a == b;
}

bool detail::ReadColor(const JsonValue& value, Color& out) {
  if (!value.IsText()) return false;
  const std::string_view text = value.AsText();
  uint32_t bits = 0;
  const bool isHex = (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
                     std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16).ptr == text.data() + text.size();
  if (!isHex) throw JsonError(": \"" + std::string(text) + "\" is no colour like #rrggbb or #rrggbbaa");
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  const auto part = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  out = {part(24), part(16), part(8), part(0)};
  return true;
}

}  // namespace engine

/*
 * Writes texts and numbers as JSON by appending to the caller's string, and lays out finished
 * compact JSON for reading.
 */
#include "engine/base/json_write.h"

#include <charconv>
#include <cmath>

namespace engine {

void WriteJsonText(std::string& out, std::string_view text) {
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\r': out += "\\r"; break;
      case '\t': out += "\\t"; break;
      default:
        // The cast keeps the bytes of UTF-8 letters, negative where char is signed, from being
        // taken for control characters.
        if (static_cast<unsigned char>(c) >= 0x20) {
          out += c;
        } else {
          constexpr char Digits[] = "0123456789abcdef";
          out.append("\\u00").append(1, Digits[c >> 4]).append(1, Digits[c & 15]);
        }
    }
  }
  out += '"';
}

// The digits are the shortest for the value's own type: 0.1f gives 0.1, while widened to double it
// would give 0.10000000149011612.
template <class Real>
static void WriteReal(std::string& out, Real value) {
  char digits[32];
  if (!std::isfinite(value)) value = 0;
  out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}
void WriteJsonNumber(std::string& out, double value) { WriteReal(out, value); }
void WriteJsonNumber(std::string& out, float value) { WriteReal(out, value); }

// Needs complete JSON without spaces, since it looks at the character right after an opening
// bracket or a backslash.
std::string IndentedJson(std::string_view compact) {
  std::string out;
  size_t depth = 0;
  bool inText = false;
  const auto breakLine = [&] { out.append(1, '\n').append(depth * 2, ' '); };
  for (size_t i = 0; i < compact.size(); ++i) {
    const char c = compact[i];
    if (inText) {
      out += c;
      // The escaped character is copied along, so the quote in \" doesn't end the text.
      if (c == '\\') out += compact[++i];
      inText = c != '"';
    } else if (c == '{' || c == '[') {
      const bool isEmpty = compact[i + 1] == c + 2;  // its closing bracket
      out += c;
      if (isEmpty)
        out += compact[++i];
      else
        ++depth, breakLine();
    } else if (c == '}' || c == ']') {
      --depth, breakLine();
      out += c;
    } else {
      out += c;
      if (c == ',') breakLine();
      if (c == ':') out += ' ';
      inText = c == '"';
    }
  }
  return out;
}

}  // namespace engine

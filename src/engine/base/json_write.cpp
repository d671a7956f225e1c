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

template <class Real>
static void WriteReal(std::string& out, Real value) {
  char digits[32];
  if (!std::isfinite(value)) value = 0;
  out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}
void WriteJsonNumber(std::string& out, double value) { WriteReal(out, value); }
void WriteJsonNumber(std::string& out, float value) { WriteReal(out, value); }

}  // namespace engine

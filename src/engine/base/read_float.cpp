/*
 * Copies the leading characters that can belong to a number, lets strtof read them and returns how
 * many it used; on failure number stays untouched.
 */
#include "engine/base/read_float.h"

#include <cmath>
#include <cstdlib>
#include <string>

namespace engine {

size_t ReadFloat(std::string_view text, float& number) {
  // The cut also keeps spaces, hexadecimal, inf and nan from strtof.
  const std::string digits(text.substr(0, text.find_first_not_of("0123456789+-.eE")));
  if (digits.starts_with('+')) return 0;
  char* end = nullptr;
  const float read = std::strtof(digits.c_str(), &end);
  if (end == digits.c_str() || !std::isfinite(read)) return 0;
  number = read;
  return static_cast<size_t>(end - digits.c_str());
}

}  // namespace engine

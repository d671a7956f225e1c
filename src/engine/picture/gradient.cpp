/*
 * Finds the colour at a place among keys sorted by place, and reads them from a list or a lone
 * colour.
 */
#include "engine/picture/gradient.h"

namespace engine {

Color Gradient::At(float place) const {
  if (keys.empty()) return {};
  size_t next = 0;
  while (next < keys.size() && keys[next].at <= place) ++next;
  if (next == 0) return keys.front().color;
  if (next == keys.size()) return keys.back().color;
  // to.at is past place and from.at is not, so the divisor is above 0.
  const ColorKey &from = keys[next - 1], &to = keys[next];
  return LerpUnclamped(from.color, to.color, (place - from.at) / (to.at - from.at));
}

void Gradient::ReadJson(const JsonValue& value, JsonReading& how) {
  if (value.IsList()) return engine::ReadJson(value, keys, how);
  keys.resize(1);
  keys.front().at = 0;
  engine::ReadJson(value, keys.front().color, how);
}

}  // namespace engine

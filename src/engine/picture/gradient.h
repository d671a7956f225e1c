// Colours along a way from 0 to 1. In content one colour, or colours with their places:
//   [[0, "#ffd36b"], [1, "#ff5a0000"]]
#pragma once
#include <vector>

#include "engine/base/math.h"
#include "engine/base/records.h"

namespace engine {

struct ColorKey {
  float at = 0;
  Color color;
  DESCRIBE(ColorKey, at, color)
};

struct Gradient {
  std::vector<ColorKey> keys;

  Gradient() = default;
  Gradient(Color color) : keys{{0, color}} {}
  Gradient(std::initializer_list<ColorKey> list) : keys(list) {}
  Color At(float place) const;  // white without keys
  void ReadJson(const JsonValue& value, JsonReading& how);
};

}  // namespace engine

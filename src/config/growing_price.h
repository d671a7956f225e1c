// The curve of nearly all prices that grow with a level.
#pragma once
#include <cmath>

#include "engine/base/numbers.h"

namespace game {

// The price of the step from a level to the next: `first` from level 1, then `ratio` times more each level.
inline int GrowingPrice(int currentLevel, int first, float ratio) {
  const float exponent = currentLevel < 2 ? 0 : static_cast<float>(currentLevel - 1);
  return engine::RoundHalfToEven(std::pow(ratio, exponent) * static_cast<float>(first));
}

}  // namespace game

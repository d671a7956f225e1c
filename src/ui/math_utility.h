// Small sums.
// Nothing in the game calls FastAbs and Remap yet.
#pragma once

namespace game {

struct Math_Utility {
  static constexpr float FastAbs(float x) { return x < 0 ? -x : x; }
  // From one range to another, without limits. An empty range leads to the middle of the other.
  static constexpr float Remap(float value, float minIn, float maxIn, float minOut, float maxOut) {
    return maxIn != minIn ? (value - minIn) * (maxOut - minOut) / (maxIn - minIn) + minOut : (minOut + maxOut) * 0.5f;
  }
};

}  // namespace game

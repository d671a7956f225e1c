// Looks have chances of their own: a prettier effect never changes how a fight goes.
#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>

namespace engine {

class LookChance {
 public:
  void SeedOnce(uint32_t seed) { state_ = state_ ? state_ : seed; }

  float Value() {  // 0 to 1
    state_ = state_ * 747796405u + 2891336453u;
    const uint32_t mixed = ((state_ >> ((state_ >> 28) + 4)) ^ state_) * 277803737u;
    return static_cast<float>((mixed >> 22) ^ mixed) / 4294967296.0f;
  }
  size_t Below(size_t end) { return std::min(static_cast<size_t>(Value() * static_cast<float>(end)), end - 1); }

 private:
  uint32_t state_ = 0;
};

}  // namespace engine

// The one source of chance. Tests seed it.
#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "engine/base/math.h"

namespace engine {

class Random {
 public:
  static void Seed(uint64_t seed);
  static uint64_t Next();                            // 64 random bits
  static int32_t Below(int32_t end);                 // 0 to end - 1; 0 when there is nothing below
  static int32_t Range(int32_t from, int32_t end);   // without `end`; `from` when both are equal
  static int32_t Between(int32_t from, int32_t to);  // both included
  static float Between(float from, float to);        // both included
  static float Value() { return Between(0.0f, 1.0f); }
  static bool Chance(float rate) { return rate > 0 && Value() <= rate; }
  static Vector3 InsideSphere();  // of radius 1
  static Vector2 InsideCircle();
  template <class List>
  static auto& Pick(List& list) {
    return list[static_cast<size_t>(Below(static_cast<int32_t>(std::size(list))))];
  }
  template <class List>
  static void Shuffle(List& list) {
    for (size_t i = std::size(list); i > 1; --i)
      std::swap(list[static_cast<size_t>(Below(static_cast<int32_t>(i)))], list[i - 1]);
  }
  static std::string Identifier();        // 32 hexadecimal digits
  static std::string DashedIdentifier();  // 8-4-4-4-12
};

}  // namespace engine

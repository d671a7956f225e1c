// Conversions that never run over. Which rounding a rule wants is part of the rule: the three are named.
#pragma once
#include <cmath>
#include <concepts>
#include <limits>
#include <utility>

namespace engine {

// 0 for NaN, the nearest end of the range for what lies outside.
template <std::integral To, std::floating_point From>
constexpr To Saturate(From value) {
  // Only NaN differs from itself; casting it to an integer would be undefined.
  if (value != value) return 0;
  if (value <= static_cast<From>(std::numeric_limits<To>::min())) return std::numeric_limits<To>::min();
  // Equality belongs here: as a float, the int32_t maximum 2147483647 becomes 2147483648, which
  // the cast could not hold.
  if (value >= static_cast<From>(std::numeric_limits<To>::max())) return std::numeric_limits<To>::max();
  return static_cast<To>(value);
}
template <std::integral To, std::integral From>
constexpr To Saturate(From value) {
  // Compares by value across signedness, so -1 gives 0 for an unsigned To instead of turning into
  // a huge number.
  if (std::cmp_less(value, std::numeric_limits<To>::min())) return std::numeric_limits<To>::min();
  if (std::cmp_greater(value, std::numeric_limits<To>::max())) return std::numeric_limits<To>::max();
  return static_cast<To>(value);
}

template <std::integral T>
constexpr T SaturatingAdd(T a, T b) {
  T sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  // A sum overflows only when both terms have the same sign, so b alone tells which end was
  // passed.
  return b < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}
template <std::integral T>
constexpr T SaturatingMultiply(T a, T b) {
  T product;
  if (!__builtin_mul_overflow(a, b, &product)) return product;
  // Neither factor can be 0 after an overflow, so their signs settle the end.
  return (a < 0) != (b < 0) ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

template <std::integral To = int, std::floating_point From>
To RoundHalfToEven(From value) {
  // nearbyint follows the current rounding mode, by default half to even: 2.5 gives 2, 3.5 gives
  // 4.
  return Saturate<To>(std::nearbyint(value));
}
template <std::integral To = int, std::floating_point From>
To RoundHalfAway(From value) {
  // 2.5 gives 3 and -2.5 gives -3, whatever the rounding mode.
  return Saturate<To>(std::round(value));
}
template <std::integral To = int, std::floating_point From>
To Truncate(From value) {
  return Saturate<To>(std::trunc(value));
}
template <std::integral To = int, std::floating_point From>
To RoundUp(From value) {
  return Saturate<To>(std::ceil(value));
}
template <std::integral To = int, std::floating_point From>
To RoundDown(From value) {
  return Saturate<To>(std::floor(value));
}

// 0 where nothing can be shared out.
template <std::floating_point T>
constexpr T DivideOrZero(T a, T b) {
  return b == 0 ? 0 : a / b;
}

}  // namespace engine

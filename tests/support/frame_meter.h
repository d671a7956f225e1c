// What frames cost, by the time that the game's own thread has worked: what others do on a busy machine doesn't count.
//
//   const double milliseconds = MeasureFrame([&] { game.Frame(); }, "12.5 s");      // tells which stage made it long
#pragma once
#include <array>
#include <cstdio>
#include <string>
#include <utility>

#include "engine/base/format.h"
#include "engine/base/loop.h"
#include "tests/support/own_time.h"

namespace engine {

namespace detail {

inline double mark = 0;
inline std::array<double, static_cast<size_t>(Stage::Count)> spent;

template <size_t stage>
void EndStage() {
  const double now = OwnTime();
  spent[stage] += now - std::exchange(mark, now);
}
template <size_t... stages>
std::array<Loop::Joined, sizeof...(stages)> JoinStages(std::index_sequence<stages...>) {
  constexpr int Last = 1'000'000;
  return {Loop::Joined(static_cast<Stage>(stages), Last, &EndStage<stages>)...};
}
inline const auto joinedStages = JoinStages(std::make_index_sequence<static_cast<size_t>(Stage::Count)>());

}  // namespace detail

template <class Frame>
double MeasureFrame(Frame frame, const std::string& name, double longest = 8) {
  detail::spent = {};
  const double start = detail::mark = OwnTime();
  frame();
  const double whole = OwnTime() - start;
  if (whole <= longest) return whole;
  std::string line = Format("{0}: {1:F1} ms", name, whole);
  for (const auto& [stage, value] : EnumNames(Stage{}))
    if (const double part = detail::spent[static_cast<size_t>(value)]; part > longest / 8)
      line += Format(", {0} {1:F1}", stage, part);
  std::fprintf(stderr, "%s\n", line.c_str());
  return whole;
}

}  // namespace engine

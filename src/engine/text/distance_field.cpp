#include "engine/text/distance_field.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {
namespace {

// Squares of distances, in parts of a pixel: whole numbers of two bytes are worked on eight at a time.
using Squares = std::vector<int16_t>;
constexpr int Part = 128, Together = 8;
constexpr int Reach = 9;  // pixels; who is further away from the edge only needs to know that
constexpr int16_t Far = 2 * Reach * Reach * Part + 1;
static_assert(Far + Reach * Reach * Part <= INT16_MAX);

// Each pixel takes the least that one of its neighbours has, plus the way to it.
[[gnu::optimize("O3")]] void TakeNearest(int16_t* __restrict to, const int16_t* __restrict from, int count, int away) {
  const auto way = static_cast<int16_t>(away * away * Part);
  for (int i = 0; i < count; ++i) to[i] = std::min(to[i], static_cast<int16_t>(from[i] + way));
}

// Of the pixels that the edge crosses, both know how far it is from their middle.
[[gnu::optimize("O3")]] void Begin(const float* __restrict covered, int count, int16_t* __restrict outside,
                                   int16_t* __restrict inside) {
  for (int i = 0; i < count; ++i) {
    const float fromEdge = 0.5f - covered[i];
    const auto square = static_cast<int16_t>(fromEdge * fromEdge * Part + 0.5f);
    outside[i] = covered[i] <= 0 ? Far : fromEdge > 0 ? square : int16_t{0};
    inside[i] = covered[i] >= 1 ? Far : fromEdge < 0 ? square : int16_t{0};
  }
}
[[gnu::optimize("O3")]] void End(const int16_t* __restrict outside, const int16_t* __restrict inside, int count,
                                 float* __restrict distances) {
  for (int i = 0; i < count; ++i)
    distances[i] = std::sqrt(static_cast<float>(outside[i]) / Part) - std::sqrt(static_cast<float>(inside[i]) / Part);
}

// First down the columns, then along the rows.
void SpreadDistances(Squares& squares, int width, int height) {
  Squares down(squares.size(), Far);
  const auto row = [width](int y) { return static_cast<size_t>(y * width); };
  for (int y = 0; y < height; ++y)
    for (int other = std::max(y - Reach, 0); other <= std::min(y + Reach, height - 1); ++other)
      TakeNearest(&down[row(y)], &squares[row(other)], width, y - other);
  squares = down;
  for (int y = 0; y < height; ++y)
    for (int away = 1; away <= std::min(Reach, width - 1); ++away) {
      const size_t start = row(y), shifted = start + static_cast<size_t>(away);
      TakeNearest(&squares[start], &down[shifted], width - away, away);
      TakeNearest(&squares[shifted], &down[start], width - away, away);
    }
}

}  // namespace

std::vector<float> DistancesToEdge(const std::vector<float>& covered, int width, int height) {
  const int paddedWidth = (width + Together - 1) / Together * Together;
  Squares outside(static_cast<size_t>(paddedWidth * height), Far), inside(outside);
  std::vector<float> result(covered.size());
  const auto forEachRow = [&](auto&& call) {
    for (int y = 0; y < height; ++y) {
      const auto row = static_cast<size_t>(y * width), padded = static_cast<size_t>(y * paddedWidth);
      call(row, &outside[padded], &inside[padded]);
    }
  };
  forEachRow([&](size_t row, int16_t* out, int16_t* in) { Begin(&covered[row], width, out, in); });
  SpreadDistances(outside, paddedWidth, height);
  SpreadDistances(inside, paddedWidth, height);
  forEachRow([&](size_t row, int16_t* out, int16_t* in) { End(out, in, width, &result[row]); });
  return result;
}

std::vector<float> WithRoundCorners(std::vector<float> distances, int width, int height, float radius) {
  constexpr float Thinner = 0.7f;
  std::vector<float> core(distances.size());  // the shape without its outermost rim
  for (size_t i = 0; i < core.size(); ++i) core[i] = std::clamp(0.5f - distances[i] - radius, 0.0f, 1.0f);
  const std::vector<float> fromCore = DistancesToEdge(core, width, height);
  for (size_t i = 0; i < core.size(); ++i) distances[i] = std::min(fromCore[i] - radius, distances[i] + Thinner);
  return distances;
}

}  // namespace engine

#include "engine/text/distance_field.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float Far = 1e10f;
constexpr int Reach = 9;  // pixels; who is further away from the edge only needs to know that

// Each pixel takes the least that one of its neighbours has, plus the way to it.
[[gnu::optimize("O3")]] void TakeNearest(float* to, const float* from, int count, float way) {
  for (int i = 0; i < count; ++i) to[i] = to[i] < from[i] + way ? to[i] : from[i] + way;
}

// Squared distances: first down the columns, then along the rows.
void SpreadDistances(std::vector<float>& squares, int width, int height) {
  std::vector<float> down(squares.size(), Far);
  for (int y = 0; y < height; ++y)
    for (int other = std::max(y - Reach, 0); other <= std::min(y + Reach, height - 1); ++other)
      TakeNearest(&down[static_cast<size_t>(y * width)], &squares[static_cast<size_t>(other * width)], width,
                  static_cast<float>((y - other) * (y - other)));
  squares = down;
  for (int y = 0; y < height; ++y)
    for (int away = 1; away <= std::min(Reach, width - 1); ++away) {
      const auto row = static_cast<size_t>(y * width), shifted = row + static_cast<size_t>(away);
      const auto way = static_cast<float>(away * away);
      TakeNearest(&squares[row], &down[shifted], width - away, way);
      TakeNearest(&squares[shifted], &down[row], width - away, way);
    }
}

}  // namespace

std::vector<float> DistancesToEdge(const std::vector<float>& covered, int width, int height) {
  std::vector<float> outside(covered.size()), inside(covered.size());
  for (size_t i = 0; i < covered.size(); ++i) {
    const float fromEdge = 0.5f - covered[i];  // of a pixel that the edge crosses
    outside[i] = covered[i] <= 0 ? Far : covered[i] >= 1 ? 0 : std::max(fromEdge, 0.0f) * std::max(fromEdge, 0.0f);
    inside[i] = covered[i] >= 1 ? Far : covered[i] <= 0 ? 0 : std::min(fromEdge, 0.0f) * std::min(fromEdge, 0.0f);
  }
  SpreadDistances(outside, width, height);
  SpreadDistances(inside, width, height);
  for (size_t i = 0; i < covered.size(); ++i) outside[i] = std::sqrt(outside[i]) - std::sqrt(inside[i]);
  return outside;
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

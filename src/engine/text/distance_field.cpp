#include "engine/text/distance_field.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float Far = 1e10f;

// Squared distances along one line, from the squared distances across it: the lower envelope of parabolas.
class LinePass {
 public:
  explicit LinePass(int most) : values_(Size(most)), bases_(Size(most)), borders_(Size(most) + 1) {}

  void Run(float* line, int step, int count) {
    for (int i = 0; i < count; ++i) values_[Size(i)] = line[i * step];
    int last = 0;
    bases_[0] = 0, borders_[0] = -Far, borders_[1] = Far;
    for (int i = 1; i < count; ++i) {
      float border = Meeting(i, bases_[Size(last)]);
      while (last > 0 && border <= borders_[Size(last)]) border = Meeting(i, bases_[Size(--last)]);
      ++last;
      bases_[Size(last)] = i, borders_[Size(last)] = border, borders_[Size(last) + 1] = Far;
    }
    for (int i = 0, part = 0; i < count; ++i) {
      while (borders_[Size(part) + 1] < static_cast<float>(i)) ++part;
      const auto distance = static_cast<float>(i - bases_[Size(part)]);
      line[i * step] = values_[Size(bases_[Size(part)])] + distance * distance;
    }
  }

 private:
  static size_t Size(int i) { return static_cast<size_t>(i); }
  float Meeting(int a, int b) const {
    const auto x = static_cast<float>(a), y = static_cast<float>(b);
    return (values_[Size(a)] + x * x - values_[Size(b)] - y * y) / (2 * (x - y));
  }
  std::vector<float> values_;
  std::vector<int> bases_;
  std::vector<float> borders_;
};

void SpreadDistances(std::vector<float>& squares, int width, int height) {
  LinePass pass(std::max(width, height));
  for (int x = 0; x < width; ++x) pass.Run(squares.data() + x, width, height);
  for (int y = 0; y < height; ++y) pass.Run(squares.data() + y * width, 1, width);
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

// Small models drawn upright onto a map, each with a line of ink around it.
#pragma once
#include <cstdint>
#include <vector>

#include "core/prelude.h"
#include "engine/base/math.h"

namespace engine {
struct MeshShape;
}

namespace game {

class InkFigures {
 public:
  // `scale`: pixels a metre, on a picture of that size.
  InkFigures(Vector2Int size, float scale) : size_(size), scale_(scale), dots_(Count() * Fine * Fine) {}

  // `foot`: pixels from the upper left corner. Later ones cover earlier ones.
  void Draw(const MeshShape& shape, Vector2 foot, Vector3 turn, float size);

  struct Spot {
    Color color;  // multiplied by its alpha
    float shade;  // of a figure beside it
  };
  Spot At(int x, int y) const;

 private:
  static constexpr int Fine = 2;  // dots a pixel, on a side
  struct Speck {
    uint16_t figure = 0;  // 0: none
    uint8_t r = 0, g = 0, b = 0;
    int16_t nearness = 0;
  };
  size_t Count() const { return static_cast<size_t>(size_.x) * static_cast<size_t>(size_.y); }
  const Speck& SpeckAt(int x, int y) const;
  void Fill(const Vector3 (&corners)[3], Color color);
  bool IsInked(int x, int y) const;

  Vector2Int size_;
  float scale_;
  std::vector<Speck> dots_;
  uint16_t figure_ = 0;
};

}  // namespace game

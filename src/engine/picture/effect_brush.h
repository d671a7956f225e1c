// Where sprites, lines, trails and particles put their flat pieces for one camera. The painter sorts them and draws
// them together.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/math.h"
#include "engine/picture/renderer.h"

namespace engine {

class Texture;

class EffectBrush {
 public:
  Vector3 eye, right, up, ahead;  // of the camera
  void LookFrom(Vector3 place, Quaternion turn);

  // Corners go around. The texture's part: x to the second corner, y to the last.
  struct Piece {
    Vector3 corners[4];
    Rect part{0, 0, 1, 1};
    Color from, to;  // at the first and last corner, and at the others
    float glow = 0;  // 1: light that covers nothing
  };
  void Add(const Piece& piece);

  struct Corner {
    Vector3 place;
    uint16_t part[2];
    uint8_t color[4], glow, unused[3];
  };
  std::vector<Corner> corners;  // four a piece, of all that was painted so far
};

// Something flat and see-through. On a screen it lies where its object stands among the other elements.
class Translucent : public Renderer {
 public:
  int SortingOrder() const { return sortingOrder; }  // in the world, higher ones lie on top, whatever is nearer
  void SetSortingOrder(int value) { sortingOrder = value; }

  virtual bool LiesOnGround() const { return false; }  // flat below everybody's feet
  virtual void Paint(EffectBrush& brush) = 0;
  virtual const Texture* GetTexture() = 0;  // none: nothing to draw

 protected:
  int sortingOrder = 0;
};

}  // namespace engine

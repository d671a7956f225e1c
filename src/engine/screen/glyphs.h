// The letters that were seen so far, in a few textures. Each has its place at once, and appears there soon: a first page
// of Chinese must not hold up the game.
#pragma once
#include "engine/picture/gpu.h"
#include "engine/text/fonts.h"

namespace engine {

struct GlyphPlace {
  Rect part;             // of the texture, 0 to 1; y from the upper edge
  Vector2 offset, size;  // from the pen to the lower left corner, in ems; size 0 for blanks
  uint8_t page = 0;
};

class Glyphs {
 public:
  static const GlyphPlace& Find(GlyphKey key);
  static constexpr size_t Pages = 2;
  static const Texture* Page(size_t number);
  static void MarkUsed(uint32_t pages);  // one bit each; Find does it too
  static uint32_t Version();             // grows when places became void
};

}  // namespace engine

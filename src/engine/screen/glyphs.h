// The letters that were drawn so far, in one texture.
#pragma once
#include "engine/picture/gpu.h"
#include "engine/text/fonts.h"

namespace engine {

struct GlyphPlace {
  Rect part;             // of the texture, 0 to 1; y from the upper edge
  Vector2 offset, size;  // from the pen to the lower left corner, in ems; size 0 for blanks
};

class Glyphs {
 public:
  static const GlyphPlace& Find(GlyphKey key);
  static const Texture* GetTexture();
  static uint32_t Version();  // grows when places became void
};

}  // namespace engine

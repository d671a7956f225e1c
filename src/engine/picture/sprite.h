// What an image on a screen, or a sprite in the world, shows: a part of a texture. Content names it by address:
//   "sprite": "icons/sword"
#pragma once
#include <string_view>

#include "engine/base/math.h"
#include "engine/base/reference.h"

namespace engine {

class Texture;

class Sprite : public Asset {
 public:
  // Loaded once; throws when there is none of that address.
  static Ref<Sprite> Load(std::string_view address);

  virtual Vector2 Size() const = 0;  // in pixels
  struct Place {
    const Texture* texture = nullptr;
    Rect part{0, 0, 1, 1};  // of the texture; its y grows as the texture's rows do, from the sprite's upper edge
  };
  // Where it lies now, for this frame's drawing: an atlas may fill or move it.
  virtual Place Find() = 0;

  // Who makes sprites of addresses: the atlas of the screens. Without one all are plain white.
  using Maker = Ref<Sprite> (*)(std::string_view address);
  static void SetMaker(Maker maker);
};

}  // namespace engine

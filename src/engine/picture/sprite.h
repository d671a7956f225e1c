// What an image on a screen, or a sprite in the world, shows: a part of a texture. Content names it by address:
//
//   "panel"              a shape of content/shapes.json
//   "panel #c04040"      the same in another colour
//   "things/gem"         an icon: a photo of that thing, 160 pixels wide and high
//   "photos/samurai 192x192"   what the camera of that template sees: photo.h
//   "maps/first"         the file content/pictures/maps/first.png
//
// A character such as "😀" is one of the colour font, for names that players type. The game's own pictures never are:
// that font may be missing.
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
  static Ref<Sprite> White();  // plain, to be coloured

  virtual Vector2 Size() const = 0;  // in pixels
  // Left, top, right, bottom in pixels: the parts that keep their size when it is stretched. All 0: it has no frame.
  virtual Vector4 Border() const { return {}; }

  struct Place {
    const Texture* texture = nullptr;
    Rect part{0, 0, 1, 1};  // of the texture; its y grows as the texture's rows do, from the sprite's upper edge
  };
  // Where it lies now, for this frame's drawing. Colours are multiplied by their alpha: draw it with
  // Blend::Premultiplied. A picture of the colour font and a photo may take some frames to appear there.
  virtual Place Find() = 0;
  // The textures that most sprites share; null before they are needed. What lies on one that nobody uses may go.
  static constexpr size_t SharedTextures = 4;
  static const Texture* SharedTexture(size_t number);
  static void MarkUsed(uint32_t sharedTextures);  // one bit each; Find does it too
  // Grows when sprites may have moved, and when a camera's picture got another texture: what was kept of them is void.
  static uint32_t PlacesVersion();
  static void NoteLostTexture();  // for those who end one that others may show

  // While one lives, what Find() is asked for is there at once: for what is drawn only once.
  struct Hurry {
    Hurry();
    ~Hurry();
    Hurry(const Hurry&) = delete;
  };
};

}  // namespace engine

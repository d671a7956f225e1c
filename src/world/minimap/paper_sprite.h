// A drawing as the picture of an image. It keeps its pixels, since a phone may take the textures away.
#pragma once
#include "engine/picture/gpu.h"
#include "engine/picture/sprite.h"
#include "world/minimap/land_drawing.h"

namespace game {

class PaperSprite final : public Sprite {
 public:
  explicit PaperSprite(PaperPicture drawing)
      : drawing_(std::move(drawing)), texture_(drawing_.size.x, drawing_.size.y, {.shrinks = true}) {}
  Vector2 Size() const override { return {static_cast<float>(drawing_.size.x), static_cast<float>(drawing_.size.y)}; }
  Place Find() override {
    if (Gpu::IsThere() && texture_.IsLost()) texture_.Write(drawing_.pixels.data()), texture_.Shrink();
    return {&texture_};
  }

 private:
  PaperPicture drawing_;
  Texture texture_;
};

}  // namespace game

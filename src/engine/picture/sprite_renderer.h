// A picture that stands in the world, in the plane of its object. Who looks along the object's forward sees it upright.
//   "SpriteRenderer": {"sprite": "icons/sword", "color": "#ffffff80", "size": [1, 1]}
#pragma once
#include "engine/picture/effect_brush.h"
#include "engine/picture/sprite.h"

namespace engine {

class SpriteRenderer final : public Translucent {
 public:
  static constexpr float PixelsPerUnit = 100;

  Ref<Sprite> GetSprite() const { return sprite; }
  void SetSprite(Ref<Sprite> value) { sprite = value; }
  Color GetColor() const { return color; }
  void SetColor(Color value) { color = value; }
  // As large as it is drawn, before the object's scale. Until it is set: as the sprite's pixels ask.
  Vector2 Size() const;
  void SetSize(Vector2 value) { size = value; }
  Bounds WorldBounds() const override;

 protected:
  void Paint(EffectBrush& brush) override;
  const Texture* GetTexture() override;

 private:
  Ref<Sprite> sprite;
  Color color;
  Vector2 size;
  DESCRIBE(SpriteRenderer, sprite, color, size, sortingOrder, material)
};

}  // namespace engine

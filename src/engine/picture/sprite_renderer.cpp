/*
 * Draws a sprite as one flat quad in the plane of its object, through the brush it is given; a
 * size that was set wins over the sprite's own pixels.
 */
#include "engine/picture/sprite_renderer.h"

#include "engine/base/register.h"

COMPONENT(engine::SpriteRenderer)

namespace engine {

Vector2 SpriteRenderer::Size() const {
  // One side above 0 is enough for size to count as set. Unset, a 160x160 icon is 1.6 units wide
  // and high.
  if (size.x > 0 || size.y > 0 || !sprite) return size;
  return sprite->Size() / PixelsPerUnit;
}

Bounds SpriteRenderer::WorldBounds() const {
  const Vector2 own = Size();
  const Matrix& place = Owner().WorldMatrix();
  // Adds up what both half sides reach along each axis: a 2x2 square turned by 45 degrees in its
  // plane gets 0.71 + 0.71 = 1.41 along x and y.
  const Vector3 right = place.Direction({own.x / 2, 0, 0}), up = place.Direction({0, own.y / 2, 0});
  const Vector3 half{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y),
                     std::abs(right.z) + std::abs(up.z)};
  return {place.Position() - half, place.Position() + half};
}

const Texture* SpriteRenderer::GetTexture() { return sprite ? sprite->Find().texture : nullptr; }

void SpriteRenderer::Paint(EffectBrush& brush) {
  const Color tint = color * GetLook().color;
  if (!sprite || tint.a <= 0) return;
  const Vector2 own = Size() * 0.5f;
  const Matrix& place = Owner().WorldMatrix();
  brush.Add({.corners = {place.Point({-own.x, own.y, 0}), place.Point({own.x, own.y, 0}),
                         place.Point({own.x, -own.y, 0}), place.Point({-own.x, -own.y, 0})},
             .part = sprite->Find().part,
             .from = tint,
             .to = tint});
}

}  // namespace engine

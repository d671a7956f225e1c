/*
 * Builds the corners of one element and keeps them until its look changes. Setters only leave a
 * mark; the work waits for the next call of Mesh, which also builds anew when AtlasVersion has
 * changed. The order there matters: BuildMesh first, then tints, then grey, and last the
 * modifiers, which see the finished colours.
 */
#include "engine/screen/graphic.h"

#include <algorithm>

#include "engine/screen/canvas.h"
#include "engine/screen/canvas_picture.h"
#include "engine/screen/layout.h"

namespace engine {
namespace {

// Clamped first, so that the cast can't overflow, then rounded: 0.5 gives 127.5 + 0.5 = 128.
uint8_t ToByte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }
uint16_t ToShort(float part) { return static_cast<uint16_t>(std::clamp(part, 0.0f, 1.0f) * 65535 + 0.5f); }

const ValueName effectAmount("_EffectAmount");

}  // namespace

void ScreenVertex::SetColor(Color color) {
  r = ToByte(color.r), g = ToByte(color.g), b = ToByte(color.b), a = ToByte(color.a);
}

void ScreenVertex::Tint(Color tint) {
  // The bytes go back to 0 to 1 before they are multiplied: 128 with a tint of 0.5 becomes 64.
  SetColor(Color{static_cast<float>(r), static_cast<float>(g), static_cast<float>(b), static_cast<float>(a)} *
           (1 / 255.0f) * tint);
}

void ScreenMesh::AddPiece(Rect place, Rect part, Color color, uint8_t source, uint8_t weight, uint8_t softness) {
  sources |= 1u << source;
  ScreenVertex corner{.source = source, .weight = weight, .softness = softness};
  corner.SetColor(color);
  for (const Vector2 at : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
    corner.position = {place.x + place.width * at.x, place.y + place.height * at.y, 0};
    // The place grows upwards but the part downwards, hence 1 - at.y. With a part from y 0.25 and
    // height 0.5, the lower corners get v 0.75 and the upper ones 0.25.
    corner.u = ToShort(part.x + part.width * at.x), corner.v = ToShort(part.y + part.height * (1 - at.y));
    corners.push_back(corner);
  }
}

uint8_t ScreenMesh::SourceOf(const Texture* texture) {
  for (uint8_t i = 0; i < Sprite::SharedTextures; ++i)
    if (texture == Sprite::SharedTexture(i)) return i;
  // There is room for one such texture in a mesh. A second one would replace it for the pieces
  // added before as well.
  picture = texture;
  return VertexSource::OwnPicture;
}

void Graphic::SetColor(Color value) {
  if (color == value) return;
  color = value;
  MarkLookChanged();
}
void Graphic::SetStateTint(Color tint, bool grey) {
  if (stateTint_ == tint && stateGrey_ == grey) return;
  stateTint_ = tint, stateGrey_ = grey;
  MarkLookChanged();
}
void Graphic::SetClipTint(Color tint) {
  if (Get<CanvasGroup>()) tint.a = 1;  // which fades all of it
  if (std::exchange(clipTint_, tint) != tint) MarkLookChanged();
}
void Graphic::SetMaterial(Ref<Material> value) {
  material = value;
  MarkLookChanged();
}

void Graphic::OnEnabled() {
  MarkLookChanged();
  Layout::MarkForRebuild(GetRect());
}

void Graphic::MarkLookChanged() {
  // Set even when the element isn't live, so that the corners are made anew once it is shown.
  lookChanged_ = true;
  if (IsLive())
    if (const RectTransform* const rect = RectTransform::Of(Owner())) rect->MarkChanged();
}

const ScreenMesh& Graphic::Mesh() {
  // The mark is removed before the build, so a change made during the build marks the mesh again
  // for the next call.
  if (!std::exchange(lookChanged_, false) && atlas_ == AtlasVersion()) return mesh_;
  mesh_.corners.clear();
  mesh_.picture = nullptr, mesh_.sources = 0;
  Guarded(*this, "look", [&] { BuildMesh(mesh_); });  // one damaged picture must not take the screen away
  if (const Color tint = stateTint_ * clipTint_; tint != Color{})
    for (ScreenVertex& corner : mesh_.corners) corner.Tint(tint);
  // Weight means grey only for pictures. Letters use the same byte for their own weight and must
  // keep it.
  if (const float grey = stateGrey_ ? 1 : material ? material->Number(effectAmount) : 0; grey > 0)
    for (ScreenVertex& corner : mesh_.corners)
      if (!corner.IsLetter()) corner.weight = ToByte(grey);
  for (Component* component : Owner().Components())
    if (auto* const modifier = CastTo<MeshModifier>(component); modifier && component->IsRunning())
      modifier->ModifyMesh(mesh_);
  atlas_ = AtlasVersion();
  return mesh_;
}

}  // namespace engine

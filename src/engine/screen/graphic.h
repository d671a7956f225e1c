// Elements that draw something: the base of Image, RawImage and Text. One on an object.
//
// An element's corners are made when its look changed, and put together with those of its whole canvas; a canvas on
// which nothing changed is drawn again as it is.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/component.h"
#include "engine/motion/clip_targets.h"
#include "engine/picture/material.h"
#include "engine/picture/sprite.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/rect_transform.h"

namespace engine {

// A corner as the graphics card gets it.
struct ScreenVertex {
  Vector3 position;  // from the pivot
  uint16_t u = 0, v = 0;
  uint8_t r = 255, g = 255, b = 255, a = 255;
  // See VertexSource and canvas_picture.cpp. Weight and softness of a letter; for a picture, how grey it is and how
  // much it glows.
  uint8_t source = 0, clip = 0, weight = 0, softness = 0;

  void SetColor(Color color);
  void Tint(Color tint);
  bool IsLetter() const;
};

// Where the colour of a corner comes from: the textures that most sprites share, then those of the letters, then a
// picture of the graphic's own.
struct VertexSource {
  enum : uint8_t { Letters = Sprite::SharedTextures, OwnPicture = Letters + Glyphs::Pages };
};

inline bool ScreenVertex::IsLetter() const {
  return source >= VertexSource::Letters && source < VertexSource::OwnPicture;
}

// Four corners a piece: lower left, upper left, upper right, lower right.
struct ScreenMesh {
  std::vector<ScreenVertex> corners;
  const Texture* picture = nullptr;  // of its own
  uint32_t sources = 0;              // that it uses, one bit each

  // A rectangle that shows a part of a texture; y of the part grows downwards.
  void AddPiece(Rect place, Rect part, Color color, uint8_t source, uint8_t weight = 0, uint8_t softness = 0);
  // The source of that texture; one that is not shared becomes the mesh's own.
  uint8_t SourceOf(const Texture* texture);
};

// A component beside a graphic that changes its corners before they are drawn: colours, places.
class MeshModifier {
 public:
  virtual void ModifyMesh(ScreenMesh& mesh) = 0;

 protected:
  ~MeshModifier() = default;
};

class Graphic : public Component, public SizeListener, public ClipTinted {
 public:
  Color GetColor() const { return color; }
  void SetColor(Color value);
  void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }
  // Multiplied with the colour, over a picture that may have turned grey: how buttons show their state.
  void SetStateTint(Color tint, bool grey = false);
  void SetClipTint(Color tint) override;  // what an animation adds to it
  // Takes touches, also while it is fully clear; switched off ones never do.
  bool IsTouchable() const { return touchable; }
  void SetTouchable(bool value) { touchable = value; }
  bool IsMaskable() const { return maskable; }  // cut off by masks above it
  // Of its values only _EffectAmount counts: 1 makes it grey, as for what is locked or dead. To be set before.
  Ref<Material> GetMaterial() const { return material; }
  void SetMaterial(Ref<Material> value);

  RectTransform& GetRect() const { return *RectTransform::Of(Owner()); }
  void MarkLookChanged();
  const ScreenMesh& Mesh();  // up to date

  void OnChecked() override { Owner().GetOrAdd<RectTransform>(); }
  void OnCreated() override { Owner().GetOrAdd<RectTransform>(); }
  void OnEnabled() override;
  void OnDisabled() override { OnEnabled(); }
  void OnSizeChanged() override { MarkLookChanged(); }

 protected:
  virtual void BuildMesh(ScreenMesh& mesh) = 0;

  Color color;
  bool touchable = true, maskable = true;
  Ref<Material> material;
  DESCRIBE(Graphic, color, touchable, maskable, material)

 private:
  ScreenMesh mesh_;
  Color stateTint_, clipTint_;
  bool stateGrey_ = false;
  uint32_t atlas_ = 0;  // the version that its corners point into
  bool lookChanged_ = true;
};

}  // namespace engine

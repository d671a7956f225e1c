// A picture on a screen, or without one a plain rectangle.
//
//   "Image": {"sprite": "panel", "color": "#ffe0a0"}
//   "Image": {"sprite": "things/gem", "keepAspect": true}
//   "Image": {"sprite": "bar", "kind": "Filled", "fillMethod": "Horizontal", "fillAmount": 0.4}
#pragma once
#include "engine/picture/camera.h"
#include "engine/picture/sprite.h"
#include "engine/screen/graphic.h"
#include "engine/screen/layout.h"

namespace engine {

enum class ImageKind {
  Simple,  // a picture that has a frame is sliced all the same: its corners keep their size
  Tiled,
  Filled  // only a part of it is shown
};
DESCRIBE_ENUM(ImageKind, Simple, Tiled, Filled)

enum class FillMethod { Horizontal, Vertical, Radial };
DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial)

class Image final : public Graphic, public LayoutSource {
 public:
  Ref<Sprite> GetSprite() const { return sprite; }
  void SetSprite(Ref<Sprite> value);
  float FillAmount() const { return fillAmount; }
  void SetFillAmount(float amount);  // kept within 0 and 1
  ImageKind Kind() const { return kind; }
  void SetKind(ImageKind value);

  float PreferredSize(Axis axis) const override;

 private:
  struct Piece {
    Rect place, part;  // on the screen, and of the texture
    uint8_t source;
  };
  void BuildMesh(ScreenMesh& mesh) override;
  Rect FilledPart(Rect place, float amount) const;
  float ShareOfCorners(const Rect& place, Vector4 border) const;
  void AddSliced(ScreenMesh& mesh, const Piece& piece, Vector2 size, Vector4 border) const;
  void AddTiles(ScreenMesh& mesh, const Piece& piece, Vector2 size) const;
  void AddRadial(ScreenMesh& mesh, const Piece& piece) const;
  static void CutTo(ScreenMesh& mesh, const Rect& room);

  Ref<Sprite> sprite;
  ImageKind kind = ImageKind::Simple;
  bool keepAspect = false;
  float frameScale = 1;  // of the corners of a sliced picture
  FillMethod fillMethod = FillMethod::Horizontal;
  float fillAmount = 1;
  DESCRIBE_MORE(Image, Graphic, sprite, kind, keepAspect, frameScale, fillMethod, fillAmount)
  CALLABLE(Image, SetFillAmount)
};

// Shows what a camera draws: {"picture": "podium"}, where the camera has the same name. Or any part of a picture, which
// repeats beyond its edges: {"sprite": "notch", "part": [0, 0, 2.5, 1]}.
class RawImage final : public Graphic {
 public:
  Ref<CameraPicture> Picture() const { return picture; }
  void SetPicture(Ref<CameraPicture> value);
  void SetSprite(Ref<Sprite> value);
  Rect Part() const { return part; }
  void SetPart(Rect value);
  void OnLateUpdate() override;

 private:
  void BuildMesh(ScreenMesh& mesh) override;
  const Texture* FindTexture() const { return picture ? picture->GetTexture() : nullptr; }

  Ref<CameraPicture> picture;
  Ref<Sprite> sprite;
  Rect part{0, 0, 1, 1};  // 0 to 1 is all of it, from its lower left corner
  DESCRIBE_MORE(RawImage, Graphic, picture, sprite, part)
  const Texture* shown_ = nullptr;
};

// Cuts off everything below it that lies outside its rectangle.
class Mask final : public Component {
 public:
  float CornerRadius() const { return cornerRadius; }
  void OnEnabled() override { MarkChanged(); }
  void OnDisabled() override { MarkChanged(); }

 private:
  void MarkChanged();
  float cornerRadius = 0;
  DESCRIBE(Mask, cornerRadius)
};

}  // namespace engine

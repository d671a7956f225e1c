// Draws the canvases, lowest first. What did not change since the last frame is sent to the graphics card as it is.
#include "engine/base/loop.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/canvas_picture.h"

namespace engine {

class ScreenPainter {
 public:
  // At the end of the layout, so that drawing does nothing but draw. When a page of the atlas had to be emptied on the
  // way, what was put together before may point to nothing: once more, then.
  static void Gather() {
    for (int attempt = 0; attempt < 2; ++attempt) {
      const uint32_t atlas = AtlasVersion();
      for (const auto canvases : {Canvas::OnWindow(), Canvas::InWorld()})
        for (Canvas* canvas : canvases) Gather(*canvas);
      if (atlas == AtlasVersion()) return;
    }
  }

  static void Gather(Canvas& canvas) {
    canvas.drawnOpacity_ = canvas.TakesPart() ? canvas.Opacity() : 0;
    if (canvas.drawnOpacity_ <= 0) return;
    if (!canvas.picture_) canvas.picture_ = std::make_unique<CanvasPicture>();
    if (!canvas.changed_ && canvas.picture_->IsCurrent(canvas)) return;
    canvas.changed_ = false;
    canvas.picture_->Gather(canvas);
  }

  static void Draw() {
    const Vector2Int size = Window::Size();
    Matrix toClip;  // from pixels to -1 to 1
    toClip.m[0] = 2 / static_cast<float>(size.x), toClip.m[5] = 2 / static_cast<float>(size.y), toClip.m[10] = 0;
    toClip.m[12] = toClip.m[13] = -1;
    for (Canvas* canvas : Canvas::OnWindow())
      if (canvas->drawnOpacity_ > 0)
        canvas->picture_->Draw(toClip, canvas->Owner().WorldMatrix(), canvas->drawnOpacity_);
  }

  // Signs over the heads of enemies, prices, damage.
  static void DrawInWorld(Camera& camera) {
    static WorldPicture& picture = *new WorldPicture;
    const auto signs = Canvas::InWorldBefore(camera);
    for (const bool onTop : {false, true}) {
      picture.Begin(camera);
      for (const Canvas* canvas : signs)
        if (canvas->onTop == onTop && canvas->drawnOpacity_ > 0)
          picture.Add(*canvas->picture_, canvas->Owner().WorldMatrix(), canvas->drawnOpacity_);
      picture.Draw(camera.ToClip(), !onTop);
    }
  }
};

static const Loop::Joined gathering(Stage::Layout, 100, &ScreenPainter::Gather);
static const Loop::Joined drawing(Stage::Draw, DrawOrder::Screens, &ScreenPainter::Draw);
[[maybe_unused]] static const bool inWorld = (Camera::Drawing().Add(&ScreenPainter::DrawInWorld), true);

}  // namespace engine

// Draws the canvases, lowest first. What did not change since the last frame is sent to the graphics card as it is.
#include "engine/base/loop.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/canvas_picture.h"

namespace engine {

class ScreenPainter {
 public:
  // At the end of the layout, so that drawing does nothing but draw.
  static void Gather() {
    for (Canvas* canvas : Canvas::InDrawOrder()) {
      if (!canvas->IsVisible()) continue;
      if (!canvas->picture_) canvas->picture_ = std::make_unique<CanvasPicture>();
      if (!canvas->changed_ && canvas->picture_->IsCurrent(*canvas)) continue;
      canvas->changed_ = false;
      canvas->picture_->Gather(*canvas);
    }
  }

  static void Draw() {
    const Vector2Int size = Window::Size();
    Matrix toClip;  // from pixels to -1 to 1
    toClip.m[0] = 2 / static_cast<float>(size.x), toClip.m[5] = 2 / static_cast<float>(size.y), toClip.m[10] = 0;
    toClip.m[12] = toClip.m[13] = -1;
    for (Canvas* canvas : Canvas::InDrawOrder())
      if (!canvas->inWorld && canvas->picture_ && canvas->IsVisible())
        canvas->picture_->Draw(toClip * canvas->Owner().WorldMatrix(), canvas->alpha_, false);
  }

  static void DrawInWorld(Camera& camera) {
    const Matrix toClip = camera.ToClip();
    for (Canvas* canvas : Canvas::InDrawOrder())
      if (canvas->inWorld && canvas->picture_ && camera.layers.Has(canvas->Owner().Layer()) && canvas->IsVisible())
        canvas->picture_->Draw(toClip * canvas->Owner().WorldMatrix(), canvas->alpha_, true);
  }
};

static const Loop::Joined gathering(Stage::Layout, 100, &ScreenPainter::Gather);
static const Loop::Joined drawing(Stage::Draw, DrawOrder::Screens, &ScreenPainter::Draw);
[[maybe_unused]] static const bool joined = (Camera::Drawing().Add(&ScreenPainter::DrawInWorld), true);

}  // namespace engine

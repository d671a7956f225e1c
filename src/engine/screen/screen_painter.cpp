// Draws the canvases, lowest first. What did not change since the last frame is sent to the graphics card as it is.
#include <algorithm>
#include <vector>

#include "engine/base/loop.h"
#include "engine/picture/camera.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/canvas_picture.h"

namespace engine {

class ScreenPainter {
 public:
  // At the end of the layout, so that drawing does nothing but draw. When an atlas had to be emptied on the way, what
  // was put together before points to nothing: once more, then.
  static void Gather() {
    // Taking a photo may bring canvases, which are gone again when it is taken.
    static std::vector<Canvas*>& canvases = *new std::vector<Canvas*>;
    canvases = Canvas::InDrawOrder();
    for (int attempt = 0; attempt < 2; ++attempt) {
      const uint32_t atlas = AtlasVersion();
      for (Canvas* canvas : canvases)
        if (canvas->seen_) Gather(*canvas);
      if (atlas == AtlasVersion()) return;
    }
  }

  static void Gather(Canvas& canvas) {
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
    for (Canvas* canvas : Canvas::InDrawOrder())
      if (canvas->seen_ && !canvas->inWorld && canvas->picture_)
        canvas->picture_->Draw(toClip, canvas->Owner().WorldMatrix(), canvas->alpha_);
  }

  // Signs over the heads of enemies, prices, damage: all that a camera sees of them at once, the farthest first.
  static void DrawInWorld(Camera& camera) {
    static std::vector<std::pair<float, Canvas*>> seen;
    seen.clear();
    for (Canvas* canvas : Canvas::InDrawOrder()) {
      if (!canvas->seen_ || !canvas->inWorld || !canvas->picture_ || !camera.layers.Has(canvas->Owner().Layer()))
        continue;
      const float ahead = camera.ToScreen(canvas->Owner().Position()).z;
      if (ahead > camera.nearest && ahead < camera.farthest) seen.emplace_back(ahead, canvas);
    }
    std::ranges::sort(seen, std::greater());
    static WorldPicture& picture = *new WorldPicture;
    for (const bool onTop : {false, true}) {
      picture.Clear();
      for (const auto& [ahead, canvas] : seen)
        if (canvas->onTop == onTop) picture.Add(*canvas->picture_, canvas->Owner().WorldMatrix(), canvas->alpha_);
      picture.Draw(camera.ToClip(), !onTop);
    }
  }
};

static const Loop::Joined gathering(Stage::Layout, 100, &ScreenPainter::Gather);
static const Loop::Joined drawing(Stage::Draw, DrawOrder::Screens, &ScreenPainter::Draw);
[[maybe_unused]] static const bool inWorld = (Camera::Drawing().Add(&ScreenPainter::DrawInWorld), true);

}  // namespace engine

/*
 * Fits screens to the window and blocks touches, in three components that share no state. The
 * first narrows the safe area by the cut-outs and turns the rest into panel anchors, again
 * whenever the window's shape changes. The second compares the window's size on every update and
 * picks anew whether width or height sets the scale. The third keeps its canvas enabled for as
 * long as its set of keys isn't empty.
 */
#include "ui/screen_fitting.h"

#include "engine/base/register.h"
#include "engine/picture/window.h"

COMPONENT(game::SafeAreaUIAdjuster)
COMPONENT(game::CustomCanvasScaler)
COMPONENT(game::UIFullScreenBlocker)

namespace game {

// ---- SafeAreaUIAdjuster ----

static Rect Between(float left, float bottom, float right, float top) {
  return {left, bottom, right - left, top - bottom};
}

// What is left of the area beside a cut-out that touches an edge of the screen.
static Rect KeepClearOf(const Rect& cutout, const Rect& area, Vector2Int screen) {
  constexpr float Smallest = 10;
  if (cutout.width < Smallest || cutout.height < Smallest) return area;
  const float right = area.x + area.width, top = area.y + area.height;
  const float cutoutRight = cutout.x + cutout.width, cutoutTop = cutout.y + cutout.height;
  // The first edge that matches decides, top and bottom before the sides, so a cut-out in a corner
  // costs height and not width. On a screen 2400 high, one from 2300 up to the edge lowers the top
  // to 2300. The min and max keep the area from growing, and one pixel of tolerance absorbs
  // rounding.
  if (cutoutTop >= static_cast<float>(screen.y) - 1) return Between(area.x, area.y, right, std::min(top, cutout.y));
  if (cutout.y <= 1) return Between(area.x, std::max(area.y, cutoutTop), right, top);
  if (cutout.x <= 1) return Between(std::max(area.x, cutoutRight), area.y, right, top);
  if (cutoutRight >= static_cast<float>(screen.x) - 1) return Between(area.x, area.y, std::min(right, cutout.x), top);
  return area;
}

void SafeAreaUIAdjuster::OnCreated() {
  // Has to run before the first adjustment, which overwrites the anchors. An empty panel gets a 0
  // so that the indices stay in step.
  for (const Ref<RectTransform>& panel : rectPanelSafes) ownBottoms_.push_back(panel ? panel->AnchorMin().y : 0);
  AdjustForCutouts();
  Window::ShapeChanged().Add(this, &SafeAreaUIAdjuster::AdjustForCutouts);
}

void SafeAreaUIAdjuster::AdjustForCutouts() {
  const WindowShape& window = Window::Shape();
  Rect area = window.safeArea;
  // Each cut-out narrows what the ones before it have left.
  for (const Rect& cutout : window.cutouts) area = KeepClearOf(cutout, area, window.size);
  ApplySafeArea(area);
}

void SafeAreaUIAdjuster::ApplySafeArea(Rect area) {
  const Vector2 screen{static_cast<float>(Window::Size().x), static_cast<float>(Window::Size().y)};
  const float left = area.x / screen.x, right = (area.x + area.width) / screen.x;
  const float bottom = area.y / screen.y, top = (area.y + area.height) / screen.y;
  const bool hasTopInset = top < 1;
  for (size_t i = 0; i < rectPanelSafes.size(); ++i) {
    const Ref<RectTransform>& panel = rectPanelSafes[i];
    if (!panel) continue;
    // With a safe top at 0.96 the panel ends at 0.98 and keeps its author's bottom anchor. Without
    // room lost above, it takes the area as it is. Zero offsets then make the panel fill its
    // anchors exactly.
    panel->SetAnchors({left, hasTopInset ? ownBottoms_[i] : bottom}, {right, hasTopInset ? 1 - (1 - top) * 0.5f : top});
    panel->SetOffsetMin({});
    panel->SetOffsetMax({});
  }
}

// ---- CustomCanvasScaler ----

void CustomCanvasScaler::SetMatchWidthOrHeight() {
  constexpr float WidestPhone = 0.45f;
  currentScreenSize_ = Window::Size();
  const auto width = static_cast<float>(currentScreenSize_.x), height = static_cast<float>(currentScreenSize_.y);
  // A window of 1080 by 2520 has a ratio of 0.43 and follows the width. One of 1080 by 1920 has
  // 0.56: it gets 0.5 if the reference is 1080 wide too, else it follows the height.
  if (width / height <= WidestPhone)
    matchWidthOrHeight = 0;
  else
    matchWidthOrHeight = ApproximatelyEqual(referenceResolution.x, width) ? 0.5f : 1;
  Apply();
}

void CustomCanvasScaler::OnUpdate() {
  if (Window::Size() != currentScreenSize_) SetMatchWidthOrHeight();
}

// ---- UIFullScreenBlocker ----

void UIFullScreenBlocker::OnChecked() {
  if (!canvas) canvas = Get<Canvas>();
}
// Locks don't outlast a switch off and on: enabling starts with none.
void UIFullScreenBlocker::OnEnabled() {
  if (canvas) Unlock(AllKeys);
}

void UIFullScreenBlocker::Lock(int key) {
  // A set, so locking twice with one key needs a single Unlock.
  lockKeys_.insert(key);
  canvas->SetOverridesSorting(true);
  canvas->SetEnabled(true);
}

void UIFullScreenBlocker::Unlock(int key) {
  if (key == AllKeys) lockKeys_.clear();
  lockKeys_.erase(key);
  // After Lock(1) and Lock(2), Unlock(1) leaves the canvas on and Unlock(2) turns it off.
  if (lockKeys_.empty()) canvas->SetEnabled(false);
}

}  // namespace game

/*
 * Moves a content rectangle inside a viewport by finger, wheel or code. A drag places the content
 * relative to where finger and content began, and its speed is noted once a picture; after release
 * OnLateUpdate lets it glide on at that speed or springs it back from an end. Overshoot holds the
 * rule for the ends, which the drag, the wheel and the gliding share. Enabled views stand in a
 * common list, through which TellAllMoved reports changed positions to their listeners.
 */
#include "engine/screen/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/canvas.h"
#include "engine/screen/layout.h"

COMPONENT(engine::ScrollView)

namespace engine {
namespace {

PerRun<std::vector<Ref<ScrollView>>> views;

constexpr float Still = 1;  // units a second

// Moves on at a falling speed, towards a place that it reaches without passing it.
float SpringTo(float at, float target, float& speed, float smoothTime, float seconds) {
  // A damped spring, with decay as an approximation of exp(-x) that stays stable in long frames.
  // From 100 away at rest, with smoothTime 0.1 and 0.016 seconds, x is 0.32, decay about 0.726,
  // and 95.9 remain.
  const float stiffness = 2 / std::max(smoothTime, 0.0001f), x = stiffness * seconds;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const float away = at - target, carried = (speed + stiffness * away) * seconds;
  speed = (speed - stiffness * carried) * decay;
  const float result = target + (away + carried) * decay;
  // Still on the near side of the target. Otherwise it has arrived or would pass, so it stops
  // exactly there and the speed is cleared.
  if ((target > at) != (result > target)) return result;
  speed = 0;
  return target;
}

// Beyond an end the content follows ever less, and never further than the view is long.
float Stretched(float beyond, float viewSize) {
  // In a view 1000 long, 100 beyond the end show as about 52, and 1000 as about 355. The sign of
  // beyond is kept.
  return viewSize <= 0 ? 0
                       : (1 - 1 / (std::abs(beyond) * 0.55f / viewSize + 1)) * viewSize * (beyond < 0 ? -1.0f : 1.0f);
}

}  // namespace

void ScrollView::SetContent(Ref<RectTransform> rect) { content = rect; }
Ref<RectTransform> ScrollView::Viewport() const { return viewport ? viewport : Get<RectTransform>(); }

// ---- where the content is ----

ScrollView::Extent ScrollView::Measure() const {
  // Both rectangles in the viewport's space. The corners are sorted by min and max, since a turned
  // or mirrored content can swap them. The content must be set; callers check that first.
  const Ref<RectTransform> view = Viewport();
  const Rect room = view->LocalRect(), inside = content->LocalRect();
  const Vector2 a = content->PointIn(*view, {inside.x, inside.y}),
                b = content->PointIn(*view, {inside.x + inside.width, inside.y + inside.height});
  return {{std::min(a.x, b.x), std::min(a.y, b.y)},
          {std::max(a.x, b.x), std::max(a.y, b.y)},
          {room.x, room.y},
          {room.x + room.width, room.y + room.height}};
}

// What would have to be added to bring the content back between its ends. A short content stays at the left and the
// top.
Vector2 ScrollView::Overshoot(Vector2 moved) const {
  // Without ends there is nothing to correct, so callers may add the result in any mode.
  if (ends == Ends::None) return {};
  const Extent e = Measure();
  const Vector2 low = e.contentMin + moved, high = e.contentMax + moved;
  Vector2 back;
  if (horizontal) {
    // If the content's left edge lies right of the view's, or the content is no wider than the
    // view, the left edges are joined. Only a longer content can be held at its right edge.
    if (low.x > e.viewMin.x || high.x - low.x <= e.viewMax.x - e.viewMin.x)
      back.x = e.viewMin.x - low.x;
    else if (high.x < e.viewMax.x)
      back.x = e.viewMax.x - high.x;
  }
  if (vertical) {
    if (high.y < e.viewMax.y || high.y - low.y <= e.viewMax.y - e.viewMin.y)
      back.y = e.viewMax.y - high.y;
    else if (low.y > e.viewMin.y)
      back.y = e.viewMin.y - low.y;
  }
  return back;
}

void ScrollView::MoveContent(Vector2 by) {
  if (!horizontal) by.x = 0;
  if (!vertical) by.y = 0;
  if (by.x != 0 || by.y != 0) content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

Vector2 ScrollView::NormalizedPosition() const {
  if (!content) return {0, 1};
  const Extent e = Measure();
  const auto part = [](float contentLow, float contentHigh, float viewLow, float viewHigh, float whenShort) {
    const float hidden = (contentHigh - contentLow) - (viewHigh - viewLow);
    // The fraction of the hidden length that lies left of or below the view: content from -300 to
    // 700 in a view from 0 to 500 hides 500 and gives 0.6. With next to nothing hidden the
    // division would be meaningless, so a fixed value stands in.
    return hidden <= 0.01f ? whenShort : (viewLow - contentLow) / hidden;
  };
  return {part(e.contentMin.x, e.contentMax.x, e.viewMin.x, e.viewMax.x, 0),
          part(e.contentMin.y, e.contentMax.y, e.viewMin.y, e.viewMax.y, 1)};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
  if (!content) return;
  if (Canvas* const canvas = content->GetCanvas(); canvas) Layout::Rebuild(*content);  // its size may not be known yet
  const Extent e = Measure();
  const Vector2 hidden = (e.contentMax - e.contentMin) - (e.viewMax - e.viewMin);
  // The reverse of NormalizedPosition. A content shorter than the view ends up at the top: 200 in
  // a view of 500 has hidden -300, so its lower edge goes 300 above the view's.
  const Vector2 low{e.viewMin.x - std::max(hidden.x, 0.0f) * position.x,
                    e.viewMin.y - hidden.y * (hidden.y > 0 ? position.y : 1)};
  // Otherwise an earlier glide would carry the content away from the place just set.
  velocity_ = {};
  MoveContent(low - e.contentMin);
}

// ---- the finger ----

void ScrollView::OnBeginDrag(Touch& touch) {
  if (!finger_) Follow(touch);
}

void ScrollView::Follow(const Touch& touch) {
  if (!content || !IsRunning()) return;
  const auto point = Viewport()->ScreenToLocal(touch.position, touch.camera);
  if (!point) return;
  finger_ = touch.finger;
  dragStart_ = *point;
  contentStart_ = lastPosition_ = content->AnchoredPosition();
}

void ScrollView::OnDrag(Touch& touch) {
  if (!content || !IsSeen()) return finger_.reset();  // a screen that was put away lies far from the finger
  // Also lets a finger that is already dragging take over when none is followed, measured from
  // where it is now. While one is followed, others are ignored.
  if (!finger_) Follow(touch);
  if (finger_ != touch.finger) return;
  const auto point = Viewport()->ScreenToLocal(touch.position, touch.camera);
  if (!point) return;
  // Measured from the start of the drag and not from the last event, so that the content comes
  // back under the finger after it was held at an end.
  const Vector2 wanted = contentStart_ + (*point - dragStart_) - content->AnchoredPosition();
  const Vector2 back = Overshoot(wanted);
  Vector2 by = wanted + back;
  // First the content is put exactly at its end, then the damped part is given back. Pulled 100
  // beyond the end of a view 1000 long, back is -100 and the content comes to stand about 52
  // beyond.
  if (ends == Ends::Springy) {
    const Vector2 view = Viewport()->Size();
    by -= Vector2{Stretched(back.x, view.x), Stretched(back.y, view.y)};
  }
  MoveContent(by);
}

void ScrollView::OnEndDrag(Touch& touch) {
  if (finger_ == touch.finger) finger_.reset();
}

void ScrollView::OnWheel(Touch& touch) {
  if (!content || !IsRunning()) return;
  Vector2 by = touch.wheel * -wheelSpeed;
  // A view that scrolls along one axis only takes the stronger of the two wheel directions, so
  // that either kind of wheel moves it.
  if (vertical && !horizontal && std::abs(by.x) > std::abs(by.y)) by.y = by.x;
  if (horizontal && !vertical) by.x = std::abs(by.y) > std::abs(by.x) ? by.y : by.x;
  MoveContent(by + Overshoot(by));
}

// ---- gliding on ----

bool ScrollView::IsSeen() {
  // The canvas is looked up again only when the version changed. OnEnabled sets a version that
  // forces the first lookup.
  if (groundsVersion_ != Canvas::GroundsVersion()) {
    groundsVersion_ = Canvas::GroundsVersion();
    ground_ = Ref<Canvas>(Canvas::GroundOf(Owner()));
  }
  return ground_ && ground_->TakesPart();
}

// A finger moves it once a picture.
void ScrollView::NoteSpeed() {
  constexpr float Sharpness = 10;
  const float seconds = Time::PictureDelta();
  // Further calls within the same picture end here, before lastPosition_ is touched; otherwise
  // they would measure no movement and pull the speed down.
  if (std::exchange(picture_, Time::Picture()) == Time::Picture()) return;
  const Vector2 at = content->AnchoredPosition(), speed = (at - std::exchange(lastPosition_, at)) / seconds;
  // Blends the new speed in by a share that depends on the time passed, about 15% at 60 pictures a
  // second, so that one uneven step does not decide the glide.
  velocity_ = inertia ? Lerp(velocity_, speed, 1 - std::exp(-Sharpness * seconds)) : Vector2{};
}

void ScrollView::OnLateUpdate() {
  const float seconds = Time::UnscaledDelta();
  if (!content || seconds <= 0) return;
  if (finger_) return NoteSpeed();
  const bool isMoving = velocity_.x != 0 || velocity_.y != 0;
  // A view at rest whose state is the same as after its last pass has nothing to do. Any other
  // change, such as a new content size, lets it check its ends again.
  if ((!isMoving && settled_ == Now()) || !IsSeen()) return;

  const Vector2 back = Overshoot({});
  const Vector2 at = content->AnchoredPosition();
  Vector2 to = at;
  const auto glide = [&](float Vector2::*part) {
    // Beyond a springy end the spring comes before the inertia and takes over the present speed,
    // so that a fast glide turns back smoothly.
    if (ends == Ends::Springy && std::abs(back.*part) > 0.01f) {
      to.*part = SpringTo(at.*part, at.*part + back.*part, velocity_.*part, elasticity, seconds);
    } else if (inertia) {
      // The power of the time makes the slowing independent of the frame rate: at a rate of 0.1 a
      // tenth of the speed is left after a second, in however many steps.
      velocity_.*part *= std::pow(decelerationRate, seconds);
      if (std::abs(velocity_.*part) < Still) velocity_.*part = 0;
      to.*part += velocity_.*part * seconds;
    } else {
      velocity_.*part = 0;
    }
  };
  if (horizontal) glide(&Vector2::x);
  if (vertical) glide(&Vector2::y);
  const Vector2 by = to - at;
  MoveContent(ends == Ends::Firm ? by + Overshoot(by) : by);
  settled_ = Now();
}

// ---- telling ----

void ScrollView::OnEnabled() {
  views->emplace_back(this);
  told_ = {};
  groundsVersion_ = UINT32_MAX;
}
void ScrollView::OnDisabled() {
  std::erase(*views, Ref<ScrollView>(this));
  finger_.reset();
  velocity_ = {};
}

bool ScrollView::TellAllMoved() {
  bool any = false;
  for (size_t i = 0; i < views->size(); ++i) {
    // Taken by index and copied, because a listener may enable or disable views and so change the
    // list during the loop.
    const Ref<ScrollView> view = (*views)[i];
    if (!view || !view->content) continue;
    const State now = view->Now();
    if (view->told_ == now || !view->IsSeen()) continue;
    // Noted before the listener runs, so that a move made by the listener itself counts as new in
    // the next call. An unseen view is skipped without noting, and is told once it is seen again.
    view->told_ = now;
    any = true;
    Guarded(*view, "scroll", [&] { view->onValueChanged(view->NormalizedPosition()); });
  }
  return any;
}

}  // namespace engine

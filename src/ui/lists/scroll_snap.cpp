/*
 * Brings the item nearest to a line in the window to rest on that line once scrolling has died
 * down. Drag and scroll events lead to WaitForRest, which notes the time and keeps a single
 * CheckScrollStop running; when the list is quiet and slow, that starts SnapToNearestItem. snap_
 * holds either this movement or one from SnapToIndex, and while it runs scroll events start no new
 * wait. Positions and sizes come from the IFS_Data beside it, so its slots have to be laid out
 * first.
 */
#include "ui/lists/scroll_snap.h"

#include <limits>

#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/touch.h"

COMPONENT(game::ScrollSnap)

namespace game {

void ScrollSnap::OnChecked() {
  // Has to stay above zero: the slowest speed in SnapToNearestItem derives from it, and at zero
  // the loop might not reach its target.
  snapSpeed = std::max(snapSpeed, 0.1f);
  snapThreshold = std::max(snapThreshold, 0.01f);
  snapDeceleration = std::clamp(snapDeceleration, 0.5f, 0.99f);
  velocityPredictionFactor = std::clamp(velocityPredictionFactor, 0.0f, 1.0f);
  snapPositionNormalized = std::clamp(snapPositionNormalized, 0.0f, 1.0f);
  scrollStopDelay = std::max(scrollStopDelay, 0.01f);
  velocityThreshold = std::max(velocityThreshold, 0.0f);
}

void ScrollSnap::OnStarted() {
  scrollData_ = Get<IFS_Data>();
  scrollView_ = scrollData_ ? scrollData_->ScrollRect() : nullptr;
  // Without a list or its scroll view nothing is subscribed, so the event handlers can use both
  // unchecked.
  if (!scrollView_) return;
  scrollView_->onValueChanged.Add(this, &ScrollSnap::OnScrollValueChanged);
  const Ref<EventTrigger> touches = scrollView_->Owner().GetOrAdd<EventTrigger>();
  touches->beginDrag.Add(this, &ScrollSnap::OnBeginDrag);
  touches->endDrag.Add(this, &ScrollSnap::OnEndDrag);
}
void ScrollSnap::OnDestroyed() {
  if (scrollView_) scrollView_->onValueChanged.Remove(this, &ScrollSnap::OnScrollValueChanged);
}

// ---- when ----

void ScrollSnap::OnBeginDrag(Touch&) {
  isDragging_ = true;
  // The finger takes over: neither a running snap nor a pending one may move the content during a
  // drag.
  snap_.Stop(), stopCheck_.Stop();
}
void ScrollSnap::OnEndDrag(Touch&) {
  isDragging_ = false;
  WaitForRest();
}
void ScrollSnap::OnScrollValueChanged(Vector2) {
  if (!isDragging_ && !snap_.IsRunning()) WaitForRest();
}
void ScrollSnap::WaitForRest() {
  // Noted even while a check is running, since that check reads it and so waits longer.
  lastScrollTime_ = Time::Now();
  if (enableSnap && !stopCheck_.IsRunning()) stopCheck_ = StartRoutine(CheckScrollStop());
}

Task<> ScrollSnap::CheckScrollStop() {
  co_await Seconds(scrollStopDelay);
  // Both have to hold: no event for the whole delay, and a speed below the threshold.
  while (Time::Now() - lastScrollTime_ < scrollStopDelay || std::abs(Speed()) >= velocityThreshold)
    co_await NextFrame();
  // Asked again because snapping may have been switched off, or SnapToIndex called, during the
  // wait.
  if (enableSnap && !snap_.IsRunning()) snap_ = StartRoutine(SnapToNearestItem());
}

// ---- where ----

float ScrollSnap::Speed() const {
  return scrollData_->IsVertical() ? scrollView_->Velocity().y : scrollView_->Velocity().x;
}

Vector2 ScrollSnap::PredictedPosition() const {
  constexpr float LostPerStep = 1 - 0.96f;  // of the speed
  // Estimates where the list would coast to. If each step keeps 0.96 of the speed, the steps add
  // up to 1 / 0.04 = 25 times the first. At speed 1000, a step of 0.02 and factor 1 that is 500
  // ahead; factor 0.5 gives 250.
  const float ahead = velocityPredictionFactor * Time::FixedStep() * Speed() / LostPerStep;
  const Vector2 present = scrollView_->Content()->AnchoredPosition();
  return scrollData_->IsVertical() ? present + Vector2{0, ahead} : present + Vector2{ahead, 0};
}

float ScrollSnap::SnapLine() const {
  const Vector2 window = scrollData_->ViewportSize();
  // Measured from the window's leading edge: 0 is the top or left, 1 the far end, and 0.5 in a
  // window of 500 gives 250.
  return (scrollData_->IsVertical() ? window.y : window.x) * snapPositionNormalized;
}

float ScrollSnap::ItemPosition(const IFS_PlaceHolder& item, Vector2 content) const {
  // Moves from the item's pivot to its middle. The result is the distance of that middle from the
  // window's leading edge: a middle at y -1050 with the content at 800 gives 250.
  const Vector2 middle = item.AnchoredPosition + item.Size * (Vector2{0.5f, 0.5f} - item.Pivot);
  return scrollData_->IsVertical() ? -middle.y - content.y : middle.x + content.x;
}

const IFS_PlaceHolder* ScrollSnap::FindNearestItem() const {
  const Vector2 content = PredictedPosition();
  const IFS_PlaceHolder* nearest = nullptr;
  float least = std::numeric_limits<float>::max();
  for (const IFS_Slot& slot : scrollData_->PlaceHolders()) {
    if (slot->IsSpace()) continue;
    // On equal distances the earlier slot wins. A list with no items, or only spaces, gives null,
    // and SnapToNearestItem then ends without moving.
    const float distance = std::abs(ItemPosition(*slot, content) - SnapLine());
    if (distance < least) least = distance, nearest = slot.get();
  }
  return nearest;
}

Vector2 ScrollSnap::TargetOf(const IFS_PlaceHolder& item) const {
  const Vector2 present = scrollView_->Content()->AnchoredPosition();
  const Vector2 longest = scrollData_->ContentSize() - scrollData_->ViewportSize();
  // With the content at zero, ItemPosition is the distance from the start of the list: 1050 less a
  // snap line of 250 asks for 800. The clamp means that items near either end may rest off the
  // line.
  const float wanted = ItemPosition(item, {}) - SnapLine();
  if (scrollData_->IsVertical()) return {present.x, std::clamp(wanted, 0.0f, std::max(longest.y, 0.0f))};
  return {-std::clamp(wanted, 0.0f, std::max(longest.x, 0.0f)), present.y};
}

// ---- how ----

void ScrollSnap::Arrive(Vector2 target) {
  // Sets the exact target, then stops the view's own movement so that it does not carry the
  // content on.
  scrollData_->SetContentAnchor(target);
  scrollView_->StopMovement();
}

// Slows down from frame to frame, but never so far that it would not arrive.
Task<> ScrollSnap::SnapToNearestItem() {
  constexpr float UnitsPerSpeed = 50, SlowestShare = 0.1f;
  const IFS_PlaceHolder* const item = FindNearestItem();
  if (!item) co_return;
  const Vector2 target = TargetOf(*item);
  Vector2 position = scrollView_->Content()->AnchoredPosition();
  // Read before StopMovement, like the prediction in FindNearestItem, as both need the speed the
  // list still has. A faster list starts the snap at its own speed.
  float speed = std::max(std::abs(Speed()), snapSpeed * UnitsPerSpeed);
  const float slowest = snapSpeed * UnitsPerSpeed * SlowestShare;
  scrollView_->StopMovement();
  while (Distance(position, target) >= snapThreshold) {
    position = MoveTowards(position, target, speed * Time::Delta());
    scrollData_->SetContentAnchor(position);
    // With snapSpeed 10 and deceleration 0.9, a slow list starts at 500, goes on with 450 and 405,
    // and never falls below 50. The factor applies per frame, not per second.
    speed = std::max(speed * snapDeceleration, slowest);
    co_await NextFrame();
  }
  Arrive(target);
}

void ScrollSnap::SnapToIndex(int index) {
  const auto& slots = scrollData_->PlaceHolders();
  if (index < 0 || index >= static_cast<int>(slots.size())) return;
  // Replaces a snap under way, so that two routines do not pull at the content. This works with
  // enableSnap off too.
  snap_.Stop();
  snap_ = StartRoutine(GlideTo(TargetOf(*slots[static_cast<size_t>(index)])));
}

Task<> ScrollSnap::GlideTo(Vector2 target) {
  constexpr float Duration = 0.3f;
  const Vector2 start = scrollView_->Content()->AnchoredPosition();
  for (float elapsed = 0; elapsed < Duration;) {
    // Takes the same time for any distance. The last step may pass the duration, so Arrive sets
    // the target itself.
    elapsed += Time::Delta();
    scrollData_->SetContentAnchor(Lerp(start, target, SmoothStep(elapsed / Duration)));
    co_await NextFrame();
  }
  Arrive(target);
}

}  // namespace game

/*
 * Keeps a number between two ends and turns it into anchors for a fill and a handle, and turns a
 * finger's place back into a number. Presses and drags go through MoveTo to SetNormalizedValue and
 * from there to Set, which limits, stores, shows and then tells. One finger at a time has hold of
 * it.
 */
#include "engine/screen/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/base/register.h"

COMPONENT(engine::Slider)

namespace engine {

float Slider::Kept(float wanted) const {
  // NaN fails every comparison, so the limits below would let it through, and Set would take it
  // for a change each time.
  if (std::isnan(wanted)) return std::min(minValue, maxValue);  // a part of nothing
  // The ends may stand in reverse: between 10 and 0, a wanted 12 becomes 10.
  return std::min(std::max(wanted, std::min(minValue, maxValue)), std::max(minValue, maxValue));
}

void Slider::Set(float wanted, bool notify) {
  wanted = Kept(wanted);
  if (std::exchange(value, wanted) == wanted) return;
  ShowValue();
  if (notify) onValueChanged(value);
}

void Slider::SetRange(float min, float max) {
  minValue = min, maxValue = max;
  Set(value, true);
  // Set stops early when the value still fits, yet its part has changed: 5 is half of 0 to 10, but
  // a quarter of 0 to 20.
  ShowValue();
}

float Slider::NormalizedValue() const {
  return maxValue == minValue ? 0 : std::clamp((value - minValue) / (maxValue - minValue), 0.0f, 1.0f);
}

void Slider::OnChecked() {
  Selectable::OnChecked();
  value = Kept(value);
}
void Slider::OnEnabled() {
  Selectable::OnEnabled();
  ShowValue();
}
void Slider::OnDisabled() {
  Selectable::OnDisabled();
  finger_.reset();
}

// The fill ends, and the handle stands, at that part of their parents.
void Slider::ShowValue() {
  const float part = NormalizedValue();
  const auto at = [&](float other) { return axis == Axis::Horizontal ? Vector2{part, other} : Vector2{other, part}; };
  if (fill) fill->SetAnchors({0, 0}, at(1));
  // Only the anchors along the axis move; those across it are kept.
  if (handle)
    handle->SetAnchors(at(axis == Axis::Horizontal ? handle->AnchorMin().y : handle->AnchorMin().x),
                       at(axis == Axis::Horizontal ? handle->AnchorMax().y : handle->AnchorMax().x));
}

void Slider::OnPointerDown(Touch& touch) {
  Selectable::OnPointerDown(touch);
  if (!finger_) finger_ = touch.finger;
  OnDrag(touch);
}
void Slider::OnPointerUp(Touch& touch) {
  Selectable::OnPointerUp(touch);
  if (finger_ == touch.finger) finger_.reset();
}
void Slider::OnDrag(Touch& touch) {
  if (finger_ == touch.finger) MoveTo(touch);
}

void Slider::MoveTo(Touch& touch) {
  if (!IsUsable()) return;
  const Ref<RectTransform> moving = handle ? handle : fill;
  const RectTransform* const room = moving ? moving->ParentRect() : RectTransform::Of(Owner());
  const auto point = room ? room->ScreenToLocal(touch.position, touch.camera) : std::nullopt;
  if (!point) return;
  const Rect r = room->LocalRect();
  SetNormalizedValue(std::clamp(axis == Axis::Horizontal ? (point->x - r.x) / std::max(r.width, 1.0f)
                                                         : (point->y - r.y) / std::max(r.height, 1.0f),
                                0.0f, 1.0f));
}

}  // namespace engine

/*
 * Plays two curves over elapsed time and applies them as an offset and a scale relative to where
 * the object stood when it was enabled. Disabling shows both curves' zero, which puts it back
 * there.
 */
#include "ui/visuals/smooth_transform_with_loop.h"

#include <cmath>

#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/rect_transform.h"

COMPONENT(game::SmoothTransformWithLoop)

namespace game {

void SmoothTransformWithLoop::SetCurveLoopMode() {
  // Indexed by WrapType, so the order must match that enum's values.
  constexpr Beyond After[] = {Beyond::Hold, Beyond::Repeat, Beyond::PingPong};
  movementCurve.after = scaleCurve.after = After[static_cast<int>(loopType)];
}

void SmoothTransformWithLoop::OnEnabled() {
  // Objects with a RectTransform are read and moved by anchored position, others by local
  // position; Show makes the same choice.
  const RectTransform* const rect = RectTransform::Of(Owner());
  const Vector2 anchored = rect ? rect->AnchoredPosition() : Vector2();
  homePosition_ = rect ? Vector3{anchored.x, anchored.y, 0} : Owner().LocalPosition();
  homeScale_ = Owner().LocalScale();
  elapsedTime_ = 0;
}

void SmoothTransformWithLoop::OnUpdate() {
  elapsedTime_ += Time::Delta();
  if (loopType == WrapType::Once) elapsedTime_ = std::min(elapsedTime_, double{duration});
  constexpr double Many = 1000;  // passes, an even number: it goes on in the same direction
  // Counts passes: 5 seconds at a duration of 2 give 2.5, halfway through the third. Taking the
  // remainder keeps the number small enough for a float to stay exact after long running.
  const auto part = static_cast<float>(std::fmod(DivideOrZero(elapsedTime_, double{duration}), Many));
  Show(movementCurve.At(part), scaleCurve.At(part));
}

void SmoothTransformWithLoop::Show(float movement, float scale) {
  const Vector3 position = homePosition_ + targetPositionOffset * movement;
  if (RectTransform* const rect = RectTransform::Of(Owner()))
    rect->SetAnchoredPosition({position.x, position.y});
  else
    Owner().SetLocalPosition(position);
  Owner().SetLocalScale(LerpUnclamped(homeScale_, targetScale, scale));
}

}  // namespace game

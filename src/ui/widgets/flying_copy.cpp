/*
 * Lays a copy over an original and flies it to another place. FlyTo starts from whatever position
 * and scale the copy has, which LayOver sets, so LayOver comes first.
 */
#include "ui/widgets/flying_copy.h"

#include "engine/base/register.h"
#include "engine/base/tween.h"

COMPONENT(game::FlyingCopy)

namespace game {

constexpr Vector2 Middle{0.5f, 0.5f};

void FlyingCopy::LayOver(const RectTransform& original) {
  RectTransform& rect = *RectTransform::Of(Owner());
  // Anchors that coincide keep the size independent of the parent's.
  rect.SetAnchors(Middle, Middle);
  rect.SetPivot(Middle);
  rect.SetSize(original.Size());
  Owner().SetPosition(original.WorldCenter());
  Owner().SetLocalRotation({});
  Owner().SetLocalScale(Vector3::One() * std::max(previewScale, 0.01f));
  Owner().MoveToFront();
}

Task<> FlyingCopy::FlyTo(const RectTransform& place) {
  // Both ends are read once, so a place that moves during the flight is not followed.
  const Vector3 from = Owner().Position(), to = place.WorldCenter(), size = Owner().LocalScale(),
                last = Vector3::One() * std::max(arrivalScale, 0.01f);
  isFlying_ = true;
  const TweenHandle flight = Tween(0.0f, 1.0f, std::max(flyDuration, 0.01f))
                                 .With(Ease::InOutSine)
                                 .Unscaled()
                                 .EndsWith(this)
                                 .Run([this, from, to, size, last](float way) {
                                   Owner().SetPosition(Lerp(from, to, way));
                                   Owner().SetLocalScale(Lerp(size, last, way));
                                 });
  // The flag stays set until the tween has ended; OnDisabled clears it as well.
  co_await flight.Ended();
  isFlying_ = false;
}

}  // namespace game

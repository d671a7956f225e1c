/*
 * Swings the target's z angle between two limits, added to the angles it had when Play began.
 */
#include "ui/widgets/loop_rotate_z_animator.h"

#include "engine/base/register.h"

COMPONENT(game::LoopRotateZAnimator)

namespace game {

void LoopRotateZAnimator::OnChecked() {
  if (!target) target = Get<RectTransform>();
}

void LoopRotateZAnimator::Play() {
  // This comes before rest_ is read: a second Play in mid-swing would otherwise take the tilted
  // angle for the rest.
  Stop();
  if (!target) return;
  rest_ = target->Owner().LocalEulerAngles();
  const auto turn = [this](float angle) { target->Owner().SetLocalEulerAngles(rest_ + Vector3{0, 0, angle}); };
  constexpr float Shortest = 0.01f;
  motion_ = Tween(minAngle, maxAngle, std::max(halfCycleDuration, Shortest))
                .InLegs(-1, Legs::BackAndForth)
                .Unscaled()
                .EndsWith(this)
                .Run(turn);
}

void LoopRotateZAnimator::Stop() {
  // Without a running motion, rest_ may be unset or out of date, so the angles are left alone.
  if (!motion_.IsActive()) return;
  motion_.Cancel();
  if (target) target->Owner().SetLocalEulerAngles(rest_);
}

}  // namespace game

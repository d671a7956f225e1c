/*
 * Starts tweens on a throwaway scene object, one for each flag that is on, and two more that do
 * without a flag. Each lasts only Moment, so the object is needed just briefly; the float tween
 * started last destroys it when it ends.
 */
#include "ui/tween_warm_up_controller.h"

#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/screen/canvas.h"

COMPONENT(game::TweenWarmUpController)

namespace game {

constexpr float Moment = 0.01f;  // seconds

void TweenWarmUpController::OnCreated() {
  const Ref<SceneObject> dummy = SceneObject::Make("tween warm-up");
  if (warmUpScale)
    Tween(Vector3(), Vector3::One(), Moment).EndsWith(dummy).Run([dummy](Vector3 scale) {
      dummy->SetLocalScale(scale);
    });
  // The group is added to the dummy before Run starts the tween, and the callback captures that
  // one group instead of looking it up at each step.
  if (warmUpAlpha)
    Tween(0.0f, 1.0f, Moment).EndsWith(dummy).Run([group = dummy->Add<CanvasGroup>()](float alpha) {
      group->SetAlpha(alpha);
    });
  if (warmUpPosition)
    Tween(Vector3(), Vector3::One(), Moment).EndsWith(dummy).Run([dummy](Vector3 position) {
      dummy->SetLocalPosition(position);
    });
  if (warmUpRotation)
    Tween(Quaternion(), Quaternion::Euler(0, 90, 0), Moment).EndsWith(dummy).Run([dummy](Quaternion rotation) {
      dummy->SetLocalRotation(rotation);
    });
  if (warmUpColor)
    Tween(Color{0, 0, 0, 1}, Color{1, 1, 1, 1}, Moment)
        .EndsWith(dummy)
        .Run([picture = dummy->Add<SpriteRenderer>()](Color color) { picture->SetColor(color); });
  Tween(Vector2(), Vector2{1, 1}, Moment).Run([](Vector2) {});
  // Not tied to the dummy by EndsWith, unlike those above, because its own end is what removes the
  // dummy.
  Tween(0.0f, 1.0f, Moment).OnEnd([dummy] { Destroy(dummy); }).Run([](float) {});
}

}  // namespace game

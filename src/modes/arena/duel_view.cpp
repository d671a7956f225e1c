/*
 * Leads the gameplay camera by making this component's own object its target. Show remembers the
 * camera's offset, Follow moves the object and widens the offset on each late update, and End
 * gives both back. A set hero_ means that the camera is borrowed.
 */
#include "modes/arena/duel_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/register.h"
#include "player/camera/gameplay_camera.h"

COMPONENT(game::DuelView)

namespace game {

void DuelView::Show(Ref<SceneObject> hero, Ref<SceneObject> rival) {
  // Ending an earlier duel first restores the offset, so the one saved below is not an already
  // widened one.
  End();
  const auto camera = GameplayCamera::Instance();
  if (!camera || !hero || !rival) return;
  hero_ = hero, rival_ = rival;
  usualOffset_ = camera->offset;
  camera->target = Owner();
  Follow();
  camera->SnapToTarget();
}

void DuelView::End() {
  const auto camera = GameplayCamera::Instance();
  if (const auto hero = std::exchange(hero_, nullptr); hero && camera) {
    camera->target = hero;
    camera->offset = usualOffset_;
  }
}

void DuelView::OnLateUpdate() {
  if (hero_ && rival_) Follow();
}

// A phone is high, and the thumb covers its lower end.
void DuelView::Follow() {
  constexpr float Aside = 0.5f, Above = 0.2f, Below = 0.6f;  // of the way to the rival
  constexpr float HalfWidth = 2.6f, Farthest = 1.4f;
  const auto camera = GameplayCamera::Instance();
  if (!camera) return;
  const Vector3 way = rival_->Position() - hero_->Position();
  Owner().SetPosition(hero_->Position() + Vector3{way.x * Aside, 0, way.z * (way.z > 0 ? Above : Below)});
  // Fighters 6.5 apart sideways give 3.25 / 2.6 = 1.25 times the offset. Up to 5.2 it stays at 1,
  // from 7.28 on at 1.4.
  camera->offset = usualOffset_ * std::clamp(std::abs(way.x) / 2 / HalfWidth, 1.0f, Farthest);
}

}  // namespace game

#include "enemies/transparent_figure.h"

#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/screen/canvas.h"
#include "engine/space/collider.h"

COMPONENT(game::TransparentFigure)

namespace game {

void TransparentFigure::OnChecked() {
  const auto enemy = top ? GetInParents<EnemyBase>() : nullptr;
  const auto veil = Get<CapsuleCollider>(), body = enemy ? enemy->Get<CapsuleCollider>() : nullptr;
  if (!veil || !body) return;
  const float height = top->LocalPosition().y;
  veil->SetCenter(Vector3::Up() * (height / 2));
  veil->SetRadius(body->Radius() * breadth);
  veil->SetHeight(height);
}

void TransparentFigure::OnCreated() {
  const auto enemy = top ? GetInParents<EnemyBase>() : nullptr;
  const auto figure = enemy ? enemy->GetInChildren<Animator>(Search::WithInactive) : nullptr;
  if (figure) look_.Take(figure->Owner());
  look_.SetAlpha(1);  // so that nothing is allocated in a fight
}

// It doesn't flicker when somebody runs around it.
void TransparentFigure::SetNormal() {
  constexpr double Hold = 0.4;
  goal_ = 1;
  heldUntil_ = Time::Now() + Hold;
}

void TransparentFigure::OnUpdate() {
  if (shown_ == goal_ || (goal_ == 1 && Time::Now() < heldUntil_)) return;
  shown_ = MoveTowards(shown_, goal_, Time::Delta() / seconds);
  look_.SetAlpha(shown_);
  for (const Ref<CanvasGroup>& sign : signs)
    if (sign) sign->SetAlpha(shown_);
}

}  // namespace game

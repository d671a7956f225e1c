#include "enemies/transparent_figure.h"

#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/collider.h"

COMPONENT(game::TransparentFigure)

namespace game {

void TransparentFigure::OnChecked() {
  const auto veil = Get<CapsuleCollider>();
  const auto enemy = GetInParents<EnemyBase>();
  const auto body = enemy ? enemy->Get<CapsuleCollider>() : nullptr;
  if (!veil || !body) return;
  veil->SetCenter(body->Center());
  veil->SetRadius(body->Radius() * breadth);
  veil->SetHeight(body->Height());
}

void TransparentFigure::OnCreated() {
  const auto enemy = GetInParents<EnemyBase>();
  const auto figure = enemy ? enemy->GetInChildren<Animator>(Search::WithInactive) : nullptr;
  if (figure) look_.Take(figure->Owner());
}

void TransparentFigure::OnUpdate() {
  if (shown_ == goal_) return;
  shown_ = MoveTowards(shown_, goal_, Time::Delta() / seconds);
  look_.SetAlpha(shown_);
}

}  // namespace game

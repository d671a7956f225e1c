#include "enemies/transparent_figure.h"

#include <cmath>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/collider.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"

COMPONENT(game::TransparentFigure)

namespace game {

void TransparentFigure::OnCreated() {
  body_ = Get<CapsuleCollider>();
  if (const auto figure = GetInChildren<Animator>(Search::WithInactive)) look_.Take(figure->Owner());
  look_.SetWindow(0);  // so that nothing is allocated in a fight
}

void TransparentFigure::OnEnabled() { look_.SetWindow(clear_ = 0); }

void TransparentFigure::OnUpdate() {
  const float goal = (1 - alpha) * HidesHero();
  if (clear_ != goal) look_.SetWindow(clear_ = MoveTowards(clear_, goal, Time::Delta() / seconds));
}

// Not who stands beside it. Limbs, horns and wings reach much further than the body that blows and walkers meet.
float TransparentFigure::HidesHero() const {
  constexpr float Limbs = 2.2f, Window = 1.5f, Far = 9;
  const auto hero = PlayerInstance::Instance();
  if (!hero || !body_) return 0;
  const Vector3 way = (Position() - hero->Position()).Flat(), toCamera = GameplayCamera::WayTo();
  const float before = Dot(way, toCamera), radius = body_->Radius() * Owner().Scale().x, reach = radius * Limbs;
  const bool isAside = before > Far + reach || (way - toCamera * before).Length() > reach + Window;
  return isAside ? 0 : InverseLerp(-radius / 2, radius / 2, before);
}

}  // namespace game

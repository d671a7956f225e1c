/*
 * Places a sign over an enemy's head anew in the late update. It starts from the resting place,
 * works in parts of the picture to shift the sign sideways, down or up, then turns the result back
 * into a world position and scale. risen_ carries over from frame to frame, to smooth the climb
 * above the hero.
 */
#include "enemies/health/overhead_signs.h"

#include <algorithm>
#include <cmath>

#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::OverheadSigns)

namespace game {

static constexpr float HalfWidth = 1.9f;

// Whoever stands at the side of the picture keeps them whole, until his head leaves it.
static float KeptInside(float x, float halfWidth) {
  // The shift is at most halfWidth. With 0.2, x = 0.05 moves to 0.2, but -0.1 moves to 0.1 and the
  // sign begins to slide out.
  return x + std::clamp(std::clamp(x, halfWidth, 1 - halfWidth) - x, -halfWidth, halfWidth);
}

void OverheadSigns::OnCreated() {
  home_ = Owner().LocalPosition();
  const auto enemy = GetInParents<EnemyBase>();
  body_ = enemy ? enemy->Get<CapsuleCollider>() : nullptr;
}

float OverheadSigns::Height() const { return height + (rewards && rewards->IsActiveInScene() ? rewardsHeight : 0); }

void OverheadSigns::OnLateUpdate() {
  constexpr float Before = 1.3f, Nearest = 2;  // widths of its body; units from the camera
  // Undoes last frame's shift; otherwise Position() below would be measured from the moved sign.
  Owner().SetLocalPosition(home_);
  const auto camera = Camera::Main();
  if (!camera) return;
  const Vector3 head = Position();
  Vector3 seen = camera->ToViewport(head);
  const float far = seen.z, size = std::min(far / nearest, 1.0f);
  if (far < Nearest) return;  // beside the camera, or behind it
  const Vector2 unit = {(camera->ToViewport(head + camera->Owner().Right()) - seen).x * size,
                        (camera->ToViewport(head + Vector3::Up()) - seen).y * size};
  // The cap at 0.5 keeps the clamp's lower bound from passing its upper one.
  seen.x = KeptInside(seen.x, std::min(HalfWidth * unit.x, 0.5f));
  // Nearer by a little more than the body's radius, yet at most half the way: radius 2 at 10 gives
  // 7.4, and the scale below shrinks by 0.74 to look the same.
  const float ahead = std::max(far - (body_ ? body_->Radius() * Before : 0), far / 2);

  const float over = seen.y + Height() * unit.y - upperEdge;
  // Dividing by size gives back a full world unit, since the drop towards lowest is measured in
  // the world.
  const float up = over > 0 ? -std::min(over, (home_.y - lowest) * unit.y / size) : Risen(*camera, seen, unit);
  const auto picture = camera->PictureSize();
  Owner().SetPosition(
      camera->ToWorld({seen.x * static_cast<float>(picture.x), (seen.y + up) * static_cast<float>(picture.y)}, ahead));
  Owner().SetLocalScale(Vector3::One() * size * (ahead / far));
}

// Above the hero and his own bar, when they would lie on him.
float OverheadSigns::Risen(const Camera& camera, Vector3 seen, Vector2 unit) {
  constexpr float Below = 0.3f, HeroHeight = 2.7f, PicturesASecond = 0.8f;
  const auto hero = PlayerInstance::Instance();
  float goal = 0;
  if (hero) {
    const Vector3 feet = camera.ToViewport(hero->Position());
    const float top = camera.ToViewport(hero->Position() + Vector3::Up() * HeroHeight).y;
    const float bottom = seen.y - Below * unit.y;
    const bool isBeside = std::abs(seen.x - feet.x) > HalfWidth * unit.x;
    // Overlap on both axes is needed. The goal puts the sign's lower edge level with the hero's
    // top; 0.4 of the picture takes half a second.
    if (!isBeside && bottom < top && seen.y + Height() * unit.y > feet.y) goal = top - bottom;
  }
  return risen_ = MoveTowards(risen_, goal, PicturesASecond * Time::Delta());
}

}  // namespace game

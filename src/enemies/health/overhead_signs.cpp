#include "enemies/health/overhead_signs.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/picture/camera.h"

COMPONENT(game::OverheadSigns)

namespace game {

void OverheadSigns::OnLateUpdate() {
  Owner().SetLocalPosition(home_);
  const auto camera = Camera::Main();
  if (!camera) return;
  Owner().SetLocalScale(Vector3::One() * std::min(Distance(camera->Position(), Position()) / nearest, 1.0f));
  const Vector3 top = Position() + Vector3::Up() * height;
  const float seenAt = camera->ToViewport(top).y;
  if (seenAt <= upperEdge) return;
  const float ofAMetre = seenAt - camera->ToViewport(top - Vector3::Up()).y;
  const float down = std::min((seenAt - upperEdge) / std::max(ofAMetre, 0.01f), home_.y - lowest);
  if (down <= 0) return;
  constexpr float Head = 3;  // metres across: they come before it, not into it
  const Vector3 place = Position() - Vector3::Up() * down;
  Owner().SetPosition(place + (camera->Position() - place).Normalized() * std::min(2 * down, Head));
}

}  // namespace game

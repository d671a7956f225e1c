#include "player/effects/damage_number.h"

#include "core/pool_extensions.h"
#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"

COMPONENT(game::DamageNumber)

namespace game {

void DamageNumber::Show(Vector3 place, float side, std::string_view text, Color top, Color bottom, float scale) {
  const auto camera = Camera::Main();
  start_ = place;
  aside_ = (camera ? camera->Owner().Right() : Vector3::Right()) * (side * spread);
  age_ = 0, scale_ = scale;
  if (label) {
    label->SetText(text);
    label->SetGradient(top, bottom);
  }
  OnUpdate();
}

void DamageNumber::OnUpdate() {
  constexpr float JumpingPart = 0.18f, FadingPart = 0.35f;  // of its time
  constexpr float Largest = 1.6f;                           // as it jumps out
  const float t = age_ / duration;
  age_ += Time::Delta();
  if (t >= 1) return PoolExtensions::ReturnToPool(Ref<DamageNumber>(this));
  const float way = Apply(Ease::OutCubic, t);
  Owner().SetPosition(start_ + Vector3::Up() * (rise * way) + aside_ * Lerp(0.4f, 1.0f, way));
  const float size = scale_ * Lerp(Largest, 1.0f, Apply(Ease::OutCubic, std::min(t / JumpingPart, 1.0f)));
  Owner().SetLocalScale(Vector3::One() * size);
  if (group) group->SetAlpha(std::min((1 - t) / FadingPart, 1.0f));
}

}  // namespace game

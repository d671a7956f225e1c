#include "player/effects/damage_number.h"

#include "core/pool_extensions.h"
#include "engine/base/ease.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"

COMPONENT(game::DamageNumber)

namespace game {

void DamageNumber::Show(Vector3 place, std::string_view text, Color top, Color bottom, float scale) {
  const auto camera = Camera::Main();
  const Vector3 aside = camera ? camera->Owner().Right() : Vector3::Right();
  start_ = place + aside * Random::Between(-spread, spread);
  age_ = 0, scale_ = scale;
  if (label) {
    label->SetText(text);
    label->SetGradient(top, bottom);
  }
  OnUpdate();
}

void DamageNumber::OnUpdate() {
  constexpr float JumpingPart = 0.2f, FadingPart = 0.35f;  // of its time
  const float t = age_ / duration;
  age_ += Time::Delta();
  if (t >= 1) return PoolExtensions::ReturnToPool(Ref<DamageNumber>(this));
  Owner().SetPosition(start_ + Vector3::Up() * (rise * Apply(Ease::OutCubic, t)));
  const float size = scale_ * Lerp(0.5f, 1.0f, Apply(Ease::OutBack, std::min(t / JumpingPart, 1.0f)));
  Owner().SetLocalScale(Vector3::One() * size);
  if (group) group->SetAlpha(std::min((1 - t) / FadingPart, 1.0f));
}

}  // namespace game

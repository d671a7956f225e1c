#include "player/effects/damage_number.h"

#include <cmath>

#include "core/pool_extensions.h"
#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"

COMPONENT(game::DamageNumber)

namespace game {
namespace {

constexpr int Lines = 4;  // of numbers that appear together
constexpr float LineHeight = 0.45f;

// -1 to 1, and never close to those just before.
float SideOf(int turn) {
  constexpr double GoldenRatio = 0.618034;
  return static_cast<float>(2 * std::fmod(turn * GoldenRatio, 1.0) - 1);
}

}  // namespace

void DamageNumber::Show(Vector3 place, int turn, std::string_view text, Color top, Color bottom, float scale) {
  const auto camera = Camera::Main();
  start_ = place + Vector3::Up() * (LineHeight * static_cast<float>(turn % Lines));
  way_ = (camera ? camera->Owner().Right() : Vector3::Right()) * (spread * SideOf(turn)) + Vector3::Up() * rise;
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
  Owner().SetPosition(start_ + way_ * Lerp(0.3f, 1.0f, Apply(Ease::OutCubic, t)));
  const float size = scale_ * Lerp(Largest, 1.0f, Apply(Ease::OutCubic, std::min(t / JumpingPart, 1.0f)));
  Owner().SetLocalScale(Vector3::One() * size);
  if (group) group->SetAlpha(std::min((1 - t) / FadingPart, 1.0f));
}

}  // namespace game

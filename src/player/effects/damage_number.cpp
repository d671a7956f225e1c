/*
 * Moves, scales and fades one number over its short life. Show sets text, way, age and scale anew,
 * as an object from the pool needs, and OnUpdate derives everything it draws from the age until
 * the number goes back to the pool.
 */
#include "player/effects/damage_number.h"

#include <algorithm>

#include "core/pool_extensions.h"
#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "player/effects/number_places.h"

COMPONENT(game::DamageNumber)

namespace game {
namespace {

constexpr float FadingPart = 0.35f;  // of its time

}  // namespace

void DamageNumber::Show(Vector3 place, NumberPlaces& places, std::string_view text, Color top, Color bottom,
                        float scale) {
  constexpr float Height = 1.05f;  // of a line, in sizes of the text
  Vector2 size;
  if (label) {
    label->SetText(text);
    label->SetGradient(top, bottom);
    size = Vector2{label->PreferredWidth(), Height * label->Size()} * scale;
  }
  start_ = place;
  // The place stays reserved for 0.825 of the duration, about 0.58 of 0.7 seconds: by then the
  // number has half faded and another may cover it.
  way_ = places.Take(place + Vector3::Up() * rise, size, duration * (1 - FadingPart / 2)) - place;
  age_ = 0, scale_ = scale;
  // Applies the first frame at once, so that nothing is seen of the last use.
  OnUpdate();
}

void DamageNumber::OnUpdate() {
  constexpr float RisingPart = 0.4f, JumpingPart = 0.18f;  // of its time
  constexpr float Largest = 1.6f;                          // as it jumps out
  const float t = age_ / duration;
  age_ += Time::Delta();
  if (t >= 1) return PoolExtensions::ReturnToPool(Ref<DamageNumber>(this));
  // Starts at 60% of the way and arrives after 40% of the time.
  Owner().SetPosition(start_ + way_ * Lerp(0.6f, 1.0f, Apply(Ease::OutCubic, std::min(t / RisingPart, 1.0f))));
  const float size = scale_ * Lerp(Largest, 1.0f, Apply(Ease::OutCubic, std::min(t / JumpingPart, 1.0f)));
  Owner().SetLocalScale(Vector3::One() * size);
  if (group) group->SetAlpha(std::min((1 - t) / FadingPart, 1.0f));
}

}  // namespace game

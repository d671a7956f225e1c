// The marks on the ground that tell where an attack will strike, as a player sees them.
#pragma once
#include <optional>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "engine/base/scene_object.h"
#include "engine/picture/particle_effect.h"

namespace game {

// The way out of one that lies around the hero; none: it stands well.
inline std::optional<Vector3> WayOutOfMarks(const SceneObject& hero) {
  constexpr float Margin = 0.4f;
  for (const auto& mark : FindAll<EnemyAttackIndicatorObject>()) {
    const auto zone = mark->Get<ParticleEffect>();
    const Vector3 place = mark->Owner().ToLocal(hero.Position()), size = mark->Owner().Scale();
    const auto isWithin = [](float at, float length) { return std::abs(at) * length < length / 2 + Margin; };
    if (zone && zone->IsAlive() && isWithin(place.x, size.x) && isWithin(place.z, size.z))
      return mark->Owner().Right().Flat() * (place.x >= 0 ? 1.0f : -1.0f);
  }
  return {};
}

}  // namespace game

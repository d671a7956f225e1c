// The marks on the ground that tell where an attack will strike, and what burns there, as a player sees them and steps out
// of them.
#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_damage_over_time_hitbox.h"
#include "engine/base/scene_object.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"

namespace game::Marks {

// Answers where a place stands to the marks and fires of the scene, and which way leads out. Seen
// gathers the marks that still show, OutsideOf measures a place against one of them, and BurnsAt
// asks the fires; AreAt joins both, and WayOut picks a direction from the same measures. Heights
// are ignored, and the distances that decide are compared with Body.
inline constexpr float Body = 0.45f;  // who stands by the edge is touched

inline std::vector<Ref<EnemyAttackIndicatorObject>> Seen() {
  auto marks = FindAll<EnemyAttackIndicatorObject>();
  std::erase_if(marks, [](const auto& mark) { return !mark->template Get<ParticleEffect>()->IsAlive(); });
  return marks;
}

// Equal scale on all three axes means a circle; a square mark with another height counts as a box.
inline bool IsRound(const SceneObject& mark) {
  const Vector3 size = mark.Scale();
  return size.x == size.y && size.x == size.z;
}

// The place is turned into the mark's own axes first. In a box of 4 by 10, here = (3, 1) gives
// max(3 - 2, 1 - 5) = 1.
inline float OutsideOf(const SceneObject& mark, Vector3 place) {  // below 0: within
  const Vector3 size = mark.Scale(), here = (mark.Rotation().Inverse() * (place - mark.Position())).Flat();
  return IsRound(mark) ? here.Length() - size.x / 2
                       : std::max(std::abs(here.x) - size.x / 2, std::abs(here.z) - size.z / 2);
}

inline bool BurnsAt(Vector3 place) {
  return std::ranges::any_of(FindAll<EnemyDamageOverTimeHitbox>(), [&](const auto& fire) {
    const auto ground = fire->template Get<Collider>();
    return ground->IsEnabled() && (ground->ClosestPoint(place) - place).Flat().Length() < Body;
  });
}

inline bool AreAt(Vector3 place) {
  return BurnsAt(place) ||
         std::ranges::any_of(Seen(), [&](const auto& mark) { return OutsideOf(mark->Owner(), place) < Body; });
}

// The shortest that does not lead through whom he fights; none: he stands well.
inline std::optional<Vector3> WayOut(Vector3 hero, Vector3 foe) {
  std::optional<Vector3> best;
  float least = INFINITY;
  const Vector3 ahead = (foe - hero).Flat().Normalized(), aside{ahead.z, 0, -ahead.x};
  for (const auto& mark : Seen()) {
    const SceneObject& area = mark->Owner();
    if (OutsideOf(area, hero) >= Body) continue;
    const Vector3 size = area.Scale(), here = (area.Rotation().Inverse() * (hero - area.Position())).Flat();
    const auto consider = [&](Vector3 way, float left) {
      // Both are unit directions, so below 0.5 means more than 60 degrees away from the foe.
      if (left < least && Dot(way, ahead) < 0.5f) best = way, least = left;
    };
    if (IsRound(area)) {
      // A circle 4 wide with the hero 1 from its middle leaves 2 + 0.45 - 1 = 1.45. Close to the
      // middle there is no direction to take, so any will do.
      consider(area.Rotation() * (here.Length() > 0.05f ? here.Normalized() : Vector3::Right()),
               size.x / 2 + Body - here.Length());
      for (const float side : {-1.0f, 1.0f})
        consider(aside * side,
                 size.x / 2 + Body + 1 - here.Length() - side * Dot(hero - area.Position(), aside) / size.x);
    } else {
      for (const float side : {-1.0f, 1.0f}) {
        consider(area.Rotation() * Vector3{side, 0, 0}, size.x / 2 + Body - side * here.x);
        consider(area.Rotation() * Vector3{0, 0, side}, size.z / 2 + Body - side * here.z);
      }
    }
  }
  // A way out of a mark goes first; stepping aside is for a hero who only burns.
  return best || !BurnsAt(hero) ? best : aside;
}

}  // namespace game::Marks

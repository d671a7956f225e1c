/*
 * Works out where the zones of an attack appear. Resolve chooses by attack type between one place
 * on the nearest target, several on random targets, and rings around the source. The result is a
 * fixed array in which count tells how many places are valid and atOnce how many belong to one
 * wave. The source must exist, since each pattern falls back on it or measures from it.
 */
#include "player/weapons/zones/player_area_spawn_patterns.h"

#include <algorithm>
#include <cmath>

#include "combat/launched/ground_alignment.h"
#include "engine/base/random.h"
#include "player/weapons/targeting/player_targeting_system.h"

namespace game {
namespace {

using Targeting = Ref<PlayerTargetingSystem>;

// A count of 0 or less still gives one zone, which also keeps InRings from dividing by zero.
size_t CountOf(const AutoAttackDefinition& attack) { return static_cast<size_t>(std::max(attack.ProjectileCount, 1)); }

// On the ground there, also on a slope.
Vector3 Around(const SceneObject& source, float degrees, float distance) {
  // The angle turns about the vertical axis and starts at the world's z axis, whichever way the
  // source faces.
  const Vector3 offset = Quaternion::Euler(0, degrees, 0) * Vector3{0, 0, distance};
  return GroundAlignment{.above = 4, .below = 8}.Under(source.Position() + offset);
}

// The square root spreads the points evenly over the disc; without it they would crowd in the
// middle. A random value of 0.25 gives half the reach, and a disc of half the reach has a quarter
// of the area.
Vector3 Anywhere(const SceneObject& source, float reach) {
  return Around(source, Random::Between(0.0f, 360.0f), std::sqrt(Random::Value()) * reach);
}

// One on the nearest; without any, where the attacker stands.
AreaSpawnPlaces OnTarget(const AutoAttackDefinition& attack, const Ref<SceneObject>& source,
                         const Targeting& targeting) {
  const auto target = NearestPartOf(targeting ? targeting->TryGetClosestTarget(attack.Range) : nullptr, source);
  return {.all = {(target ? target : source)->Position()}, .count = 1};
}

// When there are too few, the others go anywhere near.
AreaSpawnPlaces OnRandomTargets(const AutoAttackDefinition& attack, const Ref<SceneObject>& source,
                                const Targeting& targeting) {
  AreaSpawnPlaces places;
  places.count = places.atOnce = std::min(CountOf(attack), places.all.size());
  std::array<Ref<IDamageable>, std::tuple_size_v<decltype(places.all)>> targets;
  // Slots without a target stay null and get a random place below; without a targeting system that
  // is all of them.
  if (targeting) targeting->TryGetRandomTargets(attack.Range, std::span(targets).first(places.count));
  for (size_t i = 0; i < places.count; ++i)
    places.all[i] = targets[i] ? NearestPartOf(targets[i], source)->Position() : Anywhere(*source, attack.Range);
  return places;
}

// A star around the attacker, its inner ring first. Each ring begins on the right.
AreaSpawnPlaces InRings(const AutoAttackDefinition& attack, const Ref<SceneObject>& source, const Targeting&) {
  constexpr size_t Rings = 3;
  AreaSpawnPlaces places;
  places.atOnce = CountOf(attack);
  // Only count is limited by the array. With 30 per ring, 90 are cut to 64, so the outer ring gets
  // 4.
  places.count = std::min(places.atOnce * Rings, places.all.size());
  const float right = source->EulerAngles().y + 90, turn = 360 / static_cast<float>(places.atOnce);
  // The remainder of i gives the step along the ring, the quotient the ring itself. With 8 per
  // ring and a range of 6, i = 10 lies on the second ring at 6 * 2 / 3 = 4, two steps of 45
  // degrees from the right, which is straight ahead.
  for (size_t i = 0; i < places.count; ++i)
    places.all[i] = Around(*source, right - turn * static_cast<float>(i % places.atOnce),
                           attack.Range * static_cast<float>(i / places.atOnce + 1) / Rings);
  return places;
}

}  // namespace

AreaSpawnPlaces PlayerAreaSpawnPatterns::Resolve(const AutoAttackDefinition& attack, const Ref<SceneObject>& source,
                                                 const Targeting& targeting) {
  switch (attack.WeaponAttackType) {
    case AttackType::StaffLightningRing: return InRings(attack, source, targeting);
    case AttackType::RandomTargetsAoE: return OnRandomTargets(attack, source, targeting);
    default: return OnTarget(attack, source, targeting);
  }
}

// Unlike OnRandomTargets, it uses the target's own position and not that of the part nearest to
// the source.
AreaSpawnPlaces PlayerAreaSpawnPatterns::OnTargetsOrAround(const AutoAttackDefinition& attack,
                                                           const Ref<SceneObject>& source, const Targeting& targeting) {
  AreaSpawnPlaces places;
  places.count = places.atOnce = std::min(CountOf(attack), places.all.size());
  std::array<Ref<IDamageable>, std::tuple_size_v<decltype(places.all)>> targets;
  if (targeting) targeting->GetTargetsInRange(attack.Range, std::span(targets).first(places.count));
  for (size_t i = 0; i < places.count; ++i)
    places.all[i] = targets[i] ? targets[i]->Transform()->Position() : Anywhere(*source, attack.Range);
  return places;
}

}  // namespace game

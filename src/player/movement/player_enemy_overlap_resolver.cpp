/*
 * Every checkIntervalFrames-th frame, collects the colliders that overlap the character mover,
 * keeps those of living, active, damageable enemies, and adds up the ways out of them on a trial
 * position. The mover itself is moved only once, by the whole difference and with the Enemy layer
 * ignored. found_ is shared between the steps: FindEnemies puts the enemies that count at its
 * front, and the solver loop reads just that many.
 */
#include "player/movement/player_enemy_overlap_resolver.h"

#include <algorithm>

#include "enemies/enemy_base.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/character_mover.h"

COMPONENT(game::PlayerEnemyOverlapResolver)

namespace game {

void PlayerEnemyOverlapResolver::OnChecked() {
  // At least 1, since OnLateUpdate divides the frame number by it.
  checkIntervalFrames = std::max(checkIntervalFrames, 1);
  resolveWhenPenetrationExceedsNormalized = std::clamp(resolveWhenPenetrationExceedsNormalized, 0.0f, 1.0f);
  pushOutSkin = std::max(pushOutSkin, 0.0f);
  maxSolverPasses = std::max(maxSolverPasses, 1);
  overlapBufferSize = std::clamp(overlapBufferSize, 8, 256);
}

void PlayerEnemyOverlapResolver::OnCreated() {
  OnChecked();
  if (!characterController) characterController = Get<CharacterMover>();
  // Sized after OnChecked has brought overlapBufferSize into 8 to 256; a later change of that
  // value doesn't resize the list here.
  found_.resize(static_cast<size_t>(overlapBufferSize));
}

void PlayerEnemyOverlapResolver::OnLateUpdate() {
  if (!characterController || !characterController->IsEnabled() || Time::Frame() % checkIntervalFrames != 0) return;
  const size_t count = FindEnemies();
  Vector3 position = Position();
  bool hasMoved = false;
  // Each push shifts the position that the next enemy is tested against, and leaving one enemy can
  // lead into another, hence several passes. A pass that moves nothing ends the loop early.
  for (int pass = 0; pass < maxSolverPasses; ++pass) {
    const Vector3 before = position;
    for (size_t i = 0; i < count; ++i) position += WayOutOf(*found_[i], position);
    if (position == before) break;
    hasMoved = true;
  }
  if (hasMoved) GoThroughEnemies(position - Position());
}

// Enemies who crowd round it let it go, but don't push it through a closed gate.
void PlayerEnemyOverlapResolver::GoThroughEnemies(Vector3 way) {
  const LayerMask ignored = characterController->IgnoredLayers();
  characterController->SetIgnoredLayers({ignored.bits | LayerMask::Of("Enemy").bits});
  characterController->Move(way);
  // Put back at once, or the character would walk through enemies from then on.
  characterController->SetIgnoredLayers(ignored);
}

// Moves those that count to the front of the list.
size_t PlayerEnemyOverlapResolver::FindEnemies() {
  const size_t count = Space::OverlapCollider(*characterController, found_, enemyLayers, triggerInteraction);
  const auto counts = [this](const Ref<Collider>& collider) {
    if (collider->Owner().IsBelow(Owner())) return false;
    const auto hurtbox = collider->GetInParents<EnemyHurtbox>();
    const auto enemy = hurtbox ? hurtbox->enemy : nullptr;
    return enemy && !enemy->IsDead() && enemy->IsBehaviourActive() && enemy->IsDamageable();
  };
  const auto end = std::partition(found_.begin(), found_.begin() + static_cast<ptrdiff_t>(count), counts);
  return static_cast<size_t>(end - found_.begin());
}

Vector3 PlayerEnemyOverlapResolver::WayOutOf(const Collider& enemy, Vector3 position) const {
  constexpr float LeastSquare = 0.000001f;
  const auto out = Space::Penetration(*characterController, position, Owner().Rotation(), enemy);
  if (!out) return {};
  const Vector3 scale = Owner().Scale();
  const float radius = characterController->Radius() * std::max(std::abs(scale.x), std::abs(scale.z));
  // With a radius of 0.5 and a limit of 0.7, an overlap of 0.3 (0.6 of the radius) is left alone,
  // while one of 0.4 (0.8) is undone in full, by 0.42 with the skin of 0.02.
  if (DivideOrZero(out->distance, radius) < resolveWhenPenetrationExceedsNormalized) return {};
  const float length = out->distance + pushOutSkin;
  Vector3 way = Levelled(out->direction * length);
  if (way.SquaredLength() > LeastSquare) return way;
  // The shortest way leads up or down: away from the nearest side instead, or from the middle.
  const Vector3 middle = position + Owner().DirectionToWorld(scale * characterController->Center());
  way = Levelled(middle - enemy.ClosestPoint(middle));
  // Used when the closest point is level with the middle, or the middle itself. If the centres
  // give no direction either, the result is zero and this enemy pushes nothing.
  if (way.SquaredLength() <= LeastSquare) way = Levelled(position - enemy.WorldBounds().Center());
  return way.SquaredLength() > LeastSquare ? way.Normalized() * length : Vector3{};
}

}  // namespace game

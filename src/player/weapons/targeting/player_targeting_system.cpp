/*
 * Keeps a list of strikeable targets sorted by distance, rebuilt from a sphere query at a fixed
 * interval, and answers requests for targets from it. Each scan hands the colliders it finds to
 * Consider, which filters them and merges those of one target, and then sorts the list. The
 * getters rely on that order and ask CanBeStruck again, because a target can change between two
 * scans.
 */
#include "player/weapons/targeting/player_targeting_system.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "combat/hits/combat_shared_attributes.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/queries.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerTargetingSystem)

namespace game {

void PlayerTargetingSystem::OnCreated() {
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  // Kept apart from detectionRadius, which SetDetectionRadius overwrites, so that a radius of 0
  // can bring it back.
  ownDetectionRadius_ = std::max(detectionRadius, 0.1f);
  colliders_.resize(static_cast<size_t>(std::max(colliderBufferSize, 1)));
  // The capacity is also the limit on the list: Consider adds nothing beyond it, so a scan never
  // makes the vector grow.
  targets_.reserve(static_cast<size_t>(std::max(targetBufferSize, 1)));
}

void PlayerTargetingSystem::OnUpdate() {
  if (Time::Now() >= nextScanTime_) ForceScanTargets();
}

void PlayerTargetingSystem::SetDetectionRadius(float radius) {
  detectionRadius = radius > 0 ? std::max(radius, 0.1f) : ownDetectionRadius_;
  ForceScanTargets();
}

// ---- the look around ----

void PlayerTargetingSystem::ForceScanTargets() {
  // A forced scan also puts off the next regular one by a full interval.
  nextScanTime_ = Time::Now() + scanInterval;
  targets_.clear();
  // Whoever plays by itself walks round what is in the way; a player wants no blows against a wall.
  const auto driver = ThisPlayer ? ThisPlayer->IdleFarmController : nullptr;
  const bool needsSight = driver && !driver->IsFarming();
  const size_t count = Space::OverlapSphere(Position(), detectionRadius, colliders_, enemyLayers);
  for (const Ref<Collider>& collider : std::span(colliders_).first(count)) Consider(collider, needsSight);
  std::ranges::sort(targets_, {}, &Target::squaredDistance);
}

void PlayerTargetingSystem::Consider(const Ref<Collider>& collider, bool needsSight) {
  if (ThisPlayer && !ThisPlayer->CanDealDamageTo(collider)) return;
  const CachedDamageTarget found = CombatSharedAttributes::TryResolveDamageTarget(collider);
  // Colliders of one enemy resolve to the same target, so the search further down finds the entry
  // that is already there.
  const Ref<IDamageable> target = found.Enemy ? Ref<IDamageable>(found.Enemy) : found.Damageable;
  if (!CanBeStruck(target) || !target->Transform() || !target->PivotTransform()) return;
  if (std::abs(target->Transform()->Position().y - Position().y) > maxVerticalOffset) return;
  if (needsSight && found.Enemy && !found.Enemy->ignoreSightChecker && !CanSee(target)) return;

  // Measured to the nearest point of the collider, and squared. A target with colliders 3 and 2
  // away is listed with 9 first and then with min(9, 4) = 4.
  const float distance = (collider->ClosestPoint(Position()) - Position()).SquaredLength();
  const auto listed = std::ranges::find(targets_, target, &Target::who);
  if (listed != targets_.end())
    listed->squaredDistance = std::min(listed->squaredDistance, distance);
  else if (targets_.size() < targets_.capacity())
    targets_.push_back({target, distance});
}

bool PlayerTargetingSystem::CanSee(const Ref<IDamageable>& target) const {
  // ThisPlayer needs no check here: needsSight is true only when there is a player.
  const Vector3 eye = ThisPlayer->SightPosition()->Position();
  return CombatLineOfSightUtility::HasLineOfSightBetweenPoints(eye, target->PivotTransform()->Position(),
                                                               obstacleLayers);
}

// ---- choosing ----

Ref<IDamageable> PlayerTargetingSystem::TryGetClosestTarget(float range) const {
  Ref<IDamageable> closest;
  GetClosestTargets(range, {&closest, 1});
  return closest;
}

size_t PlayerTargetingSystem::GetClosestTargets(float range, std::span<Ref<IDamageable>> results) const {
  size_t count = 0;
  for (const auto& [who, squaredDistance] : targets_) {
    // The list is sorted, so the first one out of range ends the search. A range of 5 is compared
    // as 25.
    if (count == results.size() || squaredDistance > range * range) break;
    if (CanBeStruck(who)) results[count++] = who;
  }
  std::ranges::fill(results.subspan(count), nullptr);
  return count;
}

size_t PlayerTargetingSystem::TryGetRandomTargets(float range, std::span<Ref<IDamageable>> results) const {
  std::array<Ref<IDamageable>, 64> candidates;
  const size_t found = GetClosestTargets(range, candidates), count = std::min(found, results.size());
  for (size_t i = 0; i < count; ++i) {
    // Swaps a random one of those not yet drawn into place i, so nobody is drawn twice. With 5
    // found and 2 wanted, it picks from 5 and then from the other 4.
    const std::span left = std::span(candidates).first(found).subspan(i);
    std::swap(left.front(), Random::Pick(left));
    results[i] = left.front();
  }
  std::ranges::fill(results.subspan(count), nullptr);
  return count;
}

}  // namespace game

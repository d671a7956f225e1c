/*
 * Walks a list of points in a ring and pauses at each. Enter builds the list anew; Tick gives way
 * to a running attack and to a target, then waits, picks a point, walks there and starts the next
 * wait. If no point can be reached it goes idle, and the idle state may send it back here for a
 * new list.
 */
#include "enemies/mind/enemy_patrol_state.h"

#include <algorithm>

#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_detection.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"

namespace game {

using enum EnemyState;

void EnemyPatrolState::Enter() {
  hasPoint_ = false;
  ChoosePoints();
  // With an empty list the wait comes first, or patrol and idle would hand over to each other on
  // every thought.
  waitTime_ = points_.empty() ? mind_.waypointWaitTime : 0;  // then it looks again
  BeginIdleSounds(7);
  if (mind_.detection) mind_.detection->ResetDetection();
}

void EnemyPatrolState::Tick() {
  if (mind_.IsPerformingAttack()) return;
  if (mind_.Base().playerTransform) return ChangeState(Chase);
  if (waitTime_ > 0) {
    waitTime_ -= mind_.SinceLastThought();
    return;
  }
  if (!hasPoint_ && !GoToNextPoint()) return ChangeState(Idle);
  CheckPlayIdleAudio();
  mind_.movement->MoveTo(point_, mind_.patrolSpeed);
  if (!mind_.movement->ReachDestination()) return;
  mind_.movement->Stop();
  hasPoint_ = false;
  waitTime_ = mind_.waypointWaitTime;
}

void EnemyPatrolState::ChoosePoints() {
  points_.clear();
  next_ = 0;
  if (!mind_.generateRandomWaypoints) {
    for (const Ref<SceneObject>& point : mind_.patrolPoints)
      if (point) points_.push_back(point->Position());
    return;
  }
  // A negative count would turn into a huge size here.
  points_.reserve(static_cast<size_t>(std::max(mind_.randomWaypointCount, 0)));
  for (int i = 0; i < mind_.randomWaypointCount; ++i)
    if (const auto point = FindRandomPoint()) points_.push_back(*point);
}

// Apart from the others: who has two points at one place would stand there for good.
std::optional<Vector3> EnemyPatrolState::FindRandomPoint() {
  // After 12 failed tries the point is given up, so a narrow place yields fewer points than asked
  // for.
  constexpr int Attempts = 12;
  constexpr float Apart = 1.5f;
  for (int i = 0; mind_.movement && i < Attempts; ++i) {
    const Vector3 offset = (Random::InsideSphere() * mind_.waypointGenerationRadius).Flat();
    const auto point = mind_.movement->FindReachable(mind_.Position() + offset, mind_.patrolNavMeshSampleDistance);
    if (point && std::ranges::all_of(points_, [&](Vector3 other) { return Distance(*point, other) > Apart; }))
      return point;
  }
  return {};
}

bool EnemyPatrolState::GoToNextPoint() {
  // Each point gets one try per call, starting after the last one taken: with three points and
  // next_ at 2 the order is 2, 0, 1.
  for (size_t i = 0; mind_.movement && i < points_.size(); ++i) {
    point_ = points_[next_++ % points_.size()];
    if (mind_.movement->CanReach(point_)) return hasPoint_ = true;
  }
  return false;
}

}  // namespace game

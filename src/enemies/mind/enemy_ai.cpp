#include "enemies/mind/enemy_ai.h"

#include <algorithm>

namespace game {

void EnemyAI::OnChecked() {
  const auto atLeast = [](float least, auto&... values) { ((values = std::max(values, least)), ...); };
  atLeast(0, maxPushForce, waypointGenerationRadius, returnArrivalThreshold, waitAtSpawnTime, provokedDuration,
          detectionRadius, waypointWaitTime, patrolNavMeshSampleDistance);
  atLeast(1, provokedLoseDistanceMultiplier, provokedActiveAreaMultiplier);
  atLeast(0.01f, aiTickInterval, chaseAiTickInterval);
  losePlayerDistance = std::max(losePlayerDistance, detectionRadius);
  maxDetectionColliders = std::max(maxDetectionColliders, 1);
  randomWaypointCount = std::max(randomWaypointCount, 1);
  avoidancePriorityRange.x = std::clamp(avoidancePriorityRange.x, 0.0f, 99.0f);
  avoidancePriorityRange.y = std::clamp(avoidancePriorityRange.y, avoidancePriorityRange.x, 99.0f);
}

}  // namespace game

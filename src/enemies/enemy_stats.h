// What an enemy would be without its configuration: a record for templates. Enemies live by their EnemyData and EnemyAI.
#pragma once
#include <vector>

#include "combat/stats/character_stats.h"
#include "enemies/mind/enemy_ai.h"

namespace game {

// Plain values with defaults and no methods. DESCRIBE names each field in the order of
// declaration, so a new field has to be added in both places.
class EnemyStats final : public Component {
 public:
  // Both start equal, which makes a full enemy; change the two defaults together.
  float maxHealth = 100, currentHealth = 100;
  Ref<SceneObject> enemyLockTargetPosition, damageNotifierPosition;
  Ref<CharacterStats> _stats;
  int enemyId = 0;
  game::DetectionMode detectionMode = game::DetectionMode::Both;
  // The second is 5 larger than the first. A player at 17 is outside the radius but within the
  // losing distance, and this band is lost if the two become equal.
  float detectionRadius = 15, losePlayerDistance = 20;
  LayerMask playerLayer;
  // The culled check has the longest interval: 0.25 against 0.1 makes it 2.5 times rarer.
  float idleDetectionInterval = 0.2f, detectedPlayerCheckInterval = 0.1f, culledDetectedPlayerCheckInterval = 0.25f;
  int maxDetectionColliders = 4;
  float patrolSpeed = 1.5f, chaseSpeed = 4, returnSpeed = 3;
  bool canBePushed = true;
  float maxPushForce = 0.5f;
  Vector2 avoidancePriorityRange{0, 99};
  float knockBackForce = 8, knockBackMovementLockDuration = 0.5f;
  // References to scene objects, while generatedPatrolPoints holds bare positions that need no
  // object.
  std::vector<Ref<SceneObject>> patrolPoints;
  bool generateRandomWaypoints = true;
  float waypointGenerationRadius = 20;
  int randomWaypointCount = 5;
  float waypointWaitTime = 2, patrolNavMeshSampleDistance = 4;
  bool shouldReturnToSpawn = true;
  float returnToPoolDelay = 1, returnArrivalThreshold = 0.5f, waitAtSpawnTime = 3;
  Vector3 spawnPosition;
  EnemyState initialState = EnemyState::Idle;
  // At 0.02 against 0.1, the chase interval is five times shorter.
  float aiTickInterval = 0.1f, chaseAiTickInterval = 0.02f;
  std::vector<Vector3> generatedPatrolPoints;
  DESCRIBE(EnemyStats, maxHealth, currentHealth, enemyLockTargetPosition, damageNotifierPosition, _stats, enemyId,
           detectionMode, detectionRadius, losePlayerDistance, playerLayer, idleDetectionInterval,
           detectedPlayerCheckInterval, culledDetectedPlayerCheckInterval, maxDetectionColliders, patrolSpeed,
           chaseSpeed, returnSpeed, canBePushed, maxPushForce, avoidancePriorityRange, knockBackForce,
           knockBackMovementLockDuration, patrolPoints, generateRandomWaypoints, waypointGenerationRadius,
           randomWaypointCount, waypointWaitTime, patrolNavMeshSampleDistance, shouldReturnToSpawn, returnToPoolDelay,
           returnArrivalThreshold, waitAtSpawnTime, spawnPosition, initialState, aiTickInterval, chaseAiTickInterval,
           generatedPatrolPoints)
};

}  // namespace game

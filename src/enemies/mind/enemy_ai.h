// How an enemy is minded: what it does about the player, and the numbers of its behaviour, as its template gives them.
#pragma once
#include <vector>

#include "combat/line_of_sight.h"
#include "core/prelude.h"
#include "enemies/mind/enemy_state.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"

namespace game {

class IDamageSource;

enum class DetectionMode {
  Passive = 0,  // only who strikes it
  Active = 1,   // only whom it sees
  Both = 2
};
DESCRIBE_ENUM(DetectionMode, Passive, Active, Both)

class EnemyAI : public Component {
 public:
  // ---- what the enemy's root tells it ----
  virtual void ResetAI() = 0;  // a new life begins
  virtual void OnProvokedByAttack(Ref<IDamageSource> attacker) = 0;
  virtual void ForceDetectPlayer(Ref<SceneObject> player) = 0;
  virtual float GetCurrentLosePlayerDistance() = 0;

  void OnChecked() override;

  // ---- lengths in units, times in seconds ----
  float patrolSpeed = 1.5f, returnSpeed = 3;
  bool canBePushed = true;
  float movementPushForce = 0.25f;  // how far it goes when a character walks into it
  float CombatChaseDistance = 2;    // how near it comes; its attacks decide
  Vector2 avoidancePriorityRange{0, 99};
  float knockBackForce = 1;  // how far a blow throws it
  float maxPushForce = 10;
  float knockBackMovementLockDuration = 0.1f;
  game::DetectionMode detectionMode = game::DetectionMode::Both;
  float detectionRadius = 10, losePlayerDistance = 10;
  float activeAreaRadius = 20;  // around the place where it was spawned; 0: anywhere
  LayerMask obstacleLayers = CombatLineOfSightUtility::UsualObstacles;
  LayerMask playerLayer;  // none: it is blind
  float idleDetectionInterval = 0.2f, detectedPlayerCheckInterval = 0.15f, culledDetectedPlayerCheckInterval = 0.25f;
  int maxDetectionColliders = 2;
  std::vector<Ref<SceneObject>> patrolPoints;
  bool generateRandomWaypoints = true;  // instead of those
  float waypointGenerationRadius = 5;
  int randomWaypointCount = 2;
  float waypointWaitTime = 3, patrolNavMeshSampleDistance = 4;
  bool shouldReturnToSpawn = true;
  float spawnDelay = 1, returnToPoolDelay = 0;  // the second has to cover its death's clip
  float returnArrivalThreshold = 1, waitAtSpawnTime = 1;
  float provokedDuration = 4, provokedLoseDistanceMultiplier = 2, provokedActiveAreaMultiplier = 1.25f;
  EnemyState initialState = EnemyState::Idle;
  float aiTickInterval = 0.15f, chaseAiTickInterval = 0.035f;
  DESCRIBE(EnemyAI, patrolSpeed, returnSpeed, canBePushed, movementPushForce, avoidancePriorityRange, knockBackForce,
           maxPushForce, knockBackMovementLockDuration, detectionMode, detectionRadius, losePlayerDistance,
           activeAreaRadius, obstacleLayers, playerLayer, idleDetectionInterval, detectedPlayerCheckInterval,
           culledDetectedPlayerCheckInterval, maxDetectionColliders, patrolPoints, generateRandomWaypoints,
           waypointGenerationRadius, randomWaypointCount, waypointWaitTime, patrolNavMeshSampleDistance,
           shouldReturnToSpawn, spawnDelay, returnToPoolDelay, returnArrivalThreshold, waitAtSpawnTime,
           provokedDuration, provokedLoseDistanceMultiplier, provokedActiveAreaMultiplier, initialState, aiTickInterval,
           chaseAiTickInterval)
};

}  // namespace game

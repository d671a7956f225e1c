// An enemy's mind: what it does about the player. Its eyes and whoever strikes it tell it of the player; its states do
// the rest, thinking a few times a second. It never leaves the area around its spawn place for long, unless it is
// provoked from beyond its reach. Below are the numbers of its behaviour, as its template gives them.
//
// Other ways of thinking derive from it: they know other states (RegisterStates), and decide otherwise about the
// player.
#pragma once
#include <vector>

#include "combat/line_of_sight.h"
#include "core/prelude.h"
#include "enemies/mind/enemy_state_machine.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"

namespace game {

class DistanceCullableObject;
class EnemyCombat;
class EnemyDetection;
class EnemyMovement;
class IDamageSource;

enum class DetectionMode {
  Passive = 0,  // only who strikes it
  Active = 1,   // only whom it sees
  Both = 2
};
DESCRIBE_ENUM(DetectionMode, Passive, Active, Both)

class EnemyAI : public Component {
 public:
  static constexpr int CreationOrder = -20;  // after root, legs and eyes

  // ---- what the enemy's root tells it ----
  virtual void ResetAI();  // a new life begins
  virtual void OnProvokedByAttack(Ref<IDamageSource> attacker);
  virtual void ForceDetectPlayer(Ref<SceneObject> player);

  // ---- what its eyes tell it ----
  virtual void HandlePlayerDetected(Ref<SceneObject> player);
  virtual void HandlePlayerLost();

  // ---- what its states ask. Distances are level ----
  virtual bool CanChaseTarget(const Ref<SceneObject>& target) const;
  virtual bool CanAttackAtThisRange() const;
  virtual bool IsChasingDuringAttack() const;
  virtual bool IsOutsideActiveArea() const;
  virtual float GetCurrentLosePlayerDistance() const;  // farther away it gives up
  bool AllowsPassiveDetection() const { return detectionMode != game::DetectionMode::Active; }
  bool AllowsActiveDetection() const { return detectionMode != game::DetectionMode::Passive; }
  bool IsProvoked() const;
  bool IsUnderAttack() const;  // or was a moment ago
  bool IsPerformingAttack() const;
  bool IsCulled() const { return isCulled_; }  // far away it only keeps an eye on a player it has found
  float SinceLastThought() const { return sinceLastThought_; }  // seconds, for the timers of states

  EnemyBase& Base() const { return *enemyBase; }
  EnemyStateMachine& StateMachine() { return *stateMachine; }
  void ClearCurrentTarget();
  void ProcessScheduledUpdate(double now);  // the scheduler's
  void ScheduleImmediateAiTick() { nextAiTickTime_ = 0; }

  void OnChecked() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  // ---- its parts on the enemy; it may lack any but the first ----
  Ref<EnemyBase> enemyBase;
  Ref<EnemyMovement> movement;
  Ref<EnemyDetection> detection;
  Ref<EnemyCombat> combat;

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
  LayerMask playerLayer;  // on which the player is; none: it is blind
  float idleDetectionInterval = 0.2f, detectedPlayerCheckInterval = 0.15f, culledDetectedPlayerCheckInterval = 0.25f;
  int maxDetectionColliders = 2;  // of those on the player's layer, so many catch its eye at once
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

 protected:
  virtual void RegisterStates(EnemyStateMachine& machine);
  virtual void Think();  // one tick of its present state
  void Notice();         // the player, with a gesture

 private:
  bool TryForceReturnToSpawn();
  float GetCurrentActiveAreaRadius() const;
  bool HasLineOfSightToTarget() const;
  void ScheduleNextAiTick(bool atRandom);
  void AnswerCulling();
  void FollowCulling();
  bool IsWatching() const;
  void HandleCullSimulationStateChanged(bool isSimulated);
  void OnChangeState(EnemyState state);

  std::unique_ptr<EnemyStateMachine> stateMachine;
  Ref<DistanceCullableObject> distanceCullable_;
  double nextAiTickTime_ = 0, lastAiTickTime_ = 0, provokedUntil_ = 0, attackedUntil_ = 0;
  float sinceLastThought_ = 0;
  bool isCulled_ = false;
};

}  // namespace game

/*
 * Decides when an enemy thinks and what it does about the player. The scheduler calls
 * ProcessScheduledUpdate, which lets detection look first and then, when a tick is due, sends the
 * enemy home or ticks its present state. Sightings change the state between ticks and set
 * nextAiTickTime_ to 0 so that the answer comes soon. Blows can lengthen its reach for a while
 * through provokedUntil_, and distance culling takes it off the scheduler's list and puts it back.
 */
#include "enemies/mind/enemy_ai.h"

#include <algorithm>

#include "combat/hits/damageable.h"
#include "culling/distance_cullable_object.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_detection.h"
#include "enemies/mind/enemy_patrol_state.h"
#include "enemies/mind/enemy_states.h"
#include "enemies/mind/enemy_update_scheduler.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyAI)

namespace game {

using enum EnemyState;

static float LevelDistance(Vector3 a, Vector3 b) { return (a - b).Flat().Length(); }

// ---- its parts ----

void EnemyAI::OnChecked() {
  const auto atLeast = [](float least, auto&... values) { ((values = std::max(values, least)), ...); };
  atLeast(0, maxPushForce, waypointGenerationRadius, returnArrivalThreshold, waitAtSpawnTime, provokedDuration,
          detectionRadius, waypointWaitTime, patrolNavMeshSampleDistance);
  atLeast(1, provokedLoseDistanceMultiplier, provokedActiveAreaMultiplier);
  atLeast(0.01f, aiTickInterval, chaseAiTickInterval);
  // Were it smaller, a player could be detected and yet be too far to chase: 6 with a radius of 10
  // becomes 10.
  losePlayerDistance = std::max(losePlayerDistance, detectionRadius);
  randomWaypointCount = std::max(randomWaypointCount, 1);
  maxDetectionColliders = std::max(maxDetectionColliders, 1);
  avoidancePriorityRange.x = std::clamp(avoidancePriorityRange.x, 0.0f, 99.0f);
  // Clamped after x, so that the range does not run backwards: 50 to 20 becomes 50 to 50.
  avoidancePriorityRange.y = std::clamp(avoidancePriorityRange.y, avoidancePriorityRange.x, 99.0f);
}

// The parts come first, since the machine is built on enemyBase and the states on this mind. The
// states have to be registered before ForceState can enter one.
void EnemyAI::OnCreated() {
  const auto find = [this]<class... T>(Ref<T>&... parts) { ((parts = Get<T>()), ...); };
  find(enemyBase, movement, detection, combat, distanceCullable_);
  stateMachine = std::make_unique<EnemyStateMachine>(enemyBase);
  RegisterStates(*stateMachine);
  stateMachine->OnStateChanged.Add(this, &EnemyAI::OnChangeState);
  stateMachine->ForceState(initialState);
  if (distanceCullable_) AnswerCulling();
}

void EnemyAI::RegisterStates(EnemyStateMachine& machine) {
  machine.RegisterState(std::make_unique<EnemyIdleState>(*this));
  machine.RegisterState(std::make_unique<EnemyPatrolState>(*this));
  machine.RegisterState(std::make_unique<EnemyChaseState>(*this));
  machine.RegisterState(std::make_unique<EnemyCombatState>(*this));
  machine.RegisterState(std::make_unique<EnemyReturnState>(*this));
  machine.RegisterState(std::make_unique<EnemyDeadState>(*this));
}

void EnemyAI::OnEnabled() {
  FollowCulling();
  // Has to come after FollowCulling, which may make a tick due at once. The random wait spreads
  // enemies enabled together, by default over 0.15 s.
  ScheduleNextAiTick(true);
}

// It stands where it is until it is switched on again.
void EnemyAI::OnDisabled() {
  EnemyUpdateScheduler::Unregister(this);
  if (movement) movement->Stop();
}

void EnemyAI::OnDestroyed() {
  if (!distanceCullable_) return;  // it went with the enemy
  // These answers hold this mind's address, so the culling must not keep them when the mind goes
  // first.
  distanceCullable_->ShouldPreventReactivation = distanceCullable_->ShouldStaySimulatedWhenCulled =
      distanceCullable_->ShouldStayVisibleWhenCulled = {};
}

void EnemyAI::ResetAI() {
  // Zero is in the past, so it is neither provoked nor under attack.
  provokedUntil_ = attackedUntil_ = 0;
  ClearCurrentTarget();
  enemyBase->SetActiveColliders(true);
  if (detection) detection->ResetDetection();
  if (movement) movement->ResetMovementState();
  if (combat) combat->ResetCombat();
  // Entered after the cleaning up, so that the first state finds no target from the life before.
  stateMachine->ForceState(initialState);
  FollowCulling();
  ScheduleImmediateAiTick();
}

// ---- thinking ----

void EnemyAI::ProcessScheduledUpdate(double now) {
  if (!enemyBase->IsAlive()) return;
  if (isCulled_ && !IsWatching()) return EnemyUpdateScheduler::Unregister(this);
  // Goes before the due test: a sighting sets nextAiTickTime_ to 0, and the thinking can follow in
  // this same call.
  if (detection) detection->ProcessScheduledUpdate(now);
  // Culled with a player detected, it goes on looking but does not think.
  if (isCulled_ || now < nextAiTickTime_) return;
  constexpr double Longest = 0.5;  // what it slept through does not count
  // After 2 s of sleep the timers of the states advance by 0.5; a usual gap of 0.15 counts in
  // full.
  sinceLastThought_ = static_cast<float>(std::min(now - std::exchange(lastAiTickTime_, now), Longest));
  if (!TryForceReturnToSpawn()) Think();
  // Comes after the thinking, so a change to Chase in this tick already brings the shorter
  // interval.
  ScheduleNextAiTick(false);
}

void EnemyAI::Think() { stateMachine->Tick(); }

void EnemyAI::ScheduleNextAiTick(bool atRandom) {
  const bool isQuick = stateMachine->Current() == Chase || stateMachine->Current() == Flee;
  const float interval = isQuick ? chaseAiTickInterval : aiTickInterval;
  nextAiTickTime_ = Time::Now() + double{atRandom ? Random::Between(0.0f, interval) : interval};
}

void EnemyAI::OnChangeState(EnemyState state) {
  if (movement) movement->OnChangeState(state);
  // The answers given in AnswerCulling depend on the state, so the culling has to look again.
  if (distanceCullable_) distanceCullable_->ReapplyCullingState();
}

bool EnemyAI::IsPerformingAttack() const { return combat && combat->IsPerformingAttack(); }

// ---- the player ----

void EnemyAI::ClearCurrentTarget() {
  enemyBase->playerTransform = nullptr;
  enemyBase->TargetPlayer = nullptr;
}

void EnemyAI::ForceDetectPlayer(Ref<SceneObject> player) {
  if (!player || !enemyBase->IsAlive() || !enemyBase->IsBehaviourActive()) return;
  if (detection)
    detection->ForceDetectPlayer(player);
  else
    HandlePlayerDetected(player);
}

void EnemyAI::HandlePlayerDetected(Ref<SceneObject> player) {
  if (IsPerformingAttack()) return;
  const bool isNew = !enemyBase->playerTransform;
  enemyBase->OnPlayerDetected();
  if (!IsOutsideActiveArea() && CanChaseTarget(player)) {
    if (isNew) Notice();
    stateMachine->ChangeState(Chase);
  } else {
    // OnPlayerDetected ran before the check, so the target is taken back and detection starts
    // afresh.
    ClearCurrentTarget();
    if (detection) detection->ResetDetection();
  }
  ScheduleImmediateAiTick();
}

// A start, a look, and then it sets out: each after a moment of its own.
void EnemyAI::Notice() {
  constexpr float Quickest = 0.15f, Slowest = 0.5f;
  if (enemyBase->animationHandler) enemyBase->animationHandler->TriggerNotice();
  if (movement) movement->Hesitate(Random::Between(Quickest, Slowest));
}

void EnemyAI::HandlePlayerLost() {
  enemyBase->OnPlayerLost();
  ScheduleImmediateAiTick();
}

bool EnemyAI::CanAttackAtThisRange() const {
  return enemyBase->playerTransform && combat && combat->HasValidAttackInRange() && HasLineOfSightToTarget();
}

bool EnemyAI::IsChasingDuringAttack() const { return combat && combat->IsChasingDuringAttack(); }

bool EnemyAI::HasLineOfSightToTarget() const {
  Ref<SceneObject> target = enemyBase->playerTransform;
  const Ref<PlayerInstance>& player = enemyBase->TargetPlayer;
  if (player && player->Transform() == target) target = player->SightPosition();  // its feet are behind every bump
  return CombatLineOfSightUtility::HasLineOfSightBetweenPoints(enemyBase->PivotTransform()->Position(),
                                                               target->Position(), obstacleLayers);
}

// ---- its area ----

bool EnemyAI::CanChaseTarget(const Ref<SceneObject>& target) const {
  if (!target) return false;
  // The area is measured from the spawn place, sight from the enemy; 0 or less sets no limit. With
  // the default numbers a player 22 from the spawn fails the area test, but passes while the enemy
  // is provoked, when 20 becomes 25.
  const float area = GetCurrentActiveAreaRadius(), sight = GetCurrentLosePlayerDistance();
  return (area <= 0 || LevelDistance(target->Position(), enemyBase->SpawnPosition()) <= area) &&
         (sight <= 0 || LevelDistance(target->Position(), Position()) <= sight);
}

bool EnemyAI::IsOutsideActiveArea() const {
  const float area = GetCurrentActiveAreaRadius();
  return area > 0 && LevelDistance(Position(), enemyBase->SpawnPosition()) > area;
}

float EnemyAI::GetCurrentActiveAreaRadius() const {
  return std::max(activeAreaRadius, 0.0f) * (IsProvoked() ? provokedActiveAreaMultiplier : 1);
}

float EnemyAI::GetCurrentLosePlayerDistance() const {
  return std::max(detectionRadius, losePlayerDistance) * (IsProvoked() ? provokedLoseDistanceMultiplier : 1);
}

bool EnemyAI::TryForceReturnToSpawn() {
  const EnemyState state = stateMachine->Current();
  // An attack is finished first, and whoever is returning, vanishing or dead is left to it.
  if (state == Return || state == Disappear || state == Dead || !IsOutsideActiveArea() || IsPerformingAttack())
    return false;
  ClearCurrentTarget();
  stateMachine->ChangeState(Return);
  return true;
}

// ---- blows from farther away than it goes ----

bool EnemyAI::IsProvoked() const { return Time::Now() < provokedUntil_; }
bool EnemyAI::IsUnderAttack() const { return Time::Now() < attackedUntil_; }

void EnemyAI::OnProvokedByAttack(Ref<IDamageSource> attacker) {
  if (!enemyBase->IsAlive() || !enemyBase->IsBehaviourActive()) return;
  attackedUntil_ = Time::Now() + double{provokedDuration};
  // Compared with the plain distances, not the provoked ones, so repeated blows are judged alike.
  // By default a blow from 15 away, against a reach of 10, doubles that reach to 20 for 4 s.
  const bool isFar =
      Distance(attacker->Transform()->Position(), Position()) > std::max(detectionRadius, losePlayerDistance);
  const bool isAway = activeAreaRadius > 0 && LevelDistance(Position(), enemyBase->SpawnPosition()) > activeAreaRadius;
  // A near blow inside the area leaves a running provocation as it is.
  if (isFar || isAway) provokedUntil_ = attackedUntil_;
}

// ---- far from the player ----

// What hunts the player is seen, and what is on its way gets there. A corpse does not come back.
void EnemyAI::AnswerCulling() {
  // Looks at the state whenever it is called, not once here. The answers below copy it, as this
  // local is gone when the function ends.
  const auto isIn = [this](std::initializer_list<EnemyState> states) {
    return std::ranges::find(states, enemyBase->GetCurrentState()) != states.end();
  };
  distanceCullable_->ShouldPreventReactivation = [=, this] {
    return (enemyBase->IsDead() || isIn({Disappear})) && !distanceCullable_->IsVisible();
  };
  // Idle, Patrol, Chase and Combat are not kept simulated when culled, though the last two stay in
  // view.
  distanceCullable_->ShouldStaySimulatedWhenCulled = [=, this] {
    return enemyBase->IsDead() || isIn({Flee, Return, Disappear, Dead});
  };
  distanceCullable_->ShouldStayVisibleWhenCulled = [=, this] { return !enemyBase->IsDead() && isIn({Chase, Combat}); };
  distanceCullable_->SimulationStateChanged.Add(this, &EnemyAI::HandleCullSimulationStateChanged);
}

void EnemyAI::FollowCulling() {
  HandleCullSimulationStateChanged(!distanceCullable_ || distanceCullable_->IsSimulationActive());
}

bool EnemyAI::IsWatching() const { return detection && detection->IsPlayerDetected(); }

void EnemyAI::HandleCullSimulationStateChanged(bool isSimulated) {
  isCulled_ = !isSimulated;
  if (movement) movement->SetCulled(isCulled_);
  // A culled enemy keeps its place in the list as long as it has a player detected, so that
  // detection goes on running.
  if (!IsRunning() || (isCulled_ && !IsWatching())) return EnemyUpdateScheduler::Unregister(this);
  EnemyUpdateScheduler::Register(this);
  if (isCulled_) return;
  if (detection) detection->CheckSoon();
  ScheduleImmediateAiTick();
}

}  // namespace game

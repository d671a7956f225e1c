/*
 * Makes an enemy run from the player instead of fighting. Detection switches the mind to Flee,
 * whose ticks pick reachable points away from the player until the enemy has got out of range and
 * arrived, or finds nowhere to go; then its OnPlayerLost takes over. Disappear switches the body
 * off and waits out a delay before reporting the end.
 */
#include "enemies/mind/coward_enemy_ai.h"

#include "enemies/attacks/enemy_combat.h"
#include "enemies/coward_enemy.h"
#include "enemies/mind/enemy_detection.h"
#include "enemies/mind/enemy_patrol_state.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::CowardEnemyAI)

namespace game {

using enum EnemyState;

// Throws std::bad_cast when the enemy is of another kind, so this mind belongs on a CowardEnemy.
CowardEnemy& CowardEnemyAI::Coward() const { return dynamic_cast<CowardEnemy&>(Base()); }

void CowardEnemyAI::RegisterStates(EnemyStateMachine& machine) {
  machine.RegisterState(std::make_unique<EnemyIdleState>(*this));
  machine.RegisterState(std::make_unique<EnemyPatrolState>(*this));
  machine.RegisterState(std::make_unique<CowardEnemyFleeState>(*this));
  machine.RegisterState(std::make_unique<CowardEnemyDisappearState>(*this));
  machine.RegisterState(std::make_unique<EnemyDeadState>(*this));
}

void CowardEnemyAI::HandlePlayerDetected(Ref<SceneObject>) {
  const bool isNew = !Base().playerTransform;
  Base().OnPlayerDetected();
  if (StateMachine().Current() == Disappear) return;
  if (isNew) Notice();
  StateMachine().ChangeState(Flee);
  ScheduleImmediateAiTick();
}

// It runs on to where it was going.
void CowardEnemyAI::HandlePlayerLost() {
  if (StateMachine().Current() != Flee) EnemyAI::HandlePlayerLost();
}

// ---- running away ----

void CowardEnemyFleeState::Enter() {
  hasDestination_ = hasEscaped_ = false;
  if (coward_.combat) coward_.combat->ClearAttackOnChangeState();
}

void CowardEnemyFleeState::Tick() {
  if (!coward_.movement) return ChangeState(Idle);
  EnemyMovement& legs = *coward_.movement;
  // Stays true until the next Enter: a player who comes near again does not make it choose anew
  // before it arrives.
  hasEscaped_ = hasEscaped_ || !IsPlayerNear();
  const bool isThere = hasDestination_ && legs.ReachDestination();
  const bool isLate = !hasEscaped_ && Time::Now() >= refreshTime_;
  // Ends on arrival after an escape, or when a new point is needed and none is found. While the
  // player is near, arriving or a lapsed refreshTime_ asks for a new point; otherwise it keeps its
  // course.
  if ((hasEscaped_ && isThere) || ((!hasDestination_ || isThere || isLate) && !ChooseDestination()))
    return coward_.Base().OnPlayerLost();
  legs.MoveTo(destination_, coward_.Base().ChaseSpeed());
}

void CowardEnemyFleeState::Exit() {
  if (coward_.detection) coward_.detection->ResetDetection();
}

bool CowardEnemyFleeState::IsPlayerNear() const {
  const Ref<SceneObject>& target = coward_.Base().playerTransform;
  // No target counts as not near, and thus as an escape.
  return target && !IsPlayerAway() &&
         (target->Position() - coward_.Position()).Flat().Length() <= coward_.detectionRadius;
}

// Straight away from the player, or a little to the side.
bool CowardEnemyFleeState::ChooseDestination() {
  constexpr int Attempts = 5;
  constexpr float Aside = 35;
  const Ref<SceneObject>& target = coward_.Base().playerTransform;
  if (!target) return false;
  const CowardEnemy& body = coward_.Coward();
  Vector3 away = (body.Position() - target->Position()).Flat();
  // Within 0.01 of the player there is no usable direction to normalize, so it runs the way it
  // faces.
  if (away.SquaredLength() <= 1e-4f) away = body.Owner().Forward().Flat();
  away = away.Normalized() * body.fleeDistance;
  for (int i = 0; i < Attempts; ++i) {
    const Quaternion turn = Quaternion::Euler(0, i == 0 ? 0 : Random::Between(-Aside, Aside), 0);
    const auto point = coward_.movement->FindReachable(body.Position() + turn * away, body.fleeNavMeshSampleDistance);
    if (!point) continue;
    destination_ = *point;
    refreshTime_ = Time::Now() + double{body.fleeDestinationRefreshInterval};
    return hasDestination_ = true;
  }
  return false;
}

// ---- and gone ----

void CowardEnemyDisappearState::Enter() {
  CowardEnemy& body = coward_.Coward();
  Stop();
  body.SetActiveColliders(false);
  body.SetActiveBehaviour(false);
  untilGone_ = body.disappearFallbackDelay;
  body.TriggerDisappearAnimation();
  // Without a delay it is over at once, before a first tick.
  if (untilGone_ <= 0) body.OnDisappearAnimationFinished();
}

void CowardEnemyDisappearState::Tick() {
  // Seconds since the last thought, capped at 0.5: with ticks 0.15 apart a delay of 1 runs out on
  // the seventh.
  untilGone_ -= coward_.SinceLastThought();
  if (untilGone_ <= 0) coward_.Base().OnDisappearAnimationFinished();
}

}  // namespace game

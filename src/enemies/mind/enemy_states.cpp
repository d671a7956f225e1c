/*
 * Behaviours that read the target and distances through their mind and answer with moves, attacks
 * or a change of state. A target leads from idle to chase, range leads from chase to combat and
 * back, and losing the target leads by way of return to patrol. Timers count down by the time
 * since the last thought, so they hold however seldom the mind thinks. ChangeState runs the next
 * state's Enter before it comes back, and does nothing if that state isn't registered.
 */
#include "enemies/mind/enemy_states.h"

#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_detection.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "player/player_instance.h"

namespace game {

using enum EnemyState;

// ---- what they share ----

void EnemyMindState::ChangeState(EnemyState next) { mind_.StateMachine().ChangeState(next); }

void EnemyMindState::Stop() {
  if (mind_.movement) mind_.movement->Stop();
}

bool EnemyMindState::IsPlayerAway() const {
  // Without a target player the answer is false, so the callers carry on.
  const Ref<PlayerInstance>& player = mind_.Base().TargetPlayer;
  return player && !player->IsActive();
}

void EnemyMindState::BeginIdleSounds(float latest) { untilIdleSound_ = Random::Between(3.0f, latest); }

void EnemyMindState::CheckPlayIdleAudio() {
  untilIdleSound_ -= mind_.SinceLastThought();
  if (untilIdleSound_ > 0) return;
  // The timer is set again before the handler is asked for, so an enemy without one also waits for
  // the next time instead of asking on each thought.
  BeginIdleSounds();
  if (const auto& effects = mind_.Base().effectsHandler) effects->CheckPlayIdleAudio();
}

// ---- standing ----

void EnemyIdleState::Enter() {
  Stop();
  // The counterpart to the dead state, which switches them off.
  mind_.Base().SetActiveColliders(true);
  BeginIdleSounds();
}

void EnemyIdleState::Tick() {
  if (mind_.Base().playerTransform) return ChangeState(Chase);
  if (mind_.generateRandomWaypoints || !mind_.patrolPoints.empty()) ChangeState(Patrol);
  CheckPlayIdleAudio();
}

// ---- hunting ----

void EnemyChaseState::Enter() {
  // Drawn anew for each chase, so that a pack parts to both sides.
  side_ = Random::Chance(0.5f) ? 1.0f : -1.0f;
  isHeldUp_ = false;
  untilLook_ = 0;
  if (mind_.combat && !mind_.IsPerformingAttack()) mind_.combat->ClearAttackOnChangeState();
}

void EnemyChaseState::Tick() {
  if (!mind_.CanChaseTarget(mind_.Base().playerTransform)) return ChangeState(Return);
  if (!mind_.IsPerformingAttack() && mind_.CanAttackAtThisRange()) return ChangeState(Combat);
  if (IsPlayerAway()) return Stop();
  if (mind_.movement) Approach();
}

// As near as its attacks like it. A pack that finds no way through spreads around the player. Whoever has a wall between
// himself and the player goes round it: on his own side he would wait there while he is shot.
void EnemyChaseState::Approach() {
  constexpr float Closer = 0.2f, Around = 50;  // closer: so that it surely gets there
  const Vector3 target = mind_.Base().playerTransform->Position(), offset = (mind_.Position() - target).Flat();
  const float distance = offset.Length();
  const float reach = mind_.combat ? mind_.combat->GetPreferredChaseDistance() : 0;
  // A reach of 0, as without combat, doesn't count as arrived; unless held up, the enemy then
  // walks to the target itself.
  if (reach > 0 && distance <= reach) {
    Stop();
    return ChangeState(Combat);
  }
  WatchTheCrowd(distance);
  if (mind_.movement->IsCutOffFrom(target, reach)) return mind_.movement->MoveTo(target, mind_.Base().ChaseSpeed());
  // With a reach of 2 at distance 10 the offset is scaled by 1.8 / 10, so the aim lies 1.8 from
  // the target on the enemy's own side. Held up, the offset keeps its length and turns by 50
  // degrees, which leads around the player at the same distance.
  const Vector3 place = isHeldUp_ ? Quaternion::Euler(0, side_ * Around, 0) * offset
                                  : offset * DivideOrZero(std::max(reach - Closer, 0.0f), distance);
  mind_.movement->MoveTo(target + place, mind_.Base().ChaseSpeed());
}

void EnemyChaseState::WatchTheCrowd(float distance) {
  constexpr float Near = 4, Pause = 0.4f, Progress = 0.2f;
  untilLook_ -= mind_.SinceLastThought();
  if (untilLook_ > 0) return;
  // Held up means nearer than 4 and less than 0.2 gained since the last look: from 3.0 to 2.9
  // counts, from 3.0 to 2.7 doesn't. The pause between looks gives it time to gain that much.
  isHeldUp_ = distance < Near && lastDistance_ - distance < Progress;
  lastDistance_ = distance;
  untilLook_ = Pause;
}

// ---- fighting ----

void EnemyCombatState::Enter() {
  Stop();
  mind_.combat->OnCombatStateEntered();
}

void EnemyCombatState::Tick() {
  // Enter, Tick and Exit use combat without asking for it, so a mind that gets into this state
  // must have one.
  EnemyCombat& combat = *mind_.combat;
  const Ref<SceneObject>& target = mind_.Base().playerTransform;
  // While an attack runs, neither a lost target nor the distance ends this state; leaving is
  // weighed between attacks.
  if (combat.IsPerformingAttack()) {
    untilTimeOut_ -= mind_.SinceLastThought();
    if (untilTimeOut_ <= 0) combat.CancelCurrentAttack();  // its clip was cut short
  } else if (!target) {
    return ChangeState(Return);
  } else if (IsPlayerAway()) {
    return;  // no blow for those who lie down
  } else if (!combat.HasValidAttackInRange() && !combat.CanStillAttackAtThisDistance()) {
    return ChangeState(mind_.CanChaseTarget(target) ? Chase : Return);
  }
  if (!mind_.IsChasingDuringAttack()) Stop();
  // Taken before UpdateCombat, which may begin an attack. So the time-out is set when the attack
  // starts and isn't renewed while it runs.
  const bool isFree = !combat.IsPerformingAttack();
  combat.UpdateCombat();
  if (isFree) untilTimeOut_ = combat.GetAttackTimeOut();  // of what may have begun
}

void EnemyCombatState::Exit() { mind_.combat->OnCombatStateExited(); }

// ---- going home ----

void EnemyReturnState::Enter() {
  isWaiting_ = false;
  // Cleared on entry, because Tick could otherwise send it straight back to the chase after the
  // old target.
  mind_.ClearCurrentTarget();  // whom it sees again it hunts again
  if (mind_.detection) mind_.detection->ResetDetection();
}

void EnemyReturnState::Tick() {
  // Asked before the wait, so a new target also cuts short the pause at home.
  if (!mind_.IsOutsideActiveArea() && mind_.CanChaseTarget(mind_.Base().playerTransform)) return ChangeState(Chase);
  if (isWaiting_) {
    waitTime_ -= mind_.SinceLastThought();
    // Patrol goes on to idle by itself when it finds no points.
    if (waitTime_ <= 0) ChangeState(Patrol);
    return;
  }
  if (!mind_.movement) return ChangeState(Idle);
  const Vector3 home = mind_.Base().SpawnPosition();
  // Height is left out, so a spawn point somewhat above the ground still counts as reached.
  if ((home - mind_.Position()).Flat().Length() >= mind_.returnArrivalThreshold)
    return mind_.movement->MoveTo(home, mind_.returnSpeed);
  Stop();
  isWaiting_ = true;
  waitTime_ = mind_.waitAtSpawnTime;
}

// ---- the end ----

void EnemyDeadState::Enter() {
  // There is no Tick here: a way out of this state has to come from outside.
  Stop();
  mind_.Base().SetActiveColliders(false);
}

}  // namespace game

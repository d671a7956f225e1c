/*
 * Runs an enemy's attacks from choice to cooldown. UpdateCombat, called at each thought, goes on
 * with a chase, continues a combo or picks a new attack; StartAttack copies its definition and
 * triggers the clip, whose events then carry it to its end or a cancel clears it. The index, the
 * copy and isPerformingAttack_ are the shared state that the hooks and the facing rules read, so
 * they are set before the hooks run and cleared after. Facing is worked out anew by
 * ApplyCombatFacingMode whenever that state changes, while OnUpdate only plays the single turn at
 * an attack's start.
 */
#include "enemies/attacks/enemy_combat.h"

#include <algorithm>
#include <cmath>

#include "core/missing_parts.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_state_machine.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "player/player_instance.h"

namespace game {

// ---- its life ----

void EnemyCombat::OnCreated() {
  FindMissing(*this, enemyBase, movement, animationHandler);
  if (enemyBase && enemyBase->stateMachine)
    enemyBase->stateMachine->OnStateChanged.Add(this, &EnemyCombat::HandleStateChanged);
  ResetCooldowns();
  UpdateAdaptiveHitboxVfx();
  UpdateCombatDistance();
}

// Its configuration has come meanwhile.
void EnemyCombat::OnStarted() {
  UpdateAdaptiveHitboxVfx();
  UpdateCombatDistance();
}

void EnemyCombat::OnDisabled() { CancelCurrentAttack(); }

void EnemyCombat::HandleStateChanged(EnemyState state) {
  if (state == EnemyState::Dead) CancelCurrentAttack();
}

// The combat flag goes first: ResetCombatState ends by applying the facing mode, which would
// otherwise follow the target still under AlwaysInCombat.
void EnemyCombat::ResetCombat() {
  isInCombatState_ = false;
  ResetCombatState();
}

void EnemyCombat::ResetCombatState() {
  CancelCurrentAttack();
  // Needed besides the line above, which returns early between two attacks and would leave a
  // waiting combo alive.
  CancelCombo();
  canAttack_ = true;
  nextAttackTime_ = 0;
  ResetCooldowns();
  ApplyCombatFacingMode();
}

// Minus infinity plus any cooldown is still in the past, so each attack starts out ready. The list
// gets its length here, and IsAttackReady reads it with at(), which throws for an attack added
// later without a reset.
void EnemyCombat::ResetCooldowns() {
  cooldownTimers_.assign(static_cast<size_t>(std::max(GetAttackCount(), 0)), -INFINITY);
}

// ---- its target ----

Ref<SceneObject> EnemyCombat::Target() const { return enemyBase ? enemyBase->playerTransform : nullptr; }

float EnemyCombat::DistanceToTarget() const {
  const auto target = Target();
  // Infinitely far without a target, so the range checks fail by themselves. HasTargetLeft has to
  // ask for the target first, or having none would count as having left.
  return target ? Distance(target->Position(), Position()) : INFINITY;
}

bool EnemyCombat::HasTargetLeft() const {
  constexpr float FartherThanAnyFight = 30;
  return Target() && DistanceToTarget() > FartherThanAnyFight;
}

void EnemyCombat::EnsureHasTarget() {
  if (enemyBase && (!enemyBase->TargetPlayer || !enemyBase->playerTransform)) enemyBase->RestoreTarget();
}

std::optional<Quaternion> EnemyCombat::GetLookRotationTowardsPlayer(Vector3 origin) const {
  constexpr float LeastSquare = 1e-6f;
  const auto player = PlayerInstance::Instance();
  const auto target = Target() ? Target() : player ? player->Transform() : nullptr;
  const Vector3 way = target ? (target->Position() - origin).Flat() : Vector3();
  // Too short a way has no direction to look in; a square of 1e-6 means closer than 0.001 on the
  // flat.
  return way.SquaredLength() > LeastSquare ? std::optional(Quaternion::Look(way)) : std::nullopt;
}

// ---- its reach ----

// The shortest reach of its attacks counts for how near it comes, so that it can use them all.
void EnemyCombat::UpdateCombatDistance() {
  // With reaches of 3 and 8 the minimum is 3, the maximum 8, and the mind is told to come within
  // 2. It never asks for less than 1, even for a reach of 1.5.
  constexpr float Farthest = 99, Nearest = 1, Closer = 1;
  float least = Farthest, most = 0;
  for (int i = 0; i < GetAttackCount(); ++i) {
    const float reach = ReachOf(*FindAttack(i));
    least = std::min(least, reach), most = std::max(most, reach);
  }
  minimumCombatRange_ = least;
  maximumCombatRange_ = most > 0 ? most : GetFallbackAttackRange();
  if (enemyBase && enemyBase->enemyAI) enemyBase->enemyAI->CombatChaseDistance = std::max(Nearest, least - Closer);
}

float EnemyCombat::GetPreferredChaseDistance() const {
  return enemyBase && enemyBase->enemyAI ? enemyBase->enemyAI->CombatChaseDistance : 0;
}

bool EnemyCombat::CanStillAttackAtThisDistance() const { return DistanceToTarget() <= minimumCombatRange_; }

bool EnemyCombat::IsInRange(const AttackDefinition& attack) const {
  const float distance = DistanceToTarget();
  return attack.minRange <= distance && distance <= ReachOf(attack);
}

// ---- which attack ----

bool EnemyCombat::IsAttackReady(int index) const {
  const AttackDefinition* const attack = FindAttack(index);
  return attack && !attack->deactivated &&
         Time::Now() >= cooldownTimers_.at(static_cast<size_t>(index)) + double{attack->cooldown};
}

bool EnemyCombat::IsEligible(int index) const {
  if (!IsAttackReady(index)) return false;
  const AttackDefinition& attack = *FindAttack(index);
  return IsInRange(attack) && (!attack.InCombo || attack.ComboStepIndex == 0);
}

// Picks evenly in one pass without a list: the n-th eligible attack replaces the choice with a
// chance of 1 in n. Of three, the first stays with 1/2 * 2/3 = 1/3, the same as the others. None
// eligible gives -1, which StartAttack refuses.
int EnemyCombat::SelectAttackIndex() const {
  int chosen = -1, found = 0;
  for (int i = 0; i < GetAttackCount(); ++i)
    if (IsEligible(i) && Random::Below(++found) == 0) chosen = i;
  return chosen;
}

bool EnemyCombat::HasValidAttackInRange() const {
  // In a combo only its next step counts, even if other attacks are ready and in reach.
  if (IsInCombo()) {
    const int next = FindComboStep(activeComboId_, activeComboStepIndex_);
    return IsAttackReady(next) && IsInRange(*FindAttack(next));
  }
  for (int i = 0; i < GetAttackCount(); ++i)
    if (IsEligible(i)) return true;
  return false;
}

// ---- every thought in a fight ----

void EnemyCombat::UpdateCombat() {
  // Switching CombatActive off only skips the thought; an attack under way is not cancelled by it.
  if (!CombatActive || !enemyBase) return;
  if (enemyBase->IsDead() || !enemyBase->IsBehaviourActive()) return CancelCurrentAttack();
  if (isPerformingAttack_) return UpdatePerformingAttack();
  if (!canAttack_ || !CanStartNextAttack() || !Target()) return;
  // ContinueCombo may start a step, wait, or give up. Only after giving up do both conditions
  // below hold, and a fresh attack can begin in the same thought.
  if (IsInCombo()) ContinueCombo();
  if (!IsInCombo() && !isPerformingAttack_) TrySelectAndStartAttack();
}

bool EnemyCombat::CanStartNextAttack() const { return Time::Now() >= nextAttackTime_; }

bool EnemyCombat::StartAttack(int index) {
  const AttackDefinition* const attack = FindAttack(index);
  if (!attack || isPerformingAttack_ || !canAttack_ || !CanStartNextAttack()) return false;
  currentAttackIndex_ = index;
  // A copy, so the attack keeps the numbers it began with, and ProgressCombo can still read them
  // at the end.
  currentAttack_ = *attack;
  isPerformingAttack_ = facesTarget_ = true;
  hasTurned_ = false;
  hitTargets_.Clear();
  if (movement) movement->Stop();
  // The first step enters the combo here. Later steps find it already entered, with the step set
  // by ProgressCombo.
  if (attack->InCombo && !IsInCombo()) activeComboStepIndex_ = attack->ComboStepIndex, activeComboId_ = attack->ComboId;
  OnAttackStarted();
  SetCastSpeed(attack->AttackCastDelay);
  ApplyCombatFacingMode();
  if (animationHandler) animationHandler->TriggerAttack(attack->triggerName);
  return true;
}

void EnemyCombat::SetCastSpeed(float castDelay) {
  // A delay of 0.5 plays the cast at speed 2, one of 4 at 0.25. Zero or less means normal speed,
  // which is how ClearCurrentAttackState puts it back.
  if (animationHandler) animationHandler->SetCastSkillSpeed(castDelay > 0 ? 1 / castDelay : 1);
}

// ---- how far it has come ----

const AttackDefinition* EnemyCombat::TryGetCurrentAttackDefinition() const {
  return isPerformingAttack_ ? &currentAttack_ : nullptr;
}

void EnemyCombat::OnAttackStartEvent() {
  const AttackDefinition* const attack = TryGetCurrentAttackDefinition();
  if (!attack) return;
  if (attack->StartAttackEffect) attack->StartAttackEffect->Restart();
  HandleAttackStartEvent();
}

void EnemyCombat::OnAttackHitEvent() {
  if (!TryGetCurrentAttackDefinition()) return;
  HandleAttackHitEvent();
  const AttackDefinition* const attack = TryGetCurrentAttackDefinition();  // it may have ended itself
  if (!attack) return;
  if (attack->OnAttackHitEffect) attack->OnAttackHitEffect->Restart();
  if (attack->combatFacingMode != CombatFacingMode::DuringAttackUntilHitEvent) return;
  // From the hit on it keeps its heading: in this mode ApplyCombatFacingMode follows the target
  // only while this flag is set.
  facesTarget_ = false;
  ApplyCombatFacingMode();
}

// The order matters: the hook and the cooldown need the index, which is -1 once the state is
// cleared. An end event that arrives after a cancel is ignored, so it starts no cooldown.
void EnemyCombat::OnAttackEndEvent() {
  constexpr double Breath = 0.1;
  if (!isPerformingAttack_) return;
  OnAttackFinished();
  ActiveCoolDownForAttack(currentAttackIndex_);
  nextAttackTime_ = Time::Now() + Breath;
  ProgressCombo();
  ClearCurrentAttackState();
}

void EnemyCombat::ActiveCoolDownForAttack(int index) {
  if (FindAttack(index)) cooldownTimers_.at(static_cast<size_t>(index)) = Time::Now();
}

void EnemyCombat::CancelCurrentAttack() {
  if (!isPerformingAttack_) return;
  // The hook runs while the attack still counts as current, so a kind can look up what it has to
  // take back.
  OnAttackCancelled();
  CancelCombo();
  ClearCurrentAttackState();
}

void EnemyCombat::ClearAttackOnChangeState() {
  CancelCurrentAttack();
  CancelCombo();
  ApplyCombatFacingMode();
}

// Leaves the combo alone, since OnAttackEndEvent has just moved it on to the next step; whoever
// cancels ends the combo separately.
void EnemyCombat::ClearCurrentAttackState() {
  SetCastSpeed(0);
  hitTargets_.Clear();
  isPerformingAttack_ = false;
  chasingTimeRemaining_ = 0;
  doneChasingTrigger_.clear();
  currentAttackIndex_ = -1;
  ApplyCombatFacingMode();
}

// With a cast delay of 1.5 and the default timeOutAttack of 2 that makes 3.5 seconds.
float EnemyCombat::GetAttackTimeOut() const { return currentAttack_.AttackCastDelay + timeOutAttack; }

// ---- combos: attacks that only follow one another ----

int EnemyCombat::FindComboStep(int comboId, int step) const {
  for (int i = 0; i < GetAttackCount(); ++i) {
    const AttackDefinition& attack = *FindAttack(i);
    // A deactivated step counts as missing, so the combo ends before it, even if later steps
    // exist.
    if (!attack.deactivated && attack.InCombo && attack.ComboId == comboId && attack.ComboStepIndex == step) return i;
  }
  return -1;
}

// It waits for a step that is not ready yet, and gives up when its target got away.
void EnemyCombat::ContinueCombo() {
  const int next = FindComboStep(activeComboId_, activeComboStepIndex_);
  if (next < 0) return CancelCombo();
  if (!IsAttackReady(next)) return;
  if (IsInRange(*FindAttack(next)))
    StartAttack(next);
  else
    CancelCombo();
}

void EnemyCombat::ProgressCombo() {
  if (!currentAttack_.InCombo) return;
  const int next = FindComboStep(currentAttack_.ComboId, currentAttack_.ComboStepIndex + 1);
  if (next < 0) return CancelCombo();
  activeComboId_ = currentAttack_.ComboId;
  // After step 0 the combo waits at step 1 until a thought finds it ready. After the last step
  // there is no next one, and the combo is over.
  activeComboStepIndex_ = currentAttack_.ComboStepIndex + 1;
}

// ---- running after its target until it strikes ----

void EnemyCombat::ChaseDuringAttack(float seconds, const std::string& doneTrigger) {
  chasingTimeRemaining_ = seconds;
  doneChasingTrigger_ = doneTrigger;
}

bool EnemyCombat::IsChasingDuringAttack() const {
  return byPassMovementControl || (isPerformingAttack_ && chasingTimeRemaining_ > 0);
}

void EnemyCombat::UpdatePerformingAttack() {
  constexpr float NearSquare = 8;
  if (chasingTimeRemaining_ <= 0) return;
  // Thoughts may be further apart than frames, so the time since the last thought is taken off;
  // the frame's own would make the chase last too long.
  chasingTimeRemaining_ -= enemyBase->enemyAI ? enemyBase->enemyAI->SinceLastThought() : Time::Delta();
  if (chasingTimeRemaining_ <= 0) return StopChasingDuringAttack(true);
  const auto target = Target();
  if (!target || !movement) return;
  // Squares are compared, so it halts at about 2.83 from its target. The chase time runs on, and
  // it sets off again if the target moves away.
  if ((target->Position() - Position()).SquaredLength() <= NearSquare)
    movement->Stop();
  else
    movement->MoveTo(target->Position(), enemyBase->ChaseSpeed());
}

void EnemyCombat::StopChasingDuringAttack(bool triggerDoneChasingAnimation) {
  chasingTimeRemaining_ = 0;
  if (movement) movement->Stop();
  // Taken out and emptied in one go, so the trigger fires once at most, though both the timer and
  // leaving combat come here.
  const std::string trigger = std::exchange(doneChasingTrigger_, {});
  if (triggerDoneChasingAnimation && !trigger.empty() && animationHandler) animationHandler->TriggerAttack(trigger);
}

// ---- facing its target ----

void EnemyCombat::OnCombatStateEntered() {
  CancelCurrentAttack();
  isInCombatState_ = true;
  ApplyCombatFacingMode();
}

void EnemyCombat::OnCombatStateExited() {
  isInCombatState_ = false;
  ApplyCombatFacingMode();
  // A trigger still kept means a chase was begun and not yet finished; it is ended here as if its
  // time had run out.
  if (!doneChasingTrigger_.empty()) StopChasingDuringAttack(true);
}

void EnemyCombat::ApplyCombatFacingMode() {
  using enum CombatFacingMode;
  const AttackDefinition* const attack = TryGetCurrentAttackDefinition();
  const CombatFacingMode mode = attack ? attack->combatFacingMode : combatFacingModeOutsideAttack;
  // Only AttackStartOnly uses the single turn, so one left over from an earlier attack must not go
  // on against the rotation target set below.
  if (mode != AttackStartOnly || !attack) startTurn_.reset();
  if (!movement) return;
  const bool follows = (mode == AlwaysInCombat && isInCombatState_) || (mode == DuringAttack && attack) ||
                       (mode == DuringAttackUntilHitEvent && attack && facesTarget_);
  // During an attack that does not follow, the heading is held in these two modes; outside attacks
  // it is never held.
  const bool holdsHeading = attack && !follows && (mode == DuringAttackUntilHitEvent || mode == AttackStartOnly);
  movement->SetRotationTarget(follows ? Target() : nullptr, holdsHeading);
  // This runs several times in one attack; hasTurned_ keeps the turn from starting over each time.
  if (mode == AttackStartOnly && attack && !hasTurned_) TurnOnce();
}

void EnemyCombat::TurnOnce() {
  const auto goal = GetLookRotationTowardsPlayer(Position());
  if (!goal) return;
  hasTurned_ = true;
  const Quaternion now = Owner().Rotation();
  // 90 degrees at 180 a second take 0.5 seconds. A speed of 0 gives 0 seconds, and OnUpdate then
  // finishes the turn at its first step.
  startTurn_ = {now, *goal, DivideOrZero(AngleBetween(now, *goal), attackTurnSpeed)};
}

void EnemyCombat::OnUpdate() {
  if (!startTurn_) return;
  Turn& turn = *startTurn_;
  turn.elapsed += Time::Delta();
  // Past its time the part is exactly 1, whatever the ease gives, so the turn ends right on its
  // goal and is dropped below.
  const float part = turn.elapsed < turn.seconds ? Apply(attackStartTurnEase, turn.elapsed / turn.seconds) : 1;
  Owner().SetRotation(Slerp(turn.from, turn.to, part));
  if (part == 1) startTurn_.reset();
}

}  // namespace game

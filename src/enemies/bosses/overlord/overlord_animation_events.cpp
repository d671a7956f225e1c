/*
 * Runs a boss made of head, arms and body, which are enemies with health of their own and together
 * make up its health. Which of them still stand decides the attacks it may use, so this is worked
 * out anew at its spawn and when a piece falls. Clip events begin the attacks, while OnUpdate
 * carries on what takes time: the chase, the way home, the sweeping lasers and the black hole.
 * isBusy_ is true while an attack runs, and GiveUp clears it so that late clip events come to
 * nothing.
 */
#include "enemies/bosses/overlord/overlord_animation_events.h"

#include <algorithm>

#include "combat/stats/character_stats.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/one_shot_hitbox.h"
#include "enemies/bosses/overlord/overlord_body_part.h"
#include "enemies/bosses/overlord/overlord_lasers.h"
#include "enemies/bosses/overlord/overlord_reach.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_state_machine.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/nav_agent.h"
#include "player/player_instance.h"

COMPONENT(game::OverlordAnimationEvents)

namespace game {

static constexpr const char* Asleep = "Asleep";

static bool Stands(const Ref<OverlordBodyPart>& part) { return !part->ThisEnemy->IsDead(); }

// ---- its pieces ----

std::array<OverlordAnimationEvents::Piece, 3> OverlordAnimationEvents::Pieces() const {
  return {{{HeadPart, HeadHealthPercentages}, {ArmsPart, ArmsHealthPercentages}, {BodyPart, BodyHealthPercentages}}};
}

void OverlordAnimationEvents::OnCreated() {
  BossAnimationEvents::OnCreated();
  enemyBase->OnSpawn.Add(this, &OverlordAnimationEvents::OnMainEnemySpawn);
  enemyBase->OnRespawn.Add(this, &OverlordAnimationEvents::OnMainEnemySpawn);
  enemyBase->stateMachine->OnStateChanged.Add(this, &OverlordAnimationEvents::HandleStateChanged);
  for (const auto& [part, health] : Pieces()) {
    part->ThisEnemy->OnDeath.Add(this, &OverlordAnimationEvents::OnPartDeath);
    part->ThisEnemy->OnHealthChanged.Add(this, &OverlordAnimationEvents::ShowHealth);
  }
  enemyBase->characterStats->Subscribe(StatType::MaxHealth, this, &OverlordAnimationEvents::ShareHealth);
  enemyCombatController->SetActiveCombat(false);
  SetActiveAttacksBasedOnBodyStatus();
}

// What strengthens it strengthens all that still stands.
void OverlordAnimationEvents::ShareHealth(float whole) {
  for (const auto& [part, health] : Pieces()) {
    // Setting the health of a fallen piece would give it life again.
    if (!Stands(part)) continue;
    // The share left is read before the maximum changes. With a whole of 1000 and a part of 0.3, a
    // piece at half its health gets a maximum of 300 and stands at 150.
    const float left = part->ThisEnemy->GetHealthPercentage();
    part->ThisEnemy->SetOverrideHealth(whole * health);
    part->ThisEnemy->RestoreHealthState(whole * health * left);
  }
}

// Its spawner may tell its strength before it comes to life, or after.
void OverlordAnimationEvents::OnMainEnemySpawn() {
  if (!enemyBase->IsAlive()) return;
  enemyCombatController->SetActiveCombat(false);
  enemyAnimator->animator->SetFloat(Asleep, 1);
  isAsleep_ = true;
  slide_ = Slide::None;
  const float whole = enemyBase->GetStat(StatType::MaxHealth);
  // The pieces get their health before the attacks are chosen below, since that choice asks which
  // of them stand.
  for (const auto& [part, health] : Pieces()) part->Initialize(*enemyBase, whole * health);
  StopAll(ShoulderVFXs);
  SetActiveAttacksBasedOnBodyStatus();
  // isAsleep_ has to be set by now, or a state that is already Chase or Combat would not wake it.
  HandleStateChanged(enemyBase->GetCurrentState());  // it may have come for somebody
}

void OverlordAnimationEvents::HandleStateChanged(EnemyState state) {
  const bool hasSeenSomebody = state == EnemyState::Chase || state == EnemyState::Combat;
  // The exchange is reached only in a state that wakes it, and it lets the show-up clip start
  // once: going on from Chase to Combat does not start it again.
  if (!hasSeenSomebody || !std::exchange(isAsleep_, false)) return;
  enemyAnimator->animator->SetFloat(Asleep, 0);
  enemyAnimator->SetTrigger(ShowUpTrigger);
}

// Until this event of the clip, combat stays off, so it cannot attack while it is still rising.
void OverlordAnimationEvents::OnShowUpDone() { enemyCombatController->SetActiveCombat(true); }

void OverlordAnimationEvents::OnPartDeath(Ref<PlayerInstance> killer) {
  // The head falls off at once, even during an attack; the other pieces wait for
  // UpdateBodyPartsVisiblity or the chase.
  if (!Stands(HeadPart)) HeadPart->Die();
  // When the last piece is down, the boss takes its full health as damage, so that its death
  // counts for the one who broke that piece.
  if (std::ranges::none_of(Pieces(), [](const Piece& piece) { return Stands(piece.part); }))
    enemyBase->ObjectTakeDamage(enemyBase->MaxHealth(), killer);
  else
    SetActiveAttacksBasedOnBodyStatus();
}

// The bar over its head is that of all pieces together.
void OverlordAnimationEvents::ShowHealth(float) {
  float left = 0, whole = 0;
  for (const auto& [part, health] : Pieces())
    left += part->ThisEnemy->CurrentHealth(), whole += part->ThisEnemy->MaxHealth();
  // Pieces with 100, 50 and 0 left out of 300 put a boss of 1000 at 500. A sum of zero is not
  // passed on, because its death comes from OnPartDeath.
  if (enemyBase->IsAlive() && left > 0) enemyBase->RestoreHealthState(enemyBase->MaxHealth() * left / whole);
}

void OverlordAnimationEvents::SetActiveAttacksBasedOnBodyStatus() {
  const bool head = Stands(HeadPart), arms = Stands(ArmsPart), body = Stands(BodyPart);
  Combat().SetActiveMeleeAttack(SingleArmAttackRightIndex, arms);
  Combat().SetActiveMeleeAttack(SingleArmAttackLeftIndex, arms);
  Combat().SetActiveMeleeAttack(SwipeLaserAttackIndex, head);
  Combat().SetActiveMeleeAttack(HeadDropAttackIndex, head);
  // Chasing needs arms that have lost the body, and the dispersing lasers below need a head that
  // is left alone. With the body standing, neither is allowed.
  Combat().SetActiveMeleeAttack(chaseAndSmashAttackIndex, arms && !body);
  Combat().SetActiveMeleeAttack(LasersDisperseAttackIndex, head && !arms && !body);
  Combat().SetActiveAoEAttack(BlackHoleAttackIndex, body);
}

// Between two attacks: what is broken falls off.
void OverlordAnimationEvents::UpdateBodyPartsVisiblity() {
  for (const auto& [part, health] : Pieces())
    if (!Stands(part)) part->Die();
  const bool hangInTheAir = Stands(ArmsPart) && !Stands(BodyPart);
  hangInTheAir ? PlayAnew(ShoulderVFXs) : StopAll(ShoulderVFXs);
}

void OverlordAnimationEvents::Open(const Ref<OverlordBodyPart>& part) {
  // A piece can be hurt only from here until CloseParts, and a clip event that comes after the
  // attack was given up opens nothing.
  if (isBusy_ && Stands(part)) part->SetAllowToDamaged(true);
}

void OverlordAnimationEvents::CloseParts() {
  for (const auto& [part, health] : Pieces()) part->SetAllowToDamaged(false);
}

// ---- an attack begins and ends ----

void OverlordAnimationEvents::OnAttackStartEvent() {
  isBusy_ = true;
  BossAnimationEvents::OnAttackStartEvent();
}

void OverlordAnimationEvents::GiveUp() {
  BossAnimationEvents::GiveUp();
  // Outside an attack there is nothing more to undo, so repeated calls stop here.
  if (!std::exchange(isBusy_, false)) return;
  CloseParts();
  UpdateBodyPartsVisiblity();
  for (const auto& piece : {RightArm, LeftArm, Head}) piece->Withdraw();
  if (Lasers) Lasers->Stop();
  // With both at zero, OnUpdate neither burns anybody nor ends a black hole later on.
  sweepsFor_ = holeStaysFor_ = 0;
  // Both are set without asking which attack was running.
  for (const auto& trigger : {LaserDisperseEndTrigger, BlackHoleEndTrigger}) enemyAnimator->SetTrigger(trigger);
  isSmashing_ = false;
  // This tells Return that the attack is over already, so that reaching home does not end another
  // one.
  isHunting_ = false;
  // The order matters: CompleteChase sets slide_ to None, and the way home has to be set after it.
  // A dead boss stays where it is.
  if (slide_ == Slide::Chasing) CompleteChase(), slide_ = enemyBase->IsAlive() ? Slide::Returning : Slide::None;
}

void OverlordAnimationEvents::OnUpdate() {
  BossAnimationEvents::OnUpdate();
  if (slide_ == Slide::Chasing) Chase();
  if (slide_ == Slide::Returning) Return();
  if (sweepsFor_ > 0) Sweep();
  // The countdown runs only above zero, so the hole ends once, in the frame that takes it to zero
  // or below.
  if (holeStaysFor_ > 0 && (holeStaysFor_ -= Time::Delta()) <= 0) {
    enemyAnimator->SetTrigger(BlackHoleEndTrigger);
    BodyPart->SetAllowToDamaged(false);
  }
}

// ---- a fist, or the head, comes down ----

void OverlordAnimationEvents::ReachOut(const Ref<OverlordReach>& piece) {
  constexpr float BeforeItFalls = 0.85f;  // the part of the time that it has
  OnAttackStartEvent();
  Do(BossMove::LockTarget);
  // With one second until the blow, the piece arrives after 0.85 s. The target is locked first
  // because the place is read from that lock.
  piece->ReachOut(LockedPlace()->Position(), SecondsToBlow() * BeforeItFalls);
}

void OverlordAnimationEvents::OnArmAttackHit() {
  // The hitbox has to be in place before the hit event looks for whom it touches.
  SingleArmAttackHitbox->Owner().SetPosition(LockedPlace()->Position());
  OnAttackHitEvent();
}

void OverlordAnimationEvents::OnHeadDropHit() {
  const auto drop = Combat().TryGetMeleeAttackDefinition(HeadDropAttackIndex);
  if (!drop) return;
  headDropHitbox->Owner().SetPosition(LockedPlace()->Position());
  headDropHitbox->SetScale(drop->attack.damageSize);
  Strike(headDropHitbox, drop->attack, drop->attack);
}

void OverlordAnimationEvents::Strike(const Ref<OneShotHitbox>& hitbox, const AttackDefinition& attack,
                                     const AttackDefinition& onOthers) {
  if (!isBusy_) return;  // the player has fallen meanwhile
  EnemyBlow blow(enemyBase, attack);
  // The flag comes from the blow on other enemies; the pulse passes two different attacks, the
  // head drop the same one twice.
  blow.isSkill = onOthers.isSkill;
  blow.pushSeconds = attack.staggerDuration;
  hitbox->Strike(blow, onOthers);
}

// ---- after the player ----

void OverlordAnimationEvents::OnChaseAndSmashAttackStart() {
  OnAttackStartEvent();
  enemyCombatController->StopChasingDuringAttack(false);
  chased_ = 0;
  isSmashing_ = false;
  isHunting_ = true;
  slide_ = Slide::Chasing;
  enemyMovement->SetRotationTarget(enemyBase->playerTransform);
}

void OverlordAnimationEvents::Chase() {
  const auto& target = enemyBase->playerTransform;
  const bool isOver = !target || !enemyBase->TargetPlayer || enemyBase->TargetPlayer->IsDead();
  // The clock runs on during a smash, so smashes use up the time of the chase.
  chased_ += Time::Delta();
  // Arms that break on the way fall off here and stop hitting; the check below then ends the
  // chase.
  if (!Stands(ArmsPart)) ArmsPart->Die(), OnStopCheckHitBoxEvent();
  // A duration of zero or less sets no limit of time.
  if (isOver || !Stands(ArmsPart) || (chaseDuration > 0 && chased_ >= chaseDuration)) return CompleteChase();
  // Taken from how it stood at its spawn, not from where it looks now, so it stops on the same
  // side of the player throughout. With that direction along z, the player at z 20 and an offset
  // of 3, it goes to z 17.
  const Vector3 ahead = (enemyBase->SpawnRotation() * Vector3::Forward()).Flat().Normalized();
  if (!isSmashing_) SlideTo(target->Position() - ahead * std::max(chaseStopOffset, 0.0f), chaseSpeed);
}

// Its clip goes on to its end, and it goes home.
void OverlordAnimationEvents::CompleteChase() {
  slide_ = Slide::None;
  for (const auto& hitbox : {ChaseHitboxRight, ChaseHitboxLeft}) hitbox->StopWarning();
  enemyAnimator->SetTrigger(DoneChasingTrigger);
}

void OverlordAnimationEvents::StartSmash(std::vector<Ref<EnemyHitbox>> hitboxes) {
  constexpr float Warning = 0.5f;
  isSmashing_ = true;
  enemyMovement->SetRotationTarget(nullptr, true);
  // The warnings come before the list is moved away in the next step.
  for (const auto& hitbox : hitboxes) hitbox->Warn(Warning);
  Combat().OverrideMeleeAttackHitbox(std::move(hitboxes));
}

void OverlordAnimationEvents::OnEndSmashDownWhileChasing() {
  OnStopCheckHitBoxEvent();
  CloseParts();
  isSmashing_ = false;
  enemyMovement->SetRotationTarget(enemyBase->playerTransform);
}

void OverlordAnimationEvents::Return() {
  if (!SlideTo(enemyBase->SpawnPosition(), chaseSpeed)) return;
  slide_ = Slide::None;
  // SlideTo looks at the way across the ground and leaves height out, so the snap sets the exact
  // spawn place.
  enemyMovement->SnapPositionTo(enemyBase->SpawnPosition());
  if (isHunting_) OnAttackEndEvent();  // else it came to nothing, and there may be another by now
}

// The agent carries the body, and the step is cut to the way that is left. The answer is worked
// out from the planned step, not from where the agent has put the body.
bool OverlordAnimationEvents::SlideTo(Vector3 place, float speed) {
  constexpr float Near = 0.01f;
  SceneObject& body = enemyBase->Owner();
  const Vector3 way = (place - body.Position()).Flat();
  const float step = std::min(speed * Time::Delta(), way.Length());
  if (way.Length() > Near) body.SetPosition(enemyMovement->agent->Carry(way.Normalized() * step));
  return way.Length() - step <= Near;
}

// ---- light. When the player has fallen, its clips go on, and nothing may come of them ----

void OverlordAnimationEvents::OnSwipeLaserAttackHit() {
  if (!isBusy_) return;
  Lasers->Follow(enemyBase->playerTransform);
  OnAttackHitEvent();
}

void OverlordAnimationEvents::OnLaserDisperseAttackHit() {
  if (!isBusy_) return;
  Lasers->Follow(LasersTargetPoint);
  OnAttackHitEvent();
  sweepsFor_ = LaserBeamsDuration;
  // The hit event above has burned once already, so the next burn waits a full interval.
  untilNextBurn_ = LaserBeamsCheckInterval;
}

void OverlordAnimationEvents::Sweep() {
  SceneObject& body = enemyBase->Owner();
  // Multiplied from the left, the turn goes round the upright axis of the world, however the body
  // is tilted.
  body.SetRotation(Quaternion::Euler(0, LaserBeamsRotateSpeed * Time::Delta(), 0) * body.Rotation());
  if ((untilNextBurn_ -= Time::Delta()) <= 0) {
    // Adding keeps the remainder: with an interval of 0.2 and the timer at -0.05, the next burn
    // comes after 0.15, so the pace does not drift with the frame rate.
    untilNextBurn_ += LaserBeamsCheckInterval;
    OnCheckCurrentAttackHitBoxEvent();
  }
  if ((sweepsFor_ -= Time::Delta()) > 0) return;
  // The beams and their hitbox stop before the clip is told to end.
  OnLaserStop();
  enemyAnimator->SetTrigger(LaserDisperseEndTrigger);
}

void OverlordAnimationEvents::OnLaserStop() {
  Lasers->Stop();
  OnStopCheckHitBoxEvent();
}

void OverlordAnimationEvents::OnBlackHoleAttackHit() {
  if (!isBusy_) return;
  OnAttackHitEvent();
  holeStaysFor_ = Combat().CurrentAreaAttack().duration;
}

// It hurts other enemies as the black hole does.
void OverlordAnimationEvents::OnReleasePulseBeam() {
  const auto pulse = Combat().TryGetMeleeAttackDefinition(attackPulseIndex);
  const auto hole = Combat().TryGetAreaAttackDefinition(BlackHoleAttackIndex);
  // If either attack is not defined, there is no pulse at all.
  if (pulse && hole) Strike(pulseBeamHitbox, pulse->attack, hole->attack);
}

}  // namespace game

/*
 * Drives a boss's attacks from the events in its animation clips. Each event is looked up in the
 * rows of moments, and a row that matches can show objects, tell the fight of a step, make a move
 * and start effects. The time of the next blow, the locked place and the list of warnings are
 * shared: moves use them to fit leaps and ground marks to the blow. Once no attack is being
 * performed, GiveUp clears away what is left of it.
 */
#include "enemies/bosses/boss_animation_events.h"

#include <algorithm>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/content/templates.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/camera/gameplay_camera.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"

COMPONENT(game::BossAnimationEvents)

namespace game {

void BossAnimationEvents::OnChecked() {
  if (!groundWarning) groundWarning = Templates::Get<EnemyAttackIndicatorObject>("attacks/warnings/circle");
}

void BossAnimationEvents::OnCreated() {
  EnemyAnimationEventBridge::OnCreated();
  if (enemyBase) enemyBase->OnDeath.Add(this, &BossAnimationEvents::HandleDeath);
}

// Its mind lets go of an attack when the player is gone, or when it takes too long.
void BossAnimationEvents::OnUpdate() {
  // True in every frame between attacks, so GiveUp runs again and again and must do nothing when
  // there is nothing to clear.
  if (enemyCombatController && !enemyCombatController->IsPerformingAttack()) GiveUp();
}

void BossAnimationEvents::OnDestroyed() {
  // The locked place is a scene object of its own and would stay behind.
  if (lockedPlace_) Destroy(lockedPlace_);
}

void BossAnimationEvents::GiveUp() {
  // Asked first because StopCharging sets an animator trigger, which must not happen in each idle
  // frame.
  if (isCharging_) StopCharging();
  StopAiming();
  // Read before blowTime_ is cleared below. If the blow never fell, all marks still running are
  // stopped. If it fell, they run out, except that a boss's death also ends those with diesWithIt.
  const bool hasStruck = SecondsToBlow() <= 0, lives = enemyBase && enemyBase->IsAlive();
  for (const Warning& warning : warnings_)
    if (warning.area && Time::Now() < warning.end && (!hasStruck || (warning.diesWithIt && !lives)))
      warning.area->Stop(true);
  warnings_.clear();
  blowTime_ = 0;
}

// ---- the rows ----

bool BossAnimationEvents::Hears(std::string_view event) const {
  return std::ranges::find(moments, event, &BossMoment::event) != moments.end();
}

void BossAnimationEvents::OnClipEvent(std::string_view event) {
  // It does not stop at the first match: several rows may answer one event, and they play in their
  // listed order.
  for (const BossMoment& moment : moments)
    if (moment.event == event) Play(moment);
}

void BossAnimationEvents::Play(const BossMoment& moment) {
  for (const auto& object : moment.hides) object->SetActive(false);
  for (const auto& object : moment.shows) object->SetActive(true);
  if (moment.muzzle)
    enemyCombatController.As<EnemyHybridCombat>()->OverrideCurrentProjectileAttackFirePos(moment.muzzle);
  // Comes before the blow time and the move. A Start sets the time of the blow and forgets old
  // warnings, and a move in the same row then counts on that time and adds its own warnings.
  Tell(moment.tells);
  // A share of the cast delay: 0.5 of 1.2 seconds puts the next blow 0.6 seconds ahead. Zero
  // leaves the time as it was.
  if (moment.nextBlow > 0) blowTime_ = Time::Now() + double{moment.nextBlow * CurrentAttack().AttackCastDelay};
  Do(moment.does);
  // Zero is passed on as well; only a negative number leaves the cool-down alone.
  if (moment.rests >= 0) enemyCombatController->ActiveCoolDownForAttack(moment.rests);
  // Ends come before starts, so an effect named in both lists begins afresh.
  StopAll(moment.ends);
  PlayAnew(moment.effects);
  PlaySound(enemyAudioSource, moment.sound, moment.volume);
  if (moment.shake > 0) Shake(moment.shake, moment.shakeSeconds);
}

void BossAnimationEvents::Tell(FightStep step) {
  switch (step) {
    case FightStep::Start: return OnAttackStartEvent();
    case FightStep::Hit: return OnAttackHitEvent();
    case FightStep::HitAgain: return OnCheckCurrentAttackHitBoxEvent();
    case FightStep::StopHitting: return OnStopCheckHitBoxEvent();
    case FightStep::End: return OnAttackEndEvent();
    case FightStep::None: return;
  }
}

void BossAnimationEvents::Do(BossMove move) {
  if (!enemyBase || !enemyMovement || !enemyCombatController) return;
  switch (move) {
    case BossMove::LockTarget: return Lock(TargetPlace());
    // Marks where the thrust will end, which may be short of the target if something is in the
    // way.
    case BossMove::LockLanding: return Lock(enemyMovement->WhereThrustEnds(TargetPlace()));
    // The locked place also becomes the enemy's target, so shots go to where the character stood
    // when the clip reached this row.
    case BossMove::AimAtIt: Lock(TargetPlace()); return AimAt(LockedPlace()->Position());
    case BossMove::Leap: return Leap();
    // Needs a row before it that locked a place, since it goes to wherever the last lock was.
    case BossMove::Appear: return enemyMovement->SnapPositionTo(LockedPlace()->Position());
    case BossMove::WarnOfCharge: return WarnAgain(RoomToCharge());
    case BossMove::WarnOfThrow: return WarnAgain(ChargeLength());
    case BossMove::Warn: return WarnAgain(0);
    case BossMove::Reload: return Combat().ResetProjectileBurst();
    case BossMove::Charge: return Charge();
    case BossMove::StopCharging: return StopCharging();
    case BossMove::Vanish: return enemyBase->SetActiveColliders(false);
    case BossMove::Return: return enemyBase->SetActiveColliders(true);
    case BossMove::None: return;
  }
}

void BossAnimationEvents::Shake(float magnitude, float seconds) {
  constexpr float Frequency = 35;
  if (const auto camera = GameplayCamera::Instance()) camera->TriggerCameraShake(seconds, magnitude, Frequency);
}

// ---- an attack begins ----

EnemyHybridCombat& BossAnimationEvents::Combat() const { return *enemyCombatController.As<EnemyHybridCombat>(); }
const AttackDefinition& BossAnimationEvents::CurrentAttack() const { return enemyCombatController->CurrentAttack(); }

void BossAnimationEvents::OnAttackStartEvent() {
  // From here SecondsToBlow counts down, until a row with nextBlow sets another time.
  if (enemyCombatController) blowTime_ = Time::Now() + double{CurrentAttack().AttackCastDelay};
  // Only forgets the marks of the last attack; it does not stop them as GiveUp does.
  warnings_.clear();
  EnemyAnimationEventBridge::OnAttackStartEvent();
  const auto combat = enemyCombatController.As<EnemyHybridCombat>();
  if (!combat || combat->GetCurrentAttackType() != HybridAttackKind::Area) return;
  // Each place of an area attack is marked until one tick after the blow: 1 second to go and a
  // tickInterval of 0.5 make 1.5.
  for (const Vector3& place : combat->CachedAoePositions())
    WarnAt(place, SecondsToBlow() + combat->CurrentAreaAttack().tickInterval);
}

void BossAnimationEvents::OnAttackEndEvent() {
  StopAiming();
  EnemyAnimationEventBridge::OnAttackEndEvent();
}

void BossAnimationEvents::AimAt(Vector3 place) {
  LockedPlace()->SetPosition(place);
  enemyBase->OverrideTarget(LockedPlace());
  isAimingAtPlace_ = true;
}

// It may have lost its target meanwhile.
void BossAnimationEvents::StopAiming() {
  // The flag is cleared in either case, but the target is restored only while it is still the
  // locked place. One that was set since then stays.
  if (std::exchange(isAimingAtPlace_, false) && enemyBase->playerTransform == lockedPlace_) enemyBase->RestoreTarget();
}

// Zero means that the blow has fallen or that none is due.
float BossAnimationEvents::SecondsToBlow() const { return std::max(static_cast<float>(blowTime_ - Time::Now()), 0.0f); }

void BossAnimationEvents::WarnAt(Vector3 place, float seconds) {
  if (enemyCombatController->IsPerformingAttack()) WarnAt(place, CurrentAttack().damageSize, seconds);
}

void BossAnimationEvents::WarnAt(Vector3 place, float diameter, float seconds) {
  const auto combat = enemyCombatController.As<EnemyHybridCombat>();
  // A shot that is in the air flies on without the boss, so its mark may outlast it. Other marks
  // go when the boss dies.
  const bool isShot = combat && combat->GetCurrentAttackType() == HybridAttackKind::Projectile;
  warnings_.push_back({.area = EnemyAttackIndicatorObject::WarnOf(groundWarning, place, diameter, seconds),
                       .end = Time::Now() + double{seconds},
                       .diesWithIt = !isShot});
}

// runUp is how far ahead the blow will travel: the free way for a charge, the full range for a
// throw, 0 for a blow on the spot.
void BossAnimationEvents::WarnAgain(float runUp) {
  const auto combat = enemyCombatController.As<EnemyMeleeCombat>();
  if (!combat || !combat->IsPerformingAttack()) return;
  for (const Ref<EnemyHitbox>& hitbox : combat->CurrentMeleeAttack().hitboxes)
    if (hitbox) hitbox->Warn(SecondsToBlow(), runUp);
}

// ---- at a place ----

Ref<SceneObject> BossAnimationEvents::LockedPlace() {
  // Made on first use and then moved about, so whatever turns towards it or aims at it follows
  // each new lock.
  if (!lockedPlace_) lockedPlace_ = SceneObject::Make("LockedPlace");
  return lockedPlace_;
}

float BossAnimationEvents::SecondsOfFlight(Vector3 place) const {
  const auto combat = enemyCombatController.As<EnemyHybridCombat>();
  // For other attacks the flight adds nothing, and a mark lasts just until the blow.
  if (!combat || combat->GetCurrentAttackType() != HybridAttackKind::Projectile) return 0;
  const ProjectileAttackDefinition& shot = combat->CurrentProjectileAttack();
  const bool hasMuzzle = !shot.projectileFirePoints.empty() && shot.projectileFirePoints.front();
  const Vector3 from = hasMuzzle ? shot.projectileFirePoints.front()->Position() : Position();
  // Measured along the ground: 12 away at a speed of 8 takes 1.5 seconds.
  return DivideOrZero((place - from).Flat().Length(), shot.projectileSpeed);
}

Vector3 BossAnimationEvents::TargetPlace() {
  // Has to come first: while it aims at a place, playerTransform is the locked place itself, and
  // the boss would lock the old spot again.
  StopAiming();
  enemyCombatController->EnsureHasTarget();
  const auto& target = enemyBase->playerTransform;
  // With no target, or one that has left, it takes the place where it spawned.
  return target && !enemyCombatController->HasTargetLeft() ? target->Position() : enemyBase->SpawnPosition();
}

void BossAnimationEvents::Lock(Vector3 place) {
  LockedPlace()->SetPosition(place);
  enemyMovement->SetRotationTarget(LockedPlace());
  // The mark lasts until the shot arrives: 0.8 seconds to the blow and 1.5 of flight make 2.3.
  WarnAt(place, SecondsToBlow() + SecondsOfFlight(place));
}

// On its own feet, however long it still has: a thrust ends at the first obstacle.
void BossAnimationEvents::Leap() {
  constexpr float Shortest = 0.1f;
  const Vector3 way = (LockedPlace()->Position() - enemyBase->Position()).Flat();
  // Stops short of the place by jumpHitPositionOffset; if it is already nearer than that, the
  // length is 0.
  const float length = std::max(way.Length() - jumpHitPositionOffset, 0.0f);
  // The speed is chosen to arrive with the blow: a length of 8 with 0.5 seconds left needs 16.
  // Less than 0.1 seconds counts as 0.1, which also avoids dividing by zero when the blow is due.
  enemyMovement->TryThrust(length, length / std::max(SecondsToBlow(), Shortest), way);
}

// ---- straight ahead ----

float BossAnimationEvents::ChargeLength() const { return CurrentAttack().maxRange; }

// It turns to its target first.
float BossAnimationEvents::RoomToCharge() const {
  const Vector3 here = enemyBase->Position();
  const auto& target = enemyBase->playerTransform;
  // Without a target it measures the way straight ahead of it.
  const Vector3 way = (target ? target->Position() - here : enemyBase->Owner().Forward()).Flat().Normalized();
  // If the thrust would end after 7 of a range of 12, the warning is 7 long.
  return Distance(enemyMovement->WhereThrustEnds(here + way * ChargeLength()), here);
}

void BossAnimationEvents::Charge() {
  isCharging_ = true;
  PlayAnew(chargeEffects);
  // Keeps a reference and tests it, because the thrust may end when this component is already
  // gone.
  const auto stop = [self = Ref<BossAnimationEvents>(this)] {
    if (self) self->StopCharging();
  };
  // When the thrust is refused the charge ends at once, so its effects stop and the animator still
  // gets its trigger.
  if (!enemyMovement->TryThrustForward(ChargeLength(), chargeSpeed, stop)) StopCharging();
}

void BossAnimationEvents::StopCharging() {
  isCharging_ = false;
  StopAll(chargeEffects);
  if (enemyAnimator) enemyAnimator->SetTrigger(stopChargingTrigger);
}

// ---- whom it hits ----

void BossAnimationEvents::PushPlayerBack(AttackDefinition attack) {
  // All three must hold: a skill, with knockback, and a force above zero.
  if (attack.isSkill && attack.applyKnockback && SkillPushbackForce > 0) StartRoutine(PushStruck());
}

Task<> BossAnimationEvents::PushStruck() {
  co_await Seconds(0);
  enemyCombatController->EnsureHasTarget();
  // Looked up only after the wait, and there may be no player by then.
  const auto& struck = enemyBase->TargetPlayer;
  if (!struck || !struck->MovementController) co_return;
  PlayerCharacterPureMovementController& legs = *struck->MovementController;
  if (!pushesAside) co_return legs.ApplyPushback(Position(), SkillPushbackForce, SkillPushbackDuration);
  Shake(0.35f);
  constexpr float Least = 30, Most = 75;  // degrees from its way
  // Turns the boss's forward by 30 to 75 degrees, to either side with equal chance, so the player
  // is pushed out of its way and not along it. A draw of 40 with the minus sign gives -40.
  const float angle = Random::Between(Least, Most) * (Random::Value() < 0.5f ? -1 : 1);
  legs.ApplyPushback(SkillPushbackForce, SkillPushbackDuration, Quaternion::Euler(0, angle, 0) * Owner().Forward());
}

}  // namespace game

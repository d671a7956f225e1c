/*
 * Events of his clips set up a blow and later carry it out: a start event stores a charge length,
 * a count, an area index or a landing place, and the hit, slam or jump event after it reads that
 * back. The start events must therefore come first. Spears count up to a limit that depends on the
 * phase, and giving up ends the series as well.
 */
#include "enemies/bosses/raid/boss_raid_knight_animation_events.h"

#include <algorithm>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::BossRaidKnightAnimationEvents)

namespace game {

// A dash ends where his target was, and the ground shows no more than that.
void BossRaidKnightAnimationEvents::OnAttackStartEvent() {
  enemyCombatController->EnsureHasTarget();
  const float reach = enemyCombatController->CurrentAttack().maxRange;
  const auto& target = enemyBase->playerTransform;
  // With a reach of 10, a target 4 away gives 4 and one 15 away gives 10; without a target it is
  // the full reach. Set before the base event, so that ChargeLength() already answers with it.
  chargeLength_ = target ? std::min(Distance(target->Position(), enemyBase->Position()), reach) : reach;
  RaidBossAnimationEvents::OnAttackStartEvent();
}

// ---- spears ----

void BossRaidKnightAnimationEvents::OnSpearAttackStart() {
  isThrowing_ = true;
  throws_ = 0;
  OnAttackStartEvent();
  Do(BossMove::AimAtIt);
}

void BossRaidKnightAnimationEvents::OnSpearAttackHit() {
  // Read anew at each hit, so a series that began with 7 goes on to 10 if the second phase starts
  // meanwhile. With 7, the seventh hit throws and then stops the clip; an eighth that still comes
  // throws nothing.
  const int most = OnSecondPhase() ? spearThrowPhase2 : spearThrowPhase1;
  if (throws_ < most) OnAttackHitEvent();
  if (++throws_ >= most) StopThrowing();
}

void BossRaidKnightAnimationEvents::StopThrowing() {
  // The flag lets the trigger be set once a series, and not at all when he gives up outside of
  // one.
  if (std::exchange(isThrowing_, false) && enemyAnimator) enemyAnimator->SetTrigger(stopThrowingTrigger);
}

void BossRaidKnightAnimationEvents::GiveUp() {
  RaidBossAnimationEvents::GiveUp();
  StopThrowing();
}

// ---- rain ----

void BossRaidKnightAnimationEvents::OnSkillStart() {
  OnAttackStartEvent();
  rain_ = OnSecondPhase() ? holySpearAttackIndex_Aoe_Phase02 : holySpearAttackIndex_Aoe_Phase01;
  // The places must be prepared before they are read below, so that the ground warns of those just
  // chosen.
  Combat().PrepareTargetsForAoeAttack(rain_);
  const auto rain = Combat().TryGetAreaAttackDefinition(rain_).value();
  for (const Vector3& place : Combat().CachedAoePositions())
    WarnAt(place, rain.attack.damageSize, SecondsToBlow() + rain.tickInterval);
  Do(BossMove::LockTarget);
}

void BossRaidKnightAnimationEvents::OnSlamDown() { Combat().LaunchAoEAttackManually(rain_); }

// ---- leaps ----

void BossRaidKnightAnimationEvents::OnPrepareToJump() {
  enemyBase->RestoreTarget();
  LockedPlace()->SetPosition(PlaceWithin(jumpDistance));
}

void BossRaidKnightAnimationEvents::OnJump() {
  const Vector3 way = (LockedPlace()->Position() - enemyBase->Position()).Flat();
  // A way of 4 in 0.4 seconds gives a speed of 10, and 10.5 with the extra half.
  enemyMovement->TryThrust(way.Length(), way.Length() / jumpDuration + 0.5f, way);
}

}  // namespace game

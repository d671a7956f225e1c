/*
 * Clip events start his meteorites, his leap, his spikes and his thrust, and the attacks
 * themselves are launched by index through the combat component. The spikes run on as a routine,
 * while the flame trails are objects of their own that are kept in a ring and used again. The
 * start of a thrust stores its length, the thrust itself lays a trail, and its stop lets go of the
 * trails. Leaving ends the routine and hides the trails; only destruction removes them.
 */
#include "enemies/bosses/raid/boss_raid_rook_animation_events.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/raid/rook_skill_trail.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::BossRaidRookAnimationEvents)

namespace game {

void BossRaidRookAnimationEvents::Leave() {
  StopRoutines();
  // Hidden trails stay in the list, and LeaveFlames wakes them again.
  for (const auto& trail : trails_)
    if (trail) trail->Owner().SetActive(false);
}

void BossRaidRookAnimationEvents::OnDestroyed() {
  RaidBossAnimationEvents::OnDestroyed();
  for (const auto& trail : trails_)
    if (trail) Destroy(Ref<SceneObject>(trail->Owner()));
}

// ---- meteorites ----

// They warn of where they will land by themselves.
void BossRaidRookAnimationEvents::DropMeteorites() {
  constexpr float Nearest = 3;
  const Vector3 sky{1.5f, 10, 1.5f};
  const auto attack = Combat().TryGetProjectileAttackDefinition(meteoriteSkillIndex).value();
  const auto mark = SceneObject::Make("Meteorite");
  // One mark stands in as his target for the whole shower and is moved before each shot. He gets
  // his own target back before the mark is destroyed, so that he is not left aiming at it.
  enemyBase->OverrideTarget(mark);
  for (int i = 0; i < numbersOfMeteorites; ++i) {
    const float angle = Random::Between(0.0f, 360.0f), distance = Random::Between(Nearest, meteoriteSpawnRadius);
    mark->SetPosition(enemyBase->Position() + Quaternion::Euler(0, angle, 0) * Vector3{0, 0, distance});
    // The muzzles hang 10 above the mark and 1.5 to the side on both axes, so each meteorite comes
    // down at a slant.
    for (const auto& muzzle : attack.projectileFirePoints) muzzle->SetPosition(mark->Position() + sky);
    Combat().FireProjectileAttackManually(meteoriteSkillIndex);
  }
  enemyBase->RestoreTarget();
  Destroy(mark);
}

void BossRaidRookAnimationEvents::DropMeteoritesInSecondPhase() {
  if (OnSecondPhase()) DropMeteorites();
}

// ---- the leap to the middle ----

void BossRaidRookAnimationEvents::OnLockTargetFinalJumpSkill() {
  // The mark goes where the thrust would end, not simply to the centre, so that warning and
  // heading share one place.
  LockedPlace()->SetPosition(enemyMovement->WhereThrustEnds(Centre()));
  enemyMovement->SetRotationTarget(LockedPlace());
  WarnAt(LockedPlace()->Position(), SecondsToBlow());
}

void BossRaidRookAnimationEvents::RaiseRockSpikes() { StartRoutine(RockSpikes()); }

// The first comes with him, within his own mark. The ground shows each other one while that before it is there.
Task<> BossRaidRookAnimationEvents::RockSpikes() {
  const auto attack = Combat().TryGetAreaAttackDefinition(rockSpikesSkillIndex).value();
  for (size_t i = 0; i < rockSpikesSkillRadii.size(); ++i) {
    // With radii 3, 5 and 7, the first step strikes 6 wide and warns of 10, the second strikes 10
    // and warns of 14, and the last strikes 14 and warns of nothing. Both calls take the full
    // width, hence the doubling.
    if (i + 1 < rockSpikesSkillRadii.size())
      WarnAt(enemyBase->Position(), 2 * rockSpikesSkillRadii[i + 1], rockSpawnInterval + attack.tickInterval);
    Combat().OverrideAoEAttackRadius(rockSpikesSkillIndex, 2 * rockSpikesSkillRadii[i]);
    Combat().LaunchAoEAttackManually(rockSpikesSkillIndex);
    co_await Seconds(rockSpawnInterval);
  }
}

// ---- straight through ----

// Beyond his target, as far as his attack says.
void BossRaidRookAnimationEvents::OnThrustSkillStartEvent() {
  enemyCombatController->EnsureHasTarget();
  const auto& target = enemyBase->playerTransform;
  // A range of 6 and a target 4 away make 10; without a target it is the range alone. It has to be
  // stored before the two calls below, so that ChargeLength() does not answer with the last
  // thrust's length.
  chargeLength_ = enemyCombatController->CurrentAttack().maxRange +
                  (target ? Distance(target->Position(), enemyBase->Position()) : 0);
  OnAttackStartEvent();
  Do(BossMove::WarnOfCharge);
}

void BossRaidRookAnimationEvents::OnThrustForward() {
  // The flames come before the charge because a trail takes his position at that moment as its
  // beginning.
  if (OnSecondPhase() && flameTrail) LeaveFlames();
  Do(BossMove::Charge);
}

void BossRaidRookAnimationEvents::LeaveFlames() {
  const auto count = static_cast<size_t>(flameTrailCount);
  // The list grows by one a thrust until it holds the full count, which must be at least 1 for the
  // remainder below. With 3, the thrusts use trails 0, 1, 2 and then 0 again, even if that one
  // still burns.
  if (trails_.size() < count) trails_.push_back(Instantiate(flameTrail));
  const auto& trail = trails_[nextTrail_++ % count];
  trail->Owner().SetActive(true);
  trail->Follow(enemyBase, Combat().TryGetAreaAttackDefinition(flameTrailSkillIndex).value().duration);
}

void BossRaidRookAnimationEvents::OnThrustSkillStop() {
  // Trails that were let go before have nobody to follow, so for them this merely stops the
  // particles again.
  for (const auto& trail : trails_) trail->DetachFlameTrail();
}

}  // namespace game

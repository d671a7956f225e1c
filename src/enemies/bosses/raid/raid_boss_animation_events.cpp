/*
 * A phase change switches attacks and effects on or off by the rows of the template, and enabling
 * the boss puts it back into phase 1. The same component offers derived bosses places that can be
 * reached, with its own position to fall back on.
 */
#include "enemies/bosses/raid/raid_boss_animation_events.h"

#include "combat/hits/combat_shared_attributes.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/health/enemy_phases_tracker.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

namespace game {

void RaidBossAnimationEvents::OnCreated() {
  BossAnimationEvents::OnCreated();
  if (const auto tracker = GetInParents<EnemyPhasesTracker>())
    tracker->OnPhaseChange.Add(this, &RaidBossAnimationEvents::OnPhaseChange);
}

void RaidBossAnimationEvents::OnPhaseChange(int phase) {
  phase_ = phase;
  // A row for phase 2 with melee attack 3 turns that attack off in phase 1, on in phase 2 and off
  // again in phase 3. Rows apply in order, so an attack named by two of them obeys the later.
  for (const BossPhase& one : phases) {
    const bool isNow = one.phase == phase;
    for (const int attack : one.melee) Combat().SetActiveMeleeAttack(attack, isNow);
    for (const int attack : one.projectiles) Combat().SetActiveProjectileAttack(attack, isNow);
    for (const int attack : one.areas) Combat().SetActiveAoEAttack(attack, isNow);
    isNow ? PlayAnew(one.effects) : StopAll(one.effects);
  }
}

Vector3 RaidBossAnimationEvents::Centre() const {
  constexpr float Near = 3;
  // If nothing within 3 of the middle can be reached, this is where it stands already, and
  // GoToCentre keeps it there.
  return enemyMovement->FindReachable(CombatSharedAttributes::ChessCenterPoint, Near).value_or(enemyBase->Position());
}

void RaidBossAnimationEvents::GoToCentre() { enemyMovement->SnapPositionTo(Centre()); }

Vector3 RaidBossAnimationEvents::PlaceWithin(float radius) const {
  const Vector3 here = enemyBase->Position(), there = here + Random::InsideSphere().Flat() * radius;
  return enemyMovement->TryResolveScriptedMovementTarget(here, there).value_or(here);
}

}  // namespace game

/*
 * The shield takes its time from an area attack and gives it to both the effects and the defence
 * boost. Pillars aim at the locked place: the start event marks the first, the hit event starts a
 * routine that marks the rest, and each mark moves that place to where the target stands. Leaving
 * stops the routine and the shield's effects.
 */
#include "enemies/bosses/titan/titan_animation_events.h"

#include <algorithm>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/passives/active_defense_boost_passive.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

COMPONENT(game::TitanAnimationEvents)

namespace game {

void TitanAnimationEvents::OnCreated() {
  BossAnimationEvents::OnCreated();
  // One that the template has wired is kept; otherwise it is looked for among the parents, and the
  // shield does without if there is none.
  if (!defenseBoost) defenseBoost = GetInParents<ActiveDefenseBoostPassive>();
}

void TitanAnimationEvents::Leave() {
  pillars_.Stop();
  StopAll(shieldVFX);
}

// ---- shield ----

void TitanAnimationEvents::OnCreateShield() {
  const float seconds = enemyCombatController->TryGetAreaAttackDefinition(passiveShieldAttackIndex).value().duration;
  // The duration is set before the effects play, so that they last as long as the boost.
  for (const auto& effect : shieldVFX) effect->SetDuration(seconds);
  PlayAnew(shieldVFX);
  if (defenseBoost) defenseBoost->Activate(defenseBuff, seconds);
  OnAttackHitEvent();
}

// ---- pillars ----

void TitanAnimationEvents::OnStartPillarSkill() {
  OnAttackStartEvent();
  if (const auto combat = enemyCombatController.As<EnemyHybridCombat>())
    combat->OverrideCurrentAoEAttackTarget(LockedPlace());
  // Without a target MarkNextPillar does nothing, so one is sought before the first mark.
  enemyCombatController->EnsureHasTarget();
  MarkNextPillar(SecondsToBlow());
}

void TitanAnimationEvents::OnPillarSkillHit() {
  OnAttackHitEvent();
  // A series that still runs is ended first, or two would move the same locked place.
  pillars_.Stop();
  pillars_ = StartRoutine(PlayPillarIndicators());
}

// The others follow by themselves, and the ground shows each a moment before it comes.
Task<> TitanAnimationEvents::PlayPillarIndicators() {
  constexpr float LongestWarning = 0.5f;
  const auto attack = enemyCombatController->TryGetAreaAttackDefinition(dirtPillarAttackIndex).value();
  // An interval of 2 gives 1.5 seconds of waiting and 0.5 of warning; one of 0.3 is warning
  // throughout. The loop begins at 1 since the first pillar is marked already: 4 pillars need 3
  // more marks.
  const float warning = std::min(attack.spawnInterval, LongestWarning);
  for (int i = 1; i < attack.spawnCount; ++i) {
    co_await Seconds(attack.spawnInterval - warning);
    const auto& target = enemyBase->TargetPlayer;
    // Checked before each mark, so the warnings end once the player is gone or dead.
    if (!target || target->Health->IsDead()) co_return;
    MarkNextPillar(warning);
    co_await Seconds(warning);
  }
}

void TitanAnimationEvents::MarkNextPillar(float seconds) {
  const auto& target = enemyBase->playerTransform;
  const auto attack = enemyCombatController->TryGetAreaAttackDefinition(dirtPillarAttackIndex).value();
  if (!target) return;
  // The place stays put until the next mark, so the target can step out of it. The warning
  // outlasts the given time by one tick interval: 0.5 and 0.2 make 0.7 seconds.
  LockedPlace()->SetPosition(target->Position());
  WarnAt(target->Position(), attack.attack.damageSize, seconds + attack.tickInterval);
}

}  // namespace game

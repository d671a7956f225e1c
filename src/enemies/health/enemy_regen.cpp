/*
 * Gives a wounded, living enemy its health back over time, held off by one shared countdown. Blows
 * and state changes set or shorten cooldown_, OnUpdate runs it down, and once it is spent the
 * healing gathers in pendingHeal_ until a point is due. OnCreated ties it to the stats, the enemy,
 * its state machine and a global event.
 */
#include "enemies/health/enemy_regen.h"

#include <algorithm>

#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/combat.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_state_machine.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyRegen)

namespace game {

namespace {

float CooldownAfterLosingTarget() {
  const CombatGlobalAttribute* const combat = Config().GetCombatGlobalAttribute();
  return combat ? combat->EnemyHealCooldownAfterLosingTarget : 1;
}

// Its fight is over, and the mode decides what follows.
bool HasWonAMode() {
  const auto player = PlayerInstance::Instance();
  return GameMode::IsInGameMode() && player && player->Health && player->Health->IsDead();
}

}  // namespace

void EnemyRegen::OnCreated() {
  if (!_characterStats) _characterStats = Get<CharacterStats>();
  if (!_enemyBase) _enemyBase = Get<EnemyBase>();
  if (_characterStats) {
    _healthRegen = _characterStats->GetStat(StatType::HealthRegen);
    _characterStats->Subscribe(StatType::HealthRegen, this, &EnemyRegen::UpdateHealthRegenStat);
  }
  if (_enemyBase) _enemyBase->OnTakedDamage.Add(this, &EnemyRegen::OnTakeDamage);
  if (_enemyBase && _enemyBase->stateMachine)
    _enemyBase->stateMachine->OnStateChanged.Add(this, &EnemyRegen::HandleStateChange);
  GameEvents::OnRegenCooldownSkipped.Add(this, &EnemyRegen::IgnoreCooldown);
}

void EnemyRegen::OnDestroyed() {
  GameEvents::OnRegenCooldownSkipped.Remove(this, &EnemyRegen::IgnoreCooldown);
  if (_characterStats) _characterStats->UnsubscribeAll(this);
}

// Whoever comes back finds it whole again. What its spawner has stored of its wounds stays.
void EnemyRegen::OnDisabled() {
  if (_enemyBase && _enemyBase->IsAlive()) _enemyBase->RestoreHealthState(_enemyBase->MaxHealth());
}

// Subscribed with _enemyBase at hand, so it needs no null check. A blow during Return leaves the
// countdown alone and is remembered for the next fight.
void EnemyRegen::OnTakeDamage() {
  if (_enemyBase->GetCurrentState() == EnemyState::Return)
    wasHitWhileReturning_ = true;
  else
    cooldown_ = _regenAfterHitDelay;
}

void EnemyRegen::HandleStateChange(EnemyState state) {
  const bool fights = state == EnemyState::Chase || state == EnemyState::Combat;
  // The && keeps the flag until a fight begins; going from Return to Idle does not use it up.
  if (fights && std::exchange(wasHitWhileReturning_, false)) cooldown_ = _regenAfterHitDelay;
  // This can shorten the wait but not lengthen it: with a limit of 1, 2.4 s left become 1, while
  // 0.4 stay 0.4.
  if (state == EnemyState::Return) cooldown_ = std::min(cooldown_, CooldownAfterLosingTarget());
}

void EnemyRegen::OnUpdate() {
  const bool isWounded = _enemyBase && _enemyBase->IsAlive() && !_enemyBase->IsFullHealth();
  // The countdown also runs at full health. Past this line with cooldown_ spent the enemy is
  // wounded, so RegenerateHealth may use _enemyBase unchecked.
  if ((!isWounded && cooldown_ <= 0) || HasWonAMode()) return;
  if (cooldown_ > 0)
    cooldown_ -= Time::Delta();
  else
    RegenerateHealth();
}

void EnemyRegen::RegenerateHealth() {
  pendingHeal_ += _healthRegen * Time::Delta();
  // At 5 a second and frames of 0.05 s, 0.25 gathers per frame and the fourth heals 1. The sum is
  // handed over with its fraction.
  if (pendingHeal_ >= 1) _enemyBase->Heal(std::exchange(pendingHeal_, 0.0f));
}

}  // namespace game

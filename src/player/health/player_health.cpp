/*
 * Keeps the health of a player character and takes blows against it. ReceiveAttack lets armour
 * lessen the payload, then sends the damage by the kind of its source to ObjectTakeDamage, which
 * changes currentHealth, tells the listeners and starts death. Healing, resets and changes of the
 * maximum go through SetHealth, so OnCurrentHealthChanged follows them all. The maximum is read
 * from the stats where there are some, and from maxHealth otherwise.
 */
#include "player/health/player_health.h"

#include <algorithm>

#include "analytics/gameplay_tracking_runtime.h"
#include "combat/hits/combat_shared_attributes.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/combat.h"
#include "core/fight_formulas.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "enemies/enemy_base.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/gameplay_event_manager.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"

COMPONENT(game::PlayerHealth)

namespace game {

void PlayerHealth::OnCreated() {
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  maxHealth = currentHealth = GetMaxHealth();
  UpdateArmorConstant();
  if (ThisPlayer && ThisPlayer->Stats)
    ThisPlayer->Stats->Subscribe(StatType::MaxHealth, this, &PlayerHealth::HandleStatsHealthChanged);
  GameplayEventManager::OnPlayerMaxHealthChanged.Add(this, &PlayerHealth::HandleStatsHealthChanged);
  GameEvents::OnBiomeUnlocked.Add(this, &PlayerHealth::UpdateArmorConstant);
}

void PlayerHealth::OnDestroyed() {
  if (ThisPlayer && ThisPlayer->Stats) ThisPlayer->Stats->UnsubscribeAll(this);
  GameplayEventManager::OnPlayerMaxHealthChanged.Remove(this, &PlayerHealth::HandleStatsHealthChanged);
  GameEvents::OnBiomeUnlocked.Remove(this, &PlayerHealth::UpdateArmorConstant);
}

Ref<SceneObject> PlayerHealth::Transform() { return ThisPlayer ? ThisPlayer->Transform() : nullptr; }
Ref<SceneObject> PlayerHealth::PivotTransform() { return ThisPlayer ? ThisPlayer->SightPosition() : nullptr; }
bool PlayerHealth::IsBehaviourActive() { return ThisPlayer && ThisPlayer->IsActive(); }

// ---- blows ----

DamageResult PlayerHealth::ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> attacker) {
  const Ref<SceneObject> from = attacker ? attacker->Transform() : nullptr;
  // Points from the attacker to the character, the way the blow travels; without an attacker the
  // character's own forward stands in.
  const Vector3 direction = from ? (Position() - from->Position()).Normalized() : Owner().Forward();
  return ReceiveAttack(payload, attacker, Position(), direction);
}

DamageResult PlayerHealth::ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> source, Vector3 hitPosition,
                                         Vector3 hitDirection) {
  // Leaves before damage is worked out, so a blow that can't hurt is neither tracked nor told.
  if (IsDead() || IsInvincible()) return {};
  const DamageResult result = CombatSharedAttributes::EvaluateDamage(payload, AbsorbedPart(payload));
  const auto [damage, isCritical] = result;
  // Enemies are asked for first, since they are damage sources too and would otherwise be told of
  // as other players.
  if (const auto enemy = source.As<EnemyBase>()) {
    TakeFromEnemy(enemy, damage, hitPosition, hitDirection, isCritical, payload.DamageType);
  } else if (source) {
    ObjectTakeDamage(damage, source);
    GameplayEventManager::OnPLayerReceiveDamageFromOtherPlayer(source, damage, isCritical, payload.DamageType,
                                                               ThisPlayer);
    OnHitWithPositionAndDirection(hitPosition, hitDirection);
  }
  return result;
}

void PlayerHealth::TakeFromEnemy(Ref<EnemyBase> enemy, float damage, Vector3 hitPosition, Vector3 hitDirection,
                                 bool isCritical, DamageType type) {
  // Comes before the damage, so that a blow that kills finds the battle already begun when its end
  // is tracked below.
  GameplayTrackingRuntime::TryStartBattleSession(enemy);
  ObjectTakeDamage(damage, enemy);
  OnHitWithPositionAndDirection(hitPosition, hitDirection);
  GameplayEventManager::OnEnemyDealDamage(enemy, damage, isCritical, type);
  // Asked after the events: a listener may have brought the character back, and then no kill is
  // tracked.
  if (!IsDead() || GameMode::IsInGameMode()) return;
  GameplayTrackingRuntime::TrackKilledByNormal(enemy);
  GameplayTrackingRuntime::TrackBattleEndForUserKilled(enemy);
}

float PlayerHealth::AbsorbedPart(const AttackPayload& payload) const {
  if (!ThisPlayer || !ThisPlayer->Stats) return 0;
  const float armor = ThisPlayer->Stats->GetStat(CombatSharedAttributes::GetDefenseStat(payload.DamageType));
  // A K that comes with the attack goes before the constant of the map.
  return InfinityHelper::CalculateArmorDamageReduction(armor, payload.K > 0 ? payload.K : armorConstant_);
}

void PlayerHealth::TakeDamage(float damage, Vector3 hitPosition, Vector3 hitDirection) {
  ObjectTakeDamage(damage, nullptr);
  OnHitWithPositionAndDirection(hitPosition, hitDirection);
}

// All is decided before anybody hears of it: a listener may strike back, or bring the character to life again.
void PlayerHealth::ObjectTakeDamage(float damage, Ref<IDamageSource>) {
  if (IsDead() || IsInvincible()) return;
  // With 30 left, a blow of 50 leaves 0, or 1 for an immortal.
  currentHealth = std::max(currentHealth - damage, IsImmortal ? 1.0f : 0.0f);
  // The pause begins before the listeners run, so a blow that they cause in return already meets
  // it.
  if (!IsDead() && invincibleAfterHit) invincibleUntil_ = Time::Now() + invincibilityDuration;

  OnCurrentHealthChanged(currentHealth);
  OnTakeDamage();
  OnTakenDamage(damage);
  if (ThisPlayer && ThisPlayer->AnimationHandler) ThisPlayer->AnimationHandler->TriggerHitReaction();
  if (IsDead()) GameplayEventManager::OnPlayerDeath(ThisPlayer);
  // Asked a second time because a listener to OnPlayerDeath may have revived the character, who
  // must not be put into the Dead state then.
  if (IsDead() && ThisPlayer) ThisPlayer->ChangeState(PlayerCharacterState::Dead);
}

// A lasting flag and a time limit work side by side; EndInvincibility has to clear both.
bool PlayerHealth::IsInvincible() { return isInvincible_ || Time::Now() < invincibleUntil_; }
void PlayerHealth::EndInvincibility() { isInvincible_ = false, invincibleUntil_ = 0; }

// ---- health ----

void PlayerHealth::SetHealth(float health) {
  // Taken as it is, without limits and also for the dead, which lets ResetHealthPercentage bring a
  // character back. Heal sets its own limit and leaves the dead alone.
  currentHealth = health;
  OnCurrentHealthChanged(currentHealth);
}

void PlayerHealth::Heal(float amount) {
  if (!IsDead()) SetHealth(std::min(currentHealth + amount, GetMaxHealth()));
}

void PlayerHealth::ResetHealthPercentage(float percentage) {
  EndInvincibility();
  // The percentage is a share: 0.5 of 200 gives 100.
  SetHealth(GetMaxHealth() * percentage);
}

float PlayerHealth::GetMaxHealth() {
  return ThisPlayer && ThisPlayer->Stats ? ThisPlayer->Stats->GetStat(StatType::MaxHealth) : maxHealth;
}
float PlayerHealth::GetHealthPercentage() { return DivideOrZero(currentHealth, GetMaxHealth()); }

// The share of health stays. Who had no stats yet is as well as can be.
void PlayerHealth::HandleStatsHealthChanged(float newHealth) {
  // Must be read before maxHealth is overwritten. 50 of 100 is a share of 0.5, so a new maximum of
  // 200 gives 100; a share of 0 stays 0, and a raised maximum wakes no dead.
  const float share = maxHealth > 0 ? currentHealth / maxHealth : 1;
  // At least 1, so that the next change has something to divide by.
  maxHealth = std::max(newHealth, 1.0f);
  SetHealth(maxHealth * share);
}

// Armour grows with the map, and the constant that it is measured by grows alike.
void PlayerHealth::UpdateArmorConstant(int) {
  // The number told by the event isn't used; the level is read anew, so the call from OnCreated
  // works alike. Without the config record the old constant stays.
  const CombatGlobalAttribute* const combat = Config().GetCombatGlobalAttribute();
  if (!combat) return;
  const int level = DataManager::GetCurrentLevel();
  // Level 1 takes K unchanged; from there on it goes through the growth formula with the shop
  // constants.
  armorConstant_ = level == 1 ? combat->K
                              : InfinityHelper::CalculateNewAtkStat(combat->K, level, combat->ShopStatA,
                                                                    combat->ShopStatK, combat->ShopStatC);
}

}  // namespace game

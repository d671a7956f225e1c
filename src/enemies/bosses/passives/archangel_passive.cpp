/*
 * Keeps a single attack modifier in step with the health both sides have lost. A change in either
 * one's health leads to Recalculate, which replaces the modifier through Apply. The boss is
 * listened to from the start, the player only once OnUpdate has found them. Returning to its post
 * or being destroyed takes the modifier away.
 */
#include "enemies/bosses/passives/archangel_passive.h"

#include <algorithm>

#include "combat/stats/character_stats.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_state_machine.h"
#include "engine/base/register.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

COMPONENT(game::ArchangelPassive)

namespace game {

void ArchangelPassive::OnCreated() {
  if (!enemyBase) enemyBase = Get<EnemyBase>();
}

void ArchangelPassive::OnStarted() {
  if (!enemyBase) return;
  if (enemyBase->stateMachine) enemyBase->stateMachine->OnStateChanged.Add(this, &ArchangelPassive::HandleStateChanged);
  enemyBase->OnHealthChanged.Add(this, &ArchangelPassive::HandleHealthChanged);
}

void ArchangelPassive::OnUpdate() {
  // Looks again each frame until the player and their health are there. Once playerHealth_ is set
  // it stops here, so the handler is not added twice.
  if (playerHealth_ || !enemyBase || !enemyBase->playerTransform) return;
  const auto player = enemyBase->playerTransform->Get<PlayerInstance>();
  if (!player || !player->Health) return;
  playerHealth_ = player->Health;
  playerHealth_->OnCurrentHealthChanged.Add(this, &ArchangelPassive::HandleHealthChanged);
  Recalculate();
}

void ArchangelPassive::OnDestroyed() {
  if (enemyBase && enemyBase->characterStats) enemyBase->characterStats->RemoveAllModifiersFromSource(this);
}

// Back at its post it is as strong as ever.
void ArchangelPassive::HandleStateChanged(EnemyState state) {
  if (state == EnemyState::Return) Apply(0);
}

static float LostPercent(float current, float most) {
  // A maximum of zero or less counts as nothing lost, which also avoids dividing by zero.
  return most > 0 ? std::clamp(1 - current / most, 0.0f, 1.0f) * 100 : 0;
}

void ArchangelPassive::Recalculate() {
  const float playerLost =
      playerHealth_ ? LostPercent(playerHealth_->GetCurrentHealth(), playerHealth_->GetMaxHealth()) : 0;
  const float ownLost = LostPercent(enemyBase->CurrentHealth(), enemyBase->MaxHealth());
  // With the default rates, a player at 40% and a boss at 80% give 60 * 0.005 - 20 * 0.005 = 0.2.
  // The result is negative, and weakens the boss, when its own loss weighs more.
  Apply(playerLost * damageBonusPerPlayerHPLostPercent - ownLost * damagePenaltyPerEnemyHPLostPercent);
}

void ArchangelPassive::Apply(float change) {
  const auto stats = enemyBase->characterStats;
  if (!stats) return;
  stats->RemoveAllModifiersFromSource(this);
  if (change != 0)
    stats->AddModifier(std::make_shared<StatModifier>(StatType::Attack, StatModifierType::PercentAdd, change, this));
}

}  // namespace game

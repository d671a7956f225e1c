/*
 * Adds the same amount to four resistances for a limited time. Activate stops the running routine
 * and starts another, and End takes the bonus away when the time is up or the component is
 * disabled. The modifiers name this component as their source, which is how Apply finds them
 * again.
 */
#include "enemies/bosses/passives/active_defense_boost_passive.h"

#include "combat/stats/character_stats.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"

COMPONENT(game::ActiveDefenseBoostPassive)

namespace game {

void ActiveDefenseBoostPassive::OnCreated() {
  if (!enemyBase) enemyBase = Get<EnemyBase>();
}

void ActiveDefenseBoostPassive::Activate() {
  boost_.Stop();
  boost_ = StartRoutine(Boost());
}

void ActiveDefenseBoostPassive::Activate(float customBoostAmount, float customDuration) {
  boostAmount = customBoostAmount;
  duration = customDuration;
  Activate();
}

Task<> ActiveDefenseBoostPassive::Boost() {
  isActive_ = true;
  Apply(boostAmount);
  co_await Seconds(duration);
  End();
}

void ActiveDefenseBoostPassive::End() {
  if (std::exchange(isActive_, false)) Apply(0);
}

void ActiveDefenseBoostPassive::Apply(float amount) {
  const auto stats = enemyBase ? enemyBase->characterStats : nullptr;
  if (!stats) return;
  // Old modifiers go first, so renewing a boost of 0.5 leaves 0.5 and not 1.
  stats->RemoveAllModifiersFromSource(this);
  if (amount == 0) return;
  for (const StatType stat :
       {StatType::StrikeResistance, StatType::PierceResistance, StatType::SlashResistance, StatType::MagicResistance})
    stats->AddModifier(std::make_shared<StatModifier>(stat, modifierType, amount, this));
}

}  // namespace game

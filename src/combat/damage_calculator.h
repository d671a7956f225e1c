// How equipment grows, what stats a saved fighter would have, and the numbers that rank fighters: damage, health, power.
#pragma once
#include <span>

#include "combat/stat_definition.h"
#include "config/records/equipment.h"
#include "config/records/stat_bonus.h"

namespace game {

class DamageCalculator {
 public:
  static constexpr float BalanceParam = 0.5f;  // where no global attributes are set

  // (balance / base * level + 1) * (1 + scalePercent)^level * base; 0 stays 0.
  static double CalculateDamageFast(int level, double baseDamage, double balanceParam, double scalePercent);
  // What a weapon's own bonuses make of one of its owner's stats.
  static float ApplyWeaponStatBonuses(float baseValue, const WeaponConfig& config, StatType targetStatType);
  // The same rule for any list: the last override wins; products and flat amounts in their order, then all percentages.
  static float ApplyBonuses(float value, std::span<const EquipmentStatBonus> bonuses, StatType stat);
};

}  // namespace game

/*
 * Grows a base value by its level and works out what a list of bonuses makes of one stat, keeping
 * no state between calls.
 */
#include "combat/damage_calculator.h"

#include <cmath>

namespace game {

double DamageCalculator::CalculateDamageFast(int level, double baseDamage, double balanceParam, double scalePercent) {
  // The division below would turn a base of 0 into NaN.
  if (baseDamage == 0) return 0;
  return (balanceParam / baseDamage * level + 1) * std::pow(1 + scalePercent, level) * baseDamage;
}

float DamageCalculator::ApplyBonuses(float value, std::span<const EquipmentStatBonus> bonuses, StatType stat) {
  for (size_t i = bonuses.size(); i-- > 0;)
    if (bonuses[i].StatType == stat && bonuses[i].ModifierType == StatModifierType::Override) return bonuses[i].Value;
  float percentages = 0;
  for (const EquipmentStatBonus& bonus : bonuses) {
    if (bonus.StatType != stat) continue;
    if (bonus.ModifierType == StatModifierType::PercentMultiply) value *= 1 + bonus.Value;
    if (bonus.ModifierType == StatModifierType::PercentAdd) percentages += bonus.Value;
    if (bonus.ModifierType == StatModifierType::Flat) value += bonus.Value;
  }
  // PercentAdd bonuses add up before they multiply: 100 with 10% and 20% becomes 130, where two
  // PercentMultiply bonuses of that size make 132.
  return percentages == 0 ? value : value * (1 + percentages);
}

float DamageCalculator::ApplyWeaponStatBonuses(float baseValue, const WeaponConfig& config, StatType targetStatType) {
  return ApplyBonuses(baseValue, config.StatBonuses, targetStatType);
}

}  // namespace game

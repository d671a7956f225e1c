/*
 * Turns a stat bonus into a translated line with a coloured number. Format takes the stat's term
 * from StatNames, chooses how the number is written by the modifier type and, for flat bonuses, by
 * the player's stat definition, and joins the two. The number helpers build on each other and end
 * in FormatNumber.
 */
#include "ui/items/equipment_stat_bonus_formatter.h"

#include <algorithm>
#include <cmath>

#include "combat/stats/stat_definition.h"
#include "engine/text/local_format.h"
#include "ui/text_utility.h"

namespace game {

namespace {

struct StatName {
  StatType stat;
  // A row without a term of its own for bonuses repeats its name here, so both columns are always
  // filled.
  std::string_view name, ofBonus = name;
};
constexpr StatName StatNames[] = {
    {StatType::MaxHealth, "ui_stat_max_health"},
    {StatType::HealthRegen, "ui_stat_health_regen"},
    {StatType::AttackSpeed, "ui_stat_attack_speed", "ui_weapon_bonus_attack_speed"},
    {StatType::CritChance, "ui_stat_crit_chance", "ui_weapon_bonus_crit_chance"},
    {StatType::CritDamage, "ui_stat_crit_damage", "ui_weapon_bonus_crit_damage"},
    {StatType::AttackRange, "ui_stat_attack_range"},
    {StatType::MoveSpeed, "ui_stat_move_speed"},
    {StatType::LifeSteal, "ui_stat_life_steal"},
    {StatType::SkillDamage, "ui_stat_skill_damage", "ui_weapon_bonus_skill_damage"},
    {StatType::CooldownReduction, "ui_stat_cooldown_reduction", "ui_weapon_bonus_skill_cooldown"},
    {StatType::SkillCooldown, "ui_stat_skill_cooldown"},
    {StatType::Attack, "ui_stat_dmg"},
    {StatType::StrikeAttack, "ui_stat_strike_dmg", "ui_weapon_bonus_strike_damage"},
    {StatType::PierceAttack, "ui_stat_pierce_dmg", "ui_weapon_bonus_pierce_damage"},
    {StatType::SlashAttack, "ui_stat_slash_dmg", "ui_weapon_bonus_slash_damage"},
    {StatType::MagicAttack, "ui_stat_magic_dmg", "ui_weapon_bonus_magic_damage"},
    {StatType::Defense, "ui_stat_defense"},
    {StatType::StrikeResistance, "ui_stat_strike_resistance"},
    {StatType::PierceResistance, "ui_stat_pierce_resistance"},
    {StatType::SlashResistance, "ui_stat_slash_resistance"},
    {StatType::MagicResistance, "ui_stat_magic_resistance"},
    {StatType::StrikeDefense, "ui_stat_strike_def"},
    {StatType::PierceDefense, "ui_stat_pierce_def"},
    {StatType::SlashDefense, "ui_stat_slash_def"},
    {StatType::MagicDefense, "ui_stat_magic_def"},
    {StatType::XpMultiplier, "ui_stat_xp_multiplier"},
    {StatType::DropRate, "ui_stat_drop_rate"}};

// The member pointer picks the column: for AttackSpeed, name gives "ui_stat_attack_speed" and
// ofBonus gives "ui_weapon_bonus_attack_speed". A stat without a row falls back to NameOf.
std::string Find(StatType stat, std::string_view StatName::*name) {
  const StatName* const row = std::ranges::find(StatNames, stat, &StatName::stat);
  return std::string(row == std::end(StatNames) ? NameOf(stat) : row->*name);
}

// Relies on the order of StatType: the kinds of attack must stay together, from StrikeAttack to
// MagicAttack.
bool IsAttackOfOneKind(StatType stat) { return stat >= StatType::StrikeAttack && stat <= StatType::MagicAttack; }

// Zero counts as positive and gets a plus.
char SignOf(float value) { return value >= 0 ? '+' : '-'; }

}  // namespace

std::string EquipmentStatBonusFormatter::Format(const EquipmentStatBonus& bonus) {
  const std::string name = TextUtility::GetI2(GetStatNameWeapon(bonus.StatType));
  // A flat 0.05 on a stat that is itself a percentage becomes 5 and reads "+5%"; on another stat
  // it stays "+0.05". All other modifiers are left to GetModifierValueText.
  const bool isAmountInPercent = bonus.ModifierType == StatModifierType::Flat && IsPercent(bonus);
  const std::string value = isAmountInPercent ? FormatSignedPercent(bonus.Value * 100)
                                              : GetModifierValueText(bonus.ModifierType, bonus.Value);
  // A term that is empty or only spaces leaves the bare value, without colour.
  if (name.find_first_not_of(' ') == name.npos) return value;
  // In both patterns 0 is the name and 1 the value; only attacks of one kind put the value first.
  return engine::Format(
      IsAttackOfOneKind(bonus.StatType) ? "<color=#FFDB00>{1}</color> {0}" : "{0} <color=#FFDB00>{1}</color>", name,
      value);
}

std::string EquipmentStatBonusFormatter::GetStatName(StatType stat) { return Find(stat, &StatName::name); }
std::string EquipmentStatBonusFormatter::GetStatNameWeapon(StatType stat) { return Find(stat, &StatName::ofBonus); }

// PercentAdd holds a share, so 0.125 is scaled to 12.5 and gets a sign and "%". A factor or an
// override is written unscaled, 1.5 as "x1.5" or "=1.5". Anything else is a signed amount.
std::string EquipmentStatBonusFormatter::GetModifierValueText(StatModifierType kind, float value) {
  switch (kind) {
    case StatModifierType::PercentAdd: return FormatSignedPercent(value * 100);
    case StatModifierType::PercentMultiply: return "x" + FormatNumber(value);
    case StatModifierType::Override: return "=" + FormatNumber(value);
    default: return FormatSignedValue(value);
  }
}
std::string EquipmentStatBonusFormatter::FormatSignedValue(float value) {
  // The sign is written separately, so the number goes in without its own: -3 gives "-" and then
  // "3".
  return SignOf(value) + FormatNumber(std::abs(value));
}
// Expects a value already multiplied by 100: 5 gives "+5%", while 0.05 would give "+0.05%".
std::string EquipmentStatBonusFormatter::FormatSignedPercent(float value) { return FormatSignedValue(value) + "%"; }
std::string EquipmentStatBonusFormatter::FormatNumber(float value) { return FormatLocal("{0:0.##}", value); }

bool EquipmentStatBonusFormatter::IsPercent(const EquipmentStatBonus& bonus) {
  // Only flat bonuses depend on the stat. For the others the modifier decides alone, and just
  // PercentAdd is a percentage.
  if (bonus.ModifierType != StatModifierType::Flat) return bonus.ModifierType == StatModifierType::PercentAdd;
  const StatDefinition* const stat = StatDefinitionDatabase::Load("player")->GetDefinition(bonus.StatType);
  // A stat without a definition counts as a plain amount.
  return stat && stat->IsPercentage;
}

}  // namespace game

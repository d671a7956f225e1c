/*
 * Compares two equipment records and turns their differences into rows of label, old value and new
 * value, then puts those rows on screen. Build looks both records up in the config and passes
 * pairs of stats to AddChange, which drops the equal ones and formats the rest. Show takes the
 * finished list, matches the number of active row views to it and hands the texts to SetData. The
 * texts are final by then, so the views calculate nothing.
 */
#include "screens/merge/merge_stat_changes.h"

#include <cmath>

#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/text_utility.h"

COMPONENT(game::MergeEquipmentResultStatRowView)
COMPONENT(game::MergeEquipmentStatChangeRows)

namespace game {

namespace {

using Changes = std::vector<MergeEquipmentStatChangeRowData>;

// Values within 0.0001 of each other count as equal, which absorbs floating-point error.
// Percentages arrive as fractions: 0.125 is written as 12.5%.
void AddChange(Changes& changes, std::string_view name, double before, double after, bool isPercent = false) {
  constexpr double Noise = 0.0001;
  if (std::abs(after - before) <= Noise) return;
  const auto write = [&](double value) {
    return isPercent ? FormatLocal("{0:0.##}%", value * 100) : FormatLocal("{0:0.##}", value);
  };
  changes.push_back({TextUtility::GetI2(name), write(before), write(after)});
}

}  // namespace

// Different types or a missing record give an empty list, and Show then hides its whole block.
Changes MergeEquipmentStatChangeBuilder::Build(EquipmentType sourceType, int sourceId, EquipmentType targetType,
                                               int targetId, int displaySlotLevel) {
  Changes changes;
  if (sourceType != targetType) return changes;
  if (sourceType == EquipmentType::Armor) {
    const ArmorConfig *const before = Config().GetArmorConfig(sourceId), *const after =
                                                                             Config().GetArmorConfig(targetId);
    if (before && after)
      AddChange(changes, EquipmentStatBonusFormatter::GetStatName(before->DefenseBonus.StatType),
                before->DefenseBonus.Value, after->DefenseBonus.Value,
                before->DefenseBonus.ModifierType == StatModifierType::PercentAdd);
  } else if (sourceType == EquipmentType::Weapon) {
    const WeaponConfig *const before = Config().GetWeaponConfig(sourceId), *const after =
                                                                               Config().GetWeaponConfig(targetId);
    if (!before || !after) return changes;
    // A slot level of 0 or less counts as 1. Both weapons are measured at the same level, so the
    // difference comes from their records.
    const int level = std::max(displaySlotLevel, 1);
    AddChange(changes, "ui_damage", DamageCalculator::GetWeaponDamage(*before, level),
              DamageCalculator::GetWeaponDamage(*after, level));
    AddChange(changes, "ui_stat_attack_speed", before->WeaponStat.AttackSpeed, after->WeaponStat.AttackSpeed);
  }
  return changes;
}

void MergeEquipmentResultStatRowView::SetData(std::string_view label, std::string_view oldValue,
                                              std::string_view newValue) {
  if (labelText) labelText->SetText(label);
  if (oldValueText) oldValueText->SetText(oldValue);
  if (newValueText) newValueText->SetText(newValue);
}

void MergeEquipmentStatChangeRows::Show(const Changes& changes) {
  Owner().SetActive(!changes.empty());
  // Without a first row there is nothing to copy. Copies stay in rows for later calls: one row and
  // two changes make a second row, and a later call with one change hides it again.
  if (rows.empty()) return;
  while (rows.size() < changes.size()) rows.push_back(Instantiate(rows[0], rows[0]->Owner().Parent()));
  for (size_t i = 0; i < rows.size(); ++i) {
    rows[i]->Owner().SetActive(i < changes.size());
    if (i < changes.size()) rows[i]->SetData(changes[i].Label, changes[i].OldValueText, changes[i].NewValueText);
  }
}

}  // namespace game

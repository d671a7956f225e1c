// What a bonus does, in the player's language: "Critical chance +5%", or "+12.5 Strike attack".
#pragma once
#include <string>

#include "config/records/stat_bonus.h"

namespace game {

class EquipmentStatBonusFormatter {
 public:
  static std::string Format(const EquipmentStatBonus& bonus);  // with its number in gold

  // Terms; a stat without one answers its own name.
  static std::string GetStatName(StatType stat);
  static std::string GetStatNameWeapon(StatType stat);  // as bonuses call it

  static std::string GetModifierValueText(StatModifierType kind, float value);
  static std::string FormatSignedValue(float value);
  static std::string FormatSignedPercent(float value);
  static std::string FormatNumber(float value);  // at most two decimals

  // Whether players read its value as a percentage. So they do amounts of what is a share itself, as a chance is.
  static bool IsPercent(const EquipmentStatBonus& bonus);
};

}  // namespace game

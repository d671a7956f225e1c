// What equipment, relics, pets and buffs do to the stats of a fighter.
#pragma once
#include "engine/base/describe.h"
#include "kinds/damage_type.h"
#include "kinds/stat_type.h"

namespace game {

// The number is also the order in which modifiers apply.
enum class StatModifierType { Flat = 100, PercentAdd = 200, PercentMultiply = 300, Override = 400 };
DESCRIBE_ENUM(StatModifierType, Flat, PercentAdd, PercentMultiply, Override)

// One bonus of a weapon, armour, relic or pet. Percentages are fractions: 0.1 is 10 %.
struct EquipmentStatBonus {
  static constexpr bool IsPlainValue = true;
  game::StatType StatType{};
  StatModifierType ModifierType{};
  float Value = 0;
  DESCRIBE(EquipmentStatBonus, StatType, ModifierType, Value)
  bool operator==(const EquipmentStatBonus&) const = default;
};

// A bonus that counts from a level of its owner on.
struct LevelStatBonus {
  int Level = 0;
  EquipmentStatBonus StatBonus;
  DESCRIBE(LevelStatBonus, Level, StatBonus)
};

// The fragments that it takes to reach any of the levels LevelMin to LevelMax.
struct LevelUpgrade {
  int LevelMin = 0, LevelMax = 0, FragmentCount = 0;
  DESCRIBE(LevelUpgrade, LevelMin, LevelMax, FragmentCount)
};

}  // namespace game

// Every kind of weapon and armour that a player can own. Owned items name these by their Id.
#pragma once
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/stat_bonus.h"

namespace game {

struct WeaponStat {
  static constexpr bool IsPlainValue = true;
  float BaseDamage = 0;   // at slot level 1
  float AttackSpeed = 0;  // divides every cooldown
  float AttackRange = 0;
  float LifeSteal = 0;
  DESCRIBE(WeaponStat, BaseDamage, AttackSpeed, AttackRange, LifeSteal)
};

struct WeaponConfig {
  std::string Name;
  int Id = 0;
  game::WeaponType WeaponType{};
  game::Rarity Rarity{};
  float LevelBonusRatio = 0;                    // growth per slot level
  std::vector<EquipmentStatBonus> StatBonuses;  // of this weapon's own attacks only
  game::WeaponStat WeaponStat;
  game::DamageType DamageType = game::DamageType::None;
  int NextRarityWeaponID = 0;  // what merging makes; 0 or less: nothing
  float DamageRadius = 0;
  float Duration = 0;
  float SkillCooldown = 0;  // seconds
  float SkillDamage = 1.1f;
  DESCRIBE(WeaponConfig, Name, Id, WeaponType, Rarity, LevelBonusRatio, StatBonuses, WeaponStat, DamageType,
           NextRarityWeaponID, DamageRadius, Duration, SkillCooldown, SkillDamage)
};

struct ArmorConfig {
  std::string Name;
  int Id = 0;
  game::ArmorType ArmorType{};
  game::Rarity Rarity{};
  float LevelBonusRatio = 0;
  int NextRarityArmorID = 0;
  EquipmentStatBonus DefenseBonus;              // grows with the slot's level
  std::vector<EquipmentStatBonus> StatBonuses;  // don't grow
  DESCRIBE(ArmorConfig, Name, Id, ArmorType, Rarity, LevelBonusRatio, NextRarityArmorID, DefenseBonus, StatBonuses)
};

}  // namespace game

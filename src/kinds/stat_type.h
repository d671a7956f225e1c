// What a fighter is good at. Saves and configuration carry the numbers: they never change. RewardType has the same
// ones.
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class StatType {
  MaxHealth = 100,
  HealthRegen = 101,
  AttackSpeed = 102,
  CritChance = 103,
  CritDamage = 104,
  AttackRange = 105,
  MoveSpeed = 106,
  LifeSteal = 107,
  SkillDamage = 108,
  CooldownReduction = 109,
  SkillCooldown = 110,
  Attack = 200,  // + damage type: the attack of that type
  StrikeAttack = 201,
  PierceAttack = 202,
  SlashAttack = 203,
  MagicAttack = 204,
  Defense = 300,  // + damage type: the resistance to that type
  StrikeResistance = 301,
  PierceResistance = 302,
  SlashResistance = 303,
  MagicResistance = 304,  // + damage type: the defence against that type
  StrikeDefense = 305,
  PierceDefense = 306,
  SlashDefense = 307,
  MagicDefense = 308,
  XpMultiplier = 400,
  DropRate = 401
};
DESCRIBE_ENUM(StatType, MaxHealth, HealthRegen, AttackSpeed, CritChance, CritDamage, AttackRange, MoveSpeed, LifeSteal,
              SkillDamage, CooldownReduction, SkillCooldown, Attack, StrikeAttack, PierceAttack, SlashAttack,
              MagicAttack, Defense, StrikeResistance, PierceResistance, SlashResistance, MagicResistance, StrikeDefense,
              PierceDefense, SlashDefense, MagicDefense, XpMultiplier, DropRate)

struct StatValue {
  game::StatType StatType{};
  float Value = 0;
  DESCRIBE(StatValue, StatType, Value)
};

}  // namespace game

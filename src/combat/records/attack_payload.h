// What an attack carries to whom it hits, and what came of it.
#pragma once
#include "kinds/damage_type.h"

namespace game {

struct AttackPayload {
  float BaseDamage = 0;  // before skill, critical hit and armour
  float CritChance = 0;
  float CritDamagePercentage = 0;   // 1.5: half as much again
  float SkillDamagePercentage = 0;  // counts when IsSkill
  game::DamageType DamageType = game::DamageType::None;
  bool IsSkill = false;
  float BalanceFactor = 1;  // nobody reads it yet
  float LifestealRate = 0;  // part of the dealt damage that heals the attacker
  float K = 0;              // armour constant; 0: the receiver's own
};

struct DamageResult {
  float FinalDamage = 0;  // whole
  bool IsCritical = false;
};

}  // namespace game

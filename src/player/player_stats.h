// What a character would be without its saved progress: a record for templates. Fights go by its CharacterStats.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerStats final : public Component {
 public:
  int Health = 100, HealthRegenrate = 1;
  float AttackSpeed = 1, MoveSpeed = 4.5f;
  int StrikeBaseDamage = 10, PierceBaseDamage = 10, SlashBaseDamage = 10, MagicBaseDamage = 10;
  float CritChance = 0.05f, CritDamagePercentage = 1.5f, SkillDamagePercentage = 1.1f, SkillCooldownReduction = 0;
  int StrikeResistance = 10, PierceResistance = 10, SlashResistance = 10, MagicResistance = 10;
  std::string StatsDescription;
  DESCRIBE(PlayerStats, Health, HealthRegenrate, AttackSpeed, MoveSpeed, StrikeBaseDamage, PierceBaseDamage,
           SlashBaseDamage, MagicBaseDamage, CritChance, CritDamagePercentage, SkillDamagePercentage,
           SkillCooldownReduction, StrikeResistance, PierceResistance, SlashResistance, MagicResistance,
           StatsDescription)
};

}  // namespace game

/*
 * Works out a skill's bonus damage: base damage 100, multipliers 1 and 0.5 and a flat 20 give 20 +
 * 100 * 1.5 = 170.
 */
#include "config/records/skills.h"

namespace game {

float SkillDamageEffectData::GetBaseDamageBonus(const EquipmentData* weapon) const {
  if (!weapon || weapon->Type != EquipmentType::Weapon) return FlatBonusDamage;
  const float weaponDamage = weapon->BaseDamage * WeaponBaseDamageMultiplier;
  return FlatBonusDamage + weaponDamage * (1 + AdditionalWeaponDamageMultiplier);
}

}  // namespace game

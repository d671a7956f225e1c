/*
 * Turns a weapon's configuration and authored attacks into attacks that are ready to use. SetData
 * remembers both sources and runs UpgradeData, which works out the damage and builds new lists for
 * the held and the floating mount plus the skill. The getters then only pick from these results,
 * so SetData has to come first.
 */
#include "combat/records/weapon_runtime_data.h"

#include "combat/hits/combat_shared_attributes.h"
#include "combat/hits/damage_calculator.h"
#include "config/assets/equipment_assets.h"

namespace game {
namespace {

// A weapon without a speed of its own attacks as its definition says.
float Quickened(float seconds, const WeaponConfig& weapon) {
  const float speed = weapon.WeaponStat.AttackSpeed;
  // Speed divides the time: 1.5 seconds at speed 2 become 0.75.
  return speed > 0 ? seconds / speed : seconds;
}

WeaponRuntimeData::Attacks Prepare(const std::vector<AutoAttackDefinitionShorten>& authored,
                                   const WeaponConfig& weapon) {
  WeaponRuntimeData::Attacks attacks;
  for (const AutoAttackDefinitionShorten& each : authored) {
    const auto attack = CombatSharedAttributes::ToAutoAttackDefinition(each);
    attack->Cooldown = Quickened(attack->Cooldown, weapon);
    // The weapon's range applies unless the authored attack insists on its own.
    if (!each.OverrideRange) attack->Range = weapon.WeaponStat.AttackRange;
    attacks.push_back(attack);
  }
  return attacks;
}

std::shared_ptr<AutoAttackDefinition> PrepareSkill(const AutoAttackDefinition* authored, const WeaponConfig& weapon) {
  if (!authored) return nullptr;
  // A copy, because the weapon's values are written over it and must not reach the authored skill.
  const auto skill = std::make_shared<AutoAttackDefinition>(*authored);
  skill->AreaRadius = weapon.DamageRadius;
  // Unlike the other attacks' cooldowns, this one is not divided by the attack speed.
  skill->Cooldown = weapon.SkillCooldown;
  skill->ProjectileLifetime = weapon.Duration;
  return skill;
}

}  // namespace

void WeaponRuntimeData::SetData(const WeaponConfig& config, const WeaponDefinition& definition, int slotLevel) {
  // Only addresses are kept, so both must outlive their use here.
  Config = &config;
  Definition = &definition;
  UpgradeData(slotLevel);
}

void WeaponRuntimeData::UpgradeData(int slotLevel) {
  if (!Config || !Definition) return;
  CurrentDamage = DamageCalculator::GetWeaponDamage(*Config, slotLevel);
  mainAutoAttackDefinitions = Prepare(Definition->EquippedAttacks, *Config);
  floatingAttackDefinitions = Prepare(Definition->FloatingAttacks, *Config);
  skill = PrepareSkill(Definition->GetSkillAttackDefinition(), *Config);
}

std::shared_ptr<AutoAttackDefinition> WeaponRuntimeData::GetAttackDefinition(WeaponMountMode mountMode,
                                                                             int attackIndex) const {
  const Attacks& attacks = GetAttacksDefinition(mountMode);
  // A negative index counts as 0, and a large one wraps round: with 3 attacks, index 4 gives
  // attack 1.
  return attacks.empty() ? nullptr : attacks[static_cast<size_t>(std::max(attackIndex, 0)) % attacks.size()];
}

float WeaponRuntimeData::GetAttackRate() const {
  return Config && Definition ? Quickened(Definition->AttackRate, *Config) : 0;
}

}  // namespace game

// Skills as records: what triggers them, and what they do. SkillModifierData also describes the changes of buffs and
// modes.
// Nothing in the game calls GetBaseDamageBonus and HasEffects yet.
#pragma once
#include <memory>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/stat_bonus.h"

namespace game {

enum class SkillTriggerType {
  Passive = 0,
  OnAttackHit = 40,
  OnCriticalHit = 50,
  OnKill = 60,
  OnDamaged = 70,
  OnLowHealth = 80,
  OnHeal = 90,
  Periodic = 100,
};
DESCRIBE_ENUM(SkillTriggerType, Passive, OnAttackHit, OnCriticalHit, OnKill, OnDamaged, OnLowHealth, OnHeal, Periodic)

enum class SkillEffectType { Damage = 0, StatModifier = 10, Heal = 20, Shield = 30 };
DESCRIBE_ENUM(SkillEffectType, Damage, StatModifier, Heal, Shield)

enum class SkillTargetType { Self = 0, CurrentTarget = 10, HitTarget = 20 };
DESCRIBE_ENUM(SkillTargetType, Self, CurrentTarget, HitTarget)

struct SkillModifierData {
  game::StatType StatType{};
  StatModifierType ModifierType = StatModifierType::PercentAdd;
  float Value = 0;
  DESCRIBE(SkillModifierData, StatType, ModifierType, Value)
};

struct EquipmentData;

// An effect is one of the two kinds below; stored lists keep only what all kinds share.
struct SkillEffectData {
  SkillEffectType EffectType = SkillEffectType::Damage;
  SkillTargetType TargetType = SkillTargetType::Self;
  DESCRIBE(SkillEffectData, EffectType, TargetType)
};

struct SkillDamageEffectData : SkillEffectData {
  float WeaponBaseDamageMultiplier = 1;
  float AdditionalWeaponDamageMultiplier = 0;
  float FlatBonusDamage = 0;
  float FinalDamageMultiplier = 1;
  bool UseWeaponElement = true;
  DESCRIBE_MORE(SkillDamageEffectData, SkillEffectData, WeaponBaseDamageMultiplier, AdditionalWeaponDamageMultiplier,
                FlatBonusDamage, FinalDamageMultiplier, UseWeaponElement)

  float GetBaseDamageBonus(const EquipmentData* weapon) const;  // the flat part alone without a weapon
};

struct SkillStatModifierEffectData : SkillEffectData {
  SkillStatModifierEffectData() { EffectType = SkillEffectType::StatModifier; }
  float Duration = -1;  // seconds
  std::vector<SkillModifierData> Modifiers;
  DESCRIBE_MORE(SkillStatModifierEffectData, SkillEffectData, Duration, Modifiers)
};

struct SkillData {
  int Id = 0;
  SkillTriggerType TriggerType{};
  float ProcChance = 1;
  float Cooldown = 0;  // seconds
  float Interval = 0;
  std::vector<std::shared_ptr<SkillEffectData>> Effects;
  DESCRIBE(SkillData, Id, TriggerType, ProcChance, Cooldown, Interval, Effects)

  bool HasEffects() const { return !Effects.empty(); }
};

// Equipment of any kind, with a skill of its own.
struct EquipmentData {
  int Id = 0;
  EquipmentType Type{};
  game::Rarity Rarity{};
  std::vector<EquipmentStatBonus> StatBonuses;
  float BaseDamage = 0;
  float AttackSpeed = 0;
  float AttackRange = 0;
  DamageType WeaponCategory = DamageType::None;
  std::shared_ptr<SkillData> SpecialSkill;
  DESCRIBE(EquipmentData, Id, Type, Rarity, StatBonuses, BaseDamage, AttackSpeed, AttackRange, WeaponCategory,
           SpecialSkill)
};

}  // namespace game

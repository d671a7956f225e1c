// The kinds of buffs there are.
#pragma once
#include "combat/buffs/buff_base.h"

namespace game {

// Changes stats; any number of them act side by side.
class StatBuff : public BuffBase {
 public:
  template <class Changes>  // records of a stat, how it changes, and how much
  void Configure(const Changes& changes) {
    changes_.clear();
    for (const auto& each : changes) changes_.push_back({each.StatType, each.ModifierType, each.Value});
  }
  void Reset() override { BuffBase::Reset(), changes_.clear(); }
  bool AllowMultipleInstances() const override { return true; }

 protected:
  void OnApply() override {
    for (const EquipmentStatBonus& change : changes_) AddModifier(change.StatType, change.ModifierType, change.Value);
  }

 private:
  std::vector<EquipmentStatBonus> changes_;
};
class ConfigurableStatModifierBuff final : public StatBuff {};  // of a mode: to scale its enemies
class StatBuffFromConfig final : public StatBuff {};            // chosen by the player

class InstantHealBuff final : public BuffBase {
 public:
  void Configure(float healAmount, StatModifierType healType) { healAmount_ = healAmount, healType_ = healType; }

 private:
  void OnApply() override {
    if (healAmount_ <= 0) return;
    Heal(healAmount_, healType_);
    Remove();
  }
  float healAmount_ = 0;
  StatModifierType healType_ = StatModifierType::Flat;
};

class HealOverTimeBuff final : public BuffBase {
 public:
  void Configure(float healPerSecond, StatModifierType healType) {
    healPerSecond_ = healPerSecond, healType_ = healType;
  }
  bool AllowMultipleInstances() const override { return true; }

 private:
  void OnApply() override { timer_ = 0; }
  void OnTick(float deltaTime) override {  // one heal a frame at most: the others follow
    if ((timer_ += deltaTime) < 1) return;
    timer_ -= 1;
    Heal(healPerSecond_, healType_);
  }
  float healPerSecond_ = 0, timer_ = 0;
  StatModifierType healType_ = StatModifierType::Flat;
};

// Softens a fighter, more with every dose.
class PoisonDebuff final : public BuffBase {
 public:
  bool IsStackable() const override { return true; }

 private:
  static constexpr float DefenseReduction = -0.1f;
  void OnApply() override { AddModifier(StatType::Defense, StatModifierType::PercentAdd, DefenseReduction); }
  void OnStackAdded() override { OnApply(); }
};

}  // namespace game

// The kinds of buffs there are.
#pragma once
#include "combat/buffs/buff_base.h"

namespace game {

// Tells when another second of a buff has passed: once a frame at most, what is left over counts for the next.
class EachSecond {
 public:
  void Begin() { passed_ = 0; }
  bool IsOver(float deltaTime) {
    passed_ += deltaTime;
    if (passed_ < 1) return false;
    passed_ -= 1;
    return true;
  }

 private:
  float passed_ = 0;
};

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
  void Reset() override { BuffBase::Reset(), Configure(0, StatModifierType::Flat); }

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
  void Reset() override { BuffBase::Reset(), Configure(0, StatModifierType::Flat); }
  bool AllowMultipleInstances() const override { return true; }

 private:
  void OnApply() override { second_.Begin(); }
  void OnTick(float deltaTime) override {
    if (second_.IsOver(deltaTime)) Heal(healPerSecond_, healType_);
  }
  EachSecond second_;
  float healPerSecond_ = 0;
  StatModifierType healType_ = StatModifierType::Flat;
};

// Softens a fighter with every dose, and eats at its health.
class PoisonDebuff final : public BuffBase {
 public:
  float DamagePerSecond = 5, DefenseReduction = -0.1f;  // the latter a share of its defence, for each dose

  void Reset() override { BuffBase::Reset(), DamagePerSecond = 5, DefenseReduction = -0.1f; }
  bool IsStackable() const override { return true; }

 private:
  void OnApply() override { second_.Begin(), Soften(); }
  void OnStackAdded() override { Soften(); }
  void OnTick(float deltaTime) override {
    if (second_.IsOver(deltaTime)) Hurt(DamagePerSecond);
  }
  void Soften() { AddModifier(StatType::Defense, StatModifierType::PercentAdd, DefenseReduction); }
  EachSecond second_;
};

}  // namespace game

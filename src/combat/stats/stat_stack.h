// The one arithmetic of stats: what modifiers make of a base value, for live fighters, saved ones and single items.
#pragma once
#include <vector>

#include "config/records/stat_bonus.h"

namespace game {

// Takes modifiers in their order. Percentages that follow one another are summed before they count. An override beats
// all others, and the last one wins.
class StatStack {
 public:
  explicit StatStack(float base) : value_(base) {}

  void Add(StatModifierType kind, float amount) {
    if (isOverridden_ && kind != StatModifierType::Override) return;
    if (kind == StatModifierType::PercentAdd) return void(percentages_ += amount);
    value_ = Value(), percentages_ = 0;
    if (kind == StatModifierType::Flat) value_ += amount;
    if (kind == StatModifierType::PercentMultiply) value_ *= 1 + amount;
    if (kind == StatModifierType::Override) value_ = amount, isOverridden_ = true;
  }
  float Value() const { return value_ * (1 + percentages_); }

 private:
  float value_;
  float percentages_ = 0;
  bool isOverridden_ = false;
};

// For bonuses that stand in no order: flat amounts, percentages, products, as modifiers of a fighter do by themselves.
float StackByKind(float base, std::vector<EquipmentStatBonus> bonuses);

}  // namespace game

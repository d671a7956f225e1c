#include "combat/stats/stat_container.h"

#include <algorithm>

#include "engine/base/math.h"

namespace game {

void StatContainer::Initialize(Ref<StatDefinitionDatabase> database) {
  if (!database) return;
  stats_.clear();
  for (const StatDefinition& definition : database->Definitions()) {
    StatData* data = Find(definition.StatType);
    if (!data) data = &stats_.emplace_back();
    data->Definition = definition;
    data->BaseValue = data->CachedValue = definition.BaseValue;
  }
}

const StatContainer::StatData* StatContainer::Find(StatType stat) const {
  const auto found = std::ranges::find(stats_, stat, [](const StatData& data) { return data.Definition.StatType; });
  return found == stats_.end() ? nullptr : &*found;
}

float StatContainer::ValueOf(const StatData& data) {
  if (std::exchange(data.IsDirty, false)) data.CachedValue = Calculate(data);
  return data.CachedValue;
}

// Neighbouring percentages are summed before they count; an override beats everything.
float StatContainer::Calculate(const StatData& data) {
  const auto& modifiers = data.Modifiers;
  for (auto modifier = modifiers.rbegin(); modifier != modifiers.rend(); ++modifier)
    if ((*modifier)->ModifierType == StatModifierType::Override) return data.Definition.Clamp((*modifier)->Value);
  float value = data.BaseValue, sum = 0;
  for (size_t i = 0; i < modifiers.size(); ++i) {
    const StatModifier& modifier = *modifiers[i];
    if (modifier.ModifierType == StatModifierType::Flat) value += modifier.Value;
    if (modifier.ModifierType == StatModifierType::PercentMultiply) value *= 1 + modifier.Value;
    if (modifier.ModifierType != StatModifierType::PercentAdd) continue;
    sum += modifier.Value;
    const bool isRunOver = i + 1 == modifiers.size() || modifiers[i + 1]->ModifierType != StatModifierType::PercentAdd;
    if (isRunOver) value *= 1 + std::exchange(sum, 0.0f);
  }
  return data.Definition.Clamp(value);
}

float StatContainer::GetStatValue(StatType stat) const {
  const StatData* data = Find(stat);
  return data ? ValueOf(*data) : 0;
}
float StatContainer::GetBaseValue(StatType stat) const {
  const StatData* data = Find(stat);
  return data ? data->BaseValue : 0;
}
bool StatContainer::IsPercent(StatType stat) const {
  const StatData* data = Find(stat);
  return data && data->Definition.IsPercentage;
}
const StatDefinition* StatContainer::GetDefinition(StatType stat) const {
  const StatData* data = Find(stat);
  return data ? &data->Definition : nullptr;
}
std::vector<StatType> StatContainer::GetAllStatTypes() const {
  std::vector<StatType> types;
  for (const StatData& data : stats_) types.push_back(data.Definition.StatType);
  return types;
}
const std::vector<StatContainer::ModifierPtr>& StatContainer::GetModifiers(StatType stat) const {
  static const std::vector<ModifierPtr> none;
  const StatData* data = Find(stat);
  return data ? data->Modifiers : none;
}

// ---- changes ----

template <class Change>
void StatContainer::Apply(StatData& data, Change&& change) {
  const float old = ValueOf(data);
  change();
  FinishChange(data, old);
}

void StatContainer::FinishChange(StatData& data, float old) {
  data.IsDirty = true;
  const StatType stat = data.Definition.StatType;
  if (!ApproximatelyEqual(old, ValueOf(data))) OnStatChanged(stat);
}

void StatContainer::SetBaseValue(StatType stat, float value) {
  if (StatData* data = Find(stat)) Apply(*data, [&] { data->BaseValue = value; });
}

void StatContainer::AddModifier(const ModifierPtr& modifier) {
  StatData* data = modifier ? Find(modifier->StatType) : nullptr;
  if (!data) return;
  Apply(*data, [&] {
    const auto order = [](const ModifierPtr& each) { return each->Order; };
    data->Modifiers.insert(std::ranges::upper_bound(data->Modifiers, modifier->Order, {}, order), modifier);
  });
}

StatContainer::ModifierPtr StatContainer::RemoveModifier(const ModifierPtr& modifier) {
  StatData* data = modifier ? Find(modifier->StatType) : nullptr;
  if (!data) return nullptr;
  Apply(*data, [&] {
    const auto place = std::ranges::find(data->Modifiers, modifier);
    if (place != data->Modifiers.end()) data->Modifiers.erase(place);
  });
  return modifier;
}

std::vector<StatContainer::ModifierPtr> StatContainer::RemoveAllModifiersFromSource(const StatSource& source) {
  std::vector<ModifierPtr> removed;
  if (!source) return removed;
  for (size_t stat = 0; stat < stats_.size(); ++stat) {
    StatData& data = stats_[stat];
    const float old = ValueOf(data);
    const size_t before = removed.size();
    for (size_t i = data.Modifiers.size(); i-- > 0;) {
      if (!(data.Modifiers[i]->Source == source)) continue;
      removed.push_back(data.Modifiers[i]);
      data.Modifiers.erase(data.Modifiers.begin() + static_cast<ptrdiff_t>(i));
    }
    if (removed.size() > before) FinishChange(data, old);
  }
  return removed;
}

void StatContainer::ClearModifiers(StatType stat) {
  StatData* data = Find(stat);
  if (data && !data->Modifiers.empty()) Apply(*data, [&] { data->Modifiers.clear(); });
}

void StatContainer::ClearAllModifiers() {
  for (const StatType stat : GetAllStatTypes()) ClearModifiers(stat);
}

}  // namespace game

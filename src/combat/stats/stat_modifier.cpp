/*
 * Fills in modifiers and describes them as text.
 */
#include "combat/stats/stat_modifier.h"

#include "engine/base/format.h"

namespace game {

const char* StatSource::TypeName() const {
  // Must follow the order of the variant's alternatives, whose index picks the name.
  constexpr const char* Names[] = {"null", "Object", "String", "Record"};
  return Names[value_.index()];
}

void StatModifier::Init(game::StatType stat, StatModifierType kind, float value, int order, StatSource source) {
  StatType = stat, ModifierType = kind, Value = value;
  // The kind's numeric value serves as its order, so the enum's sequence decides how kinds stack
  // by default.
  Order = order < 0 ? static_cast<int>(kind) : order;
  Source = std::move(source);
}

std::string StatModifier::ToString() const {
  return Format("[{0}] {1}: {2} (Source: {3})", NameOf(ModifierType), NameOf(StatType), Value, Source.TypeName());
}

}  // namespace game

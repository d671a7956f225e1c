// The stats of one fighter: base values, modifiers on top, and final values that are kept until something changes.
#pragma once
#include <memory>
#include <vector>

#include "combat/stats/stat_definition.h"
#include "combat/stats/stat_modifier.h"
#include "engine/base/event.h"

namespace game {

// Stats that the definitions lack read as 0, and changes to them do nothing: the first one is reported. Every change
// that alters a final value raises OnStatChanged once.
class StatContainer {
 public:
  using ModifierPtr = std::shared_ptr<StatModifier>;

  void Initialize(Ref<StatDefinitionDatabase> database);  // begins anew, without modifiers and without an event

  float GetStatValue(StatType stat) const;
  float GetBaseValue(StatType stat) const;
  bool IsPercent(StatType stat) const;
  bool HasStat(StatType stat) const { return Find(stat); }
  const StatDefinition* GetDefinition(StatType stat) const;
  std::vector<StatType> GetAllStatTypes() const;
  const std::vector<ModifierPtr>& GetModifiers(StatType stat) const;

  void SetBaseValue(StatType stat, float value);
  void AddModifier(const ModifierPtr& modifier);
  ModifierPtr RemoveModifier(const ModifierPtr& modifier);  // the same; none when there is no such stat
  std::vector<ModifierPtr> RemoveAllModifiersFromSource(const StatSource& source);
  void ClearModifiers(StatType stat);
  void ClearAllModifiers();

  Event<StatType> OnStatChanged;

 private:
  struct StatData {
    StatDefinition Definition;
    float BaseValue = 0;
    mutable float CachedValue = 0;
    mutable bool IsDirty = false;
    std::vector<ModifierPtr> Modifiers;  // sorted by Order
  };
  const StatData* Find(StatType stat) const;
  StatData* Find(StatType stat) { return const_cast<StatData*>(std::as_const(*this).Find(stat)); }
  StatData* FindToChange(StatType stat);
  static float ValueOf(const StatData& data);
  static float Calculate(const StatData& data);
  template <class Change>
  void Apply(StatData& data, Change&& change);
  template <class Change>
  void ApplyToAll(Change&& change);  // which tells whether it changed anything

  Ref<StatDefinitionDatabase> definitions_;
  std::vector<StatData> stats_;  // a few dozen at most: in the order of the definitions
};

}  // namespace game

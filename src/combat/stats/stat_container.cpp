/*
 * Keeps each stat's base value, its sorted modifiers and a cached final value. Reads go through
 * Find and ValueOf, which calculates only when the stat is marked dirty. Changes go through Apply
 * for one stat or ApplyToAll for many: both take the old final value, make the change, mark the
 * stat dirty and raise OnStatChanged if the new value differs. Initialize must have run before, or
 * there are no stats to find.
 */
#include "combat/stats/stat_container.h"

#include <algorithm>

#include "combat/stats/stat_stack.h"
#include "engine/base/log.h"
#include "engine/base/math.h"
#include "engine/base/per_run.h"

namespace game {
namespace {

PerRun<std::vector<std::pair<Identity, StatType>>> told;  // definitions that are missing

}  // namespace

void StatContainer::Initialize(Ref<StatDefinitionDatabase> database) {
  if (!database) return;
  definitions_ = database;
  stats_.clear();
  for (const StatDefinition& definition : database->Definitions()) {
    // A stat defined twice keeps its first place in the list but takes the later definition.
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

StatContainer::StatData* StatContainer::FindToChange(StatType stat) {
  StatData* const found = Find(stat);
  // The key includes the definitions, so the same gap in another set is reported as well.
  const std::pair missing(definitions_.GetIdentity(), stat);
  if (found || std::ranges::find(*told, missing) != told->end()) return found;
  told->push_back(missing);
  Log::Warning("[StatContainer] {0} is changed, but the definitions \"{1}\" lack it: it stays 0", NameOf(stat),
               definitions_ ? definitions_->Address() : "");
  return nullptr;
}

float StatContainer::ValueOf(const StatData& data) {
  // Reads the flag and clears it in one step; both fields are mutable so that const getters can
  // refresh the cache.
  if (std::exchange(data.IsDirty, false)) data.CachedValue = Calculate(data);
  return data.CachedValue;
}

float StatContainer::Calculate(const StatData& data) {
  StatStack stack(data.BaseValue);
  // The list's order decides the result. Base 100 with flat 20, percentages 0.1 and 0.2 and a
  // product of 0.5 gives 120, then 156, then 234; a maximum of 200 would cut that to 200.
  for (const ModifierPtr& modifier : data.Modifiers) stack.Add(modifier->ModifierType, modifier->Value);
  return data.Definition.Clamp(stack.Value());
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
  // Static, so that the returned reference stays valid for a stat that does not exist.
  static const std::vector<ModifierPtr> none;
  const StatData* data = Find(stat);
  return data ? data->Modifiers : none;
}

// ---- changes ----

template <class Change>
void StatContainer::Apply(StatData& data, Change&& change) {
  // Must be read before the change, as it may itself have to bring a stale cache up to date.
  const float old = ValueOf(data);
  change();
  data.IsDirty = true;
  const StatType stat = data.Definition.StatType;
  // Compared after clamping: a bonus on a stat that already stands at its limit raises no event.
  // The event comes last, when the container is consistent again and listeners may read it.
  if (!ApproximatelyEqual(old, ValueOf(data))) OnStatChanged(stat);
}

// All stats have changed before anybody hears of the first.
template <class Change>
void StatContainer::ApplyToAll(Change&& change) {
  std::vector<std::pair<StatType, float>> before;
  for (StatData& data : stats_) {
    const float old = ValueOf(data);
    // Stats that the change left alone keep their cache and are not announced.
    if (!change(data)) continue;
    data.IsDirty = true;
    before.emplace_back(data.Definition.StatType, old);
  }
  // The new value is read only now, so it includes what listeners to earlier stats have changed
  // meanwhile.
  for (const auto& [stat, old] : before)
    if (!ApproximatelyEqual(old, GetStatValue(stat))) OnStatChanged(stat);
}

void StatContainer::SetBaseValue(StatType stat, float value) {
  if (StatData* data = FindToChange(stat)) Apply(*data, [&] { data->BaseValue = value; });
}

void StatContainer::AddModifier(const ModifierPtr& modifier) {
  StatData* data = modifier ? FindToChange(modifier->StatType) : nullptr;
  if (!data) return;
  Apply(*data, [&] {
    const auto order = [](const ModifierPtr& each) { return each->Order; };
    // The upper bound puts a modifier behind those of equal order: a new 1 among 0, 1, 1, 3 goes
    // before the 3. The object is shared, so changing its order later would break the sorting, and
    // changing its value would not mark the stat dirty.
    data->Modifiers.insert(std::ranges::upper_bound(data->Modifiers, modifier->Order, {}, order), modifier);
  });
}

StatContainer::ModifierPtr StatContainer::RemoveModifier(const ModifierPtr& modifier) {
  StatData* data = modifier ? Find(modifier->StatType) : nullptr;
  if (!data) return nullptr;
  Apply(*data, [&] {
    // Found by pointer, not by content; one that was added twice loses only its first entry.
    const auto place = std::ranges::find(data->Modifiers, modifier);
    if (place != data->Modifiers.end()) data->Modifiers.erase(place);
  });
  return modifier;
}

std::vector<StatContainer::ModifierPtr> StatContainer::RemoveAllModifiersFromSource(const StatSource& source) {
  std::vector<ModifierPtr> removed;
  // An empty source would equal that of every modifier without one and remove them all.
  if (!source) return removed;
  ApplyToAll([&](StatData& data) {
    const size_t before = removed.size();
    // Backwards, so that erasing shifts only entries already seen. Within a stat the removed ones
    // are therefore returned in reverse order.
    for (size_t i = data.Modifiers.size(); i-- > 0;) {
      if (!(data.Modifiers[i]->Source == source)) continue;
      removed.push_back(data.Modifiers[i]);
      data.Modifiers.erase(data.Modifiers.begin() + static_cast<ptrdiff_t>(i));
    }
    return removed.size() > before;
  });
  return removed;
}

void StatContainer::ClearModifiers(StatType stat) {
  StatData* data = Find(stat);
  if (data && !data->Modifiers.empty()) Apply(*data, [&] { data->Modifiers.clear(); });
}

void StatContainer::ClearAllModifiers() {
  ApplyToAll([](StatData& data) {
    const bool had = !data.Modifiers.empty();
    data.Modifiers.clear();
    return had;
  });
}

}  // namespace game

/*
 * Reads stat definitions from JSON files and looks them up by stat. Load keeps one database per
 * address for the run, so later calls with that address share the same object.
 */
#include "combat/stats/stat_definition.h"

#include <algorithm>
#include <memory>

#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/content/files.h"

namespace game {

float StatDefinition::Clamp(float value) const {
  // The maximum is applied last and wins if the limits cross: minimum 10 and maximum 5 give 5.
  value = std::max(value, MinValue);
  return HasMaxValue() ? std::min(value, MaxValue) : value;
}

Ref<StatDefinitionDatabase> StatDefinitionDatabase::Load(std::string_view address) {
  static PerRun<std::unordered_map<std::string, std::unique_ptr<StatDefinitionDatabase>>> loaded;
  auto& database = (*loaded)[std::string(address)];
  // The slot is filled only after reading succeeded. If reading throws, it stays null and the next
  // call tries again.
  if (!database) {
    const std::string file = Format("stats/{0}.json", address);
    const JsonDocument document = ContentFiles::ReadJson(file);
    std::vector<StatDefinition> definitions;
    JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
    try {
      ReadJson(document.Root(), definitions, how);
    } catch (const JsonError& error) {
      throw error.Inside(file);
    }
    database = std::make_unique<StatDefinitionDatabase>(std::move(definitions));
    database->address_ = address;
  }
  return Ref<StatDefinitionDatabase>(*database);
}

const StatDefinition* StatDefinitionDatabase::GetDefinition(StatType stat) const {
  // Built on the first question. Emplace ignores a stat that is already there, which keeps the
  // first of duplicates.
  if (lookupCache_.empty())
    for (const StatDefinition& definition : definitions_) lookupCache_.emplace(definition.StatType, &definition);
  const auto found = lookupCache_.find(stat);
  return found == lookupCache_.end() ? nullptr : found->second;
}

}  // namespace game

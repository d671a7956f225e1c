// What the stats are: their first values, limits, and whether they are shown as percentages.
// Nothing in the game calls HasDefinition yet.
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/prelude.h"
#include "engine/base/reference.h"
#include "kinds/stat_type.h"

namespace game {

struct StatDefinition {
  game::StatType StatType{};
  std::string DisplayName;
  float BaseValue = 0;
  float MinValue = 0;
  float MaxValue = -1;  // below 0: no limit
  bool IsPercentage = false;
  DESCRIBE(StatDefinition, StatType, DisplayName, BaseValue, MinValue, MaxValue, IsPercentage)

  bool HasMaxValue() const { return MaxValue >= 0; }
  float Clamp(float value) const;
};

// A list of definitions: content/stats/player.json is "player".
class StatDefinitionDatabase : public Asset {
 public:
  static Ref<StatDefinitionDatabase> Load(std::string_view address);

  StatDefinitionDatabase() = default;
  explicit StatDefinitionDatabase(std::vector<StatDefinition> definitions) : definitions_(std::move(definitions)) {}
  const std::string& Address() const { return address_; }  // empty when it was made by code
  const std::vector<StatDefinition>& Definitions() const { return definitions_; }
  const StatDefinition* GetDefinition(StatType stat) const;  // the first of the list; null when there is none
  bool HasDefinition(StatType stat) const { return GetDefinition(stat); }

 private:
  std::string address_;
  std::vector<StatDefinition> definitions_;
  mutable std::unordered_map<StatType, const StatDefinition*> lookupCache_;
};

}  // namespace game

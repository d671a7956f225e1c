// What an upgrade changed in the player's stats.
#pragma once
#include <map>

#include "kinds/stat_type.h"

namespace game {

struct StatChangeData {
  StatType statType{};
  float NewValue = 0;
  float OldValue = 0;
};

// The stats at one moment, to be compared later.
class PlayerStatSnapshot {
 public:
  PlayerStatSnapshot() = default;
  explicit PlayerStatSnapshot(std::map<StatType, float> values) : values_(std::move(values)) {}
  bool TryGetValue(StatType statType, float& value) const {
    const auto found = values_.find(statType);
    if (found != values_.end()) value = found->second;
    return found != values_.end();
  }

 private:
  std::map<StatType, float> values_;
};

}  // namespace game

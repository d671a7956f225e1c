#pragma once
#include <vector>

#include "kinds/stat_type.h"

namespace game {

// The stats with which every new account begins.
struct PlayerStatsConfig {
  std::vector<StatValue> BaseStats;
  DESCRIBE(PlayerStatsConfig, BaseStats)
};

}  // namespace game

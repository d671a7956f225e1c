// The boards of the game server. It knows them by their numbers.
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class LeaderboardType { FloorTower = 0, DamageBossRaid = 1, ArenaRank = 2 };
DESCRIBE_ENUM(LeaderboardType, FloorTower, DamageBossRaid, ArenaRank)

}  // namespace game

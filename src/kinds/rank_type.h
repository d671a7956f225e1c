// The ranks of the arena, from the lowest up. Saves carry the numbers: they never change.
#pragma once
#include <algorithm>

#include "engine/base/describe.h"

namespace game {

enum class RankType {
  None = 0,
  Novice = 1,
  Veteran = 2,
  Elite = 3,
  Master = 4,
  Grandmaster = 5,
  Paragon = 6,
  Champion = 7,
  Ascendant = 8
};
DESCRIBE_ENUM(RankType, None, Novice, Veteran, Elite, Master, Grandmaster, Paragon, Champion, Ascendant)

// Who has none yet counts as a novice. A newer build, or the server, may know higher ones than this build does.
inline RankType KnownRank(RankType rank) { return std::clamp(rank, RankType::Novice, RankType::Ascendant); }

}  // namespace game

/*
 * Writes remaining seconds as a countdown, with negative time as zero.
 */
#include "modes/match/season_time.h"

#include <algorithm>

#include "engine/base/format.h"

namespace game {

std::string FormatSeasonTime(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  // 90061 gives 01:01:01:01; days alone never wrap.
  return Format("{0:D2}:{1:D2}:{2:D2}:{3:D2}", seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

}  // namespace game

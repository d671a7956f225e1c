/*
 * Counts down game time frame by frame, and never finishes while it is held.
 */
#include "modes/match/match_clock.h"

#include "engine/base/time.h"

namespace game {

Task<> MatchClock::Pass(float seconds, CancelToken run) const {
  do {
    co_await NextFrame(run);
    if (!isHeld_) seconds -= Time::Delta();
  } while (isHeld_ || seconds > 0);
}

}  // namespace game

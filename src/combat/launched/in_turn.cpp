/*
 * Calls act with 0, 1, 2 and so on until times is reached or act returns false.
 */
#include "combat/launched/in_turn.h"

namespace game {

Task<> InTurn(int times, float pause, std::function<bool(int)> act) {
  // The test for 0 lets the first call through even when times is 0 or negative.
  for (int i = 0; i == 0 || i < times; ++i) {
    if (i > 0 && pause > 0) co_await Seconds(pause);
    if (!act(i)) co_return;
  }
}

}  // namespace game

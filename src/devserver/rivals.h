// The made-up players of the server. They have played for as long as the player who is here: what they have is in the same
// proportions as his own, so that whoever shows the same power is an equal. Those who have about as many points in the
// arena are about as strong; who has more of them is stronger; and on the board of each higher rank all stand a little
// lower.
#pragma once
#include <utility>

#include "core/prelude.h"

namespace game {

class DevServer;

class Rivals {
 public:
  // Makes them anew when the player has grown, or stands elsewhere in the arena. On the game's own thread.
  void KeepUp(DevServer& server);

 private:
  std::pair<int, int> place_;  // rank and points
  float power_ = 0;
};

constexpr int PointsBetweenRanks = 120;  // by which the same rival stands lower in the next rank

}  // namespace game

// The made-up players of the server. What they have is in the same proportions as what the player has who is here, so that
// whoever shows the same power is an equal. In the arena they are as strong as he was when he came to its season, and
// stronger the more points they have: who grows gets ahead of them and climbs. On the board of each higher rank all stand
// a little lower.
#pragma once
#include "core/prelude.h"

namespace game {

class DevServer;

class Rivals {
 public:
  // Makes them anew when the player has grown, or gets ahead of them in another way. On the game's own thread.
  void KeepUp(DevServer& server);

 private:
  int rank_ = 0;
  float power_ = 0, lead_ = 0;  // of the player, when they were made
};

constexpr int PointsBetweenRanks = 120;  // by which the same rival stands lower in the next rank

}  // namespace game

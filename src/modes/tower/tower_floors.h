// Which floor a player climbs next, and what it pays. The lobby, the run and the sweep agree on it here.
#pragma once

namespace game {
struct TowerClimbingData;
}

namespace game::Tower {

const TowerClimbingData& Rules();  // those that came with the game, or the usual ones

// The counter of floors, from 1 on. It has no end, since the configured floors repeat.
int FloorToClimb();
// The configured floor that is played for it.
int RealFloorToClimb();
// The same for a floor that lies behind the player.
int RealFloor(int floor);

}  // namespace game::Tower

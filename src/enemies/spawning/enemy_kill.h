// What a fallen enemy of the world means to the rest of the game.
#pragma once
#include "core/prelude.h"

namespace game {

class EnemyBase;

namespace EnemyKill {

// In the turn of its death, with its rewards: so a save knows all of it or nothing.
void Count(const EnemyBase& enemy);

// When it is gone, so that one sees it fall before the camera flies to the gate. A game that ends before this opens the
// map when it begins again.
void OpenItsMap(const EnemyBase& enemy);

// The same two for a boss that nobody fought: a tester says that it fell.
void CountBoss(int bossId);
void OpenMapOfBoss(int bossId);

}  // namespace EnemyKill
}  // namespace game

#pragma once
#include "engine/base/describe.h"

namespace game {

// Whose fall opens what, as far as no other configuration says it: pets, relics, the arena and the boss raid have a place
// for it in their own.
struct OpenerConfigSO {
  int BossIdUnlockShop = 0;
  int BossIdUnlockTower = 0;  // 0 or less: open from the start
  DESCRIBE(OpenerConfigSO, BossIdUnlockShop, BossIdUnlockTower)
};

}  // namespace game

// What an equipped weapon does at its slot's level.
#pragma once
#include "config/records/equipment.h"

namespace game {

struct WeaponRuntimeData {
  const WeaponConfig* Config = nullptr;
  float CurrentDamage = 0;
};

}  // namespace game

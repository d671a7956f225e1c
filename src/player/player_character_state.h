#pragma once
#include "engine/base/describe.h"

namespace game {

enum class PlayerCharacterState {
  Active = 0,    // enemies see it, and it fights
  Inactive = 1,  // asleep, or in a cut-scene: everybody leaves it alone
  Dead = 2       // until it respawns or is revived
};
DESCRIBE_ENUM(PlayerCharacterState, Active, Inactive, Dead)

}  // namespace game

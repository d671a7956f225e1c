// What can be played beside the world. Content and the game server know them by their numbers.
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class GameModeType {
  None = 0,
  Survival = 1,
  BossRush = 2,
  TowerClimbing = 3,
  EssenceHunt = 4,
  BossRaid = 5,
  Arena = 6
};
DESCRIBE_ENUM(GameModeType, None, Survival, BossRush, TowerClimbing, EssenceHunt, BossRaid, Arena)

}  // namespace game

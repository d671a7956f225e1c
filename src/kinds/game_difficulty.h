// How hard an essence hunt is. Saves carry the numbers: they never change.
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class GameDifficulty { None = 0, Normal = 1, Hard = 2, VeryHard = 3, Nightmare = 4 };
DESCRIBE_ENUM(GameDifficulty, None, Normal, Hard, VeryHard, Nightmare)

}  // namespace game

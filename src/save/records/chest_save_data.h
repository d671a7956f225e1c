#pragma once
#include "engine/base/describe.h"

namespace game {

struct ChestSaveData {
  int ChestId = 0;
  int Count = 0;  // owned and not yet opened
  DESCRIBE(ChestSaveData, ChestId, Count)
};

}  // namespace game

#pragma once
#include <cstdint>

#include "engine/base/describe.h"

namespace game {

struct AutoPlaySaveData {
  int64_t LastResetDayIndex = 0;
  int UsedSeconds = 0;  // on that day
  DESCRIBE(AutoPlaySaveData, LastResetDayIndex, UsedSeconds)
};

}  // namespace game

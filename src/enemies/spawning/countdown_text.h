// A time until an enemy is back, as players read it: 45:00, and from an hour on 01:02:03.
#pragma once
#include <cstdint>
#include <string>

#include "core/prelude.h"
#include "engine/base/format.h"

namespace game {

inline std::string CountdownText(int64_t seconds) {
  const int64_t hours = seconds / 3600, minutes = seconds / 60 % 60;
  return hours > 0 ? Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds % 60)
                   : Format("{0:D2}:{1:D2}", minutes, seconds % 60);
}

}  // namespace game

// How long a season still runs, as lobbies and shops of game modes count it down.
#pragma once
#include <cstdint>
#include <string>

#include "core/prelude.h"

namespace game {

std::string FormatSeasonTime(int64_t seconds);  // days, hours, minutes and seconds: 01:01:01:01

}  // namespace game

// The made-up players of the server, the same in every run. They stand on one long ladder: whoever enters the arena for
// the first time meets some who are as strong as he, and on the board of each higher rank all stand a little lower.
#pragma once
#include <map>
#include <string>

#include "core/prelude.h"

namespace game {

std::map<std::string, std::string> MakeRivals();  // by device, as JSON; once the configuration is there

constexpr int PointsBetweenRanks = 120;  // by which the same rival stands lower in the next rank

}  // namespace game

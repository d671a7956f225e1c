// The made-up players of the server: some weaker and some stronger than whoever begins, and the same in every run.
#pragma once
#include <map>
#include <string>

#include "core/prelude.h"

namespace game {

std::map<std::string, std::string> MakeRivals();  // by device, as JSON; once the configuration is there

}  // namespace game

// What players see of one another: what somebody is called, wears and can do. The game takes no more of other players'
// records, since whoever cheats may have written anything there.
#pragma once
#include <string>
#include <string_view>

#include "core/prelude.h"

namespace game {

struct PlayerData;

PlayerData SeenByOthers(const PlayerData& player);  // every list without holes, every number within its limits
std::string NameForOthers(std::string_view name);   // on one line; empty when nothing of it can be read

}  // namespace game

// The player's record as the game server speaks it.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/records.h"
#include "save/records/player_data.h"

namespace game {

// How answers of the game server are read: names in any case, null for what is absent.
constexpr JsonReading ServerJson{.null = JsonReading::Null::Empties, .ignoreCase = true};

using engine::ToJson;  // of everything else
std::string ToJson(const PlayerData& player);
// Absent when the text is empty or says "null". Throws JsonError, which names the place, when it is no such record.
Saved<PlayerData> PlayerFromJson(std::string_view text);

}  // namespace game

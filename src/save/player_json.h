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

// Every record that comes from outside is read here. Absent when the text is empty or says "null". Throws JsonError,
// which shows nothing of the content, when it is no player: a server in trouble also answers in JSON.
Saved<PlayerData> PlayerFromJson(std::string_view text);
Saved<PlayerData> TryPlayerFromJson(std::string_view text);  // absent then as well

}  // namespace game

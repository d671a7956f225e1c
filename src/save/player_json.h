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
// `most` bytes may the text take, and its lists. Years of play fill a small part of it, so nobody loses his own record
// to it; but a phone would end the app over what a cheat can write into his.
constexpr size_t RoomForOwnRecord = 16 << 20, RoomForOthersRecord = 4 << 20;
Saved<PlayerData> PlayerFromJson(std::string_view text, size_t most = RoomForOwnRecord);
Saved<PlayerData> TryPlayerFromJson(std::string_view text);  // absent then as well

}  // namespace game

#include "save/player_json.h"

namespace game {

std::string ToJson(const PlayerData& player) { return engine::ToJson(player); }

// Everybody who was ever saved has these; early saves don't say when they were made.
static bool IsPlayer(const PlayerData& record) {
  return !record.DeviceId.empty() && (record.UpdatedAt > 0 || !record.CreateTimeString.empty());
}

Saved<PlayerData> PlayerFromJson(std::string_view text, size_t most) {
  if (text.empty()) return nullptr;
  if (text.size() > most) throw JsonError("PlayerData: the record is too long");
  Saved<PlayerData> player;
  try {
    JsonReading how = ServerJson;
    how.roomForLists = most;
    player = FromJson<Saved<PlayerData>>(text, how);
  } catch (const JsonError& error) {
    const std::string_view reason = error.what();
    throw JsonError(std::string(reason.substr(0, reason.find(", not "))));  // what was found may say who somebody is
  }
  if (!player) return nullptr;
  if (!IsPlayer(*player)) throw JsonError("PlayerData: this is no player's record");
  MoveFormerMembers(*player);
  return player;
}

Saved<PlayerData> TryPlayerFromJson(std::string_view text) {
  try {
    return PlayerFromJson(text);
  } catch (const JsonError&) {
    return nullptr;
  }
}

}  // namespace game

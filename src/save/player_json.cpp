#include "save/player_json.h"

namespace game {

std::string ToJson(const PlayerData& player) { return engine::ToJson(player); }

// Everybody who was ever saved has both.
static bool IsPlayer(const PlayerData& record) { return !record.DeviceId.empty() && record.UpdatedAt > 0; }

Saved<PlayerData> PlayerFromJson(std::string_view text) {
  if (text.empty()) return nullptr;
  Saved<PlayerData> player;
  try {
    player = FromJson<Saved<PlayerData>>(text, ServerJson);
  } catch (const JsonError& error) {
    const std::string_view reason = error.what();
    throw JsonError(std::string(reason.substr(0, reason.find(", not "))));  // what was found may say who somebody is
  }
  if (player && !IsPlayer(*player)) throw JsonError("PlayerData: this is no player's record");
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

#include "save/player_json.h"

namespace game {

std::string ToJson(const PlayerData& player) { return engine::ToJson(player); }

Saved<PlayerData> PlayerFromJson(std::string_view text) {
  if (text.empty()) return nullptr;
  try {
    return FromJson<Saved<PlayerData>>(text, ServerJson);
  } catch (const JsonError& error) {
    const std::string_view reason = error.what();
    throw JsonError(std::string(reason.substr(0, reason.find(", not "))));  // what was found may say who somebody is
  }
}

}  // namespace game

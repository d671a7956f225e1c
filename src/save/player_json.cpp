#include "save/player_json.h"

namespace game {

std::string ToJson(const PlayerData& player) { return engine::ToJson(player); }

Saved<PlayerData> PlayerFromJson(std::string_view text) {
  if (text.empty()) return nullptr;
  return FromJson<Saved<PlayerData>>(text, ServerJson);
}

}  // namespace game

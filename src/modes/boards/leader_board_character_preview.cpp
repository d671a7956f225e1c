#include "modes/boards/leader_board_character_preview.h"

#include "engine/base/register.h"
#include "screens/inventory/handle_character_preview.h"

COMPONENT(game::LeaderBoardCharacterPreview)

namespace game {

void LeaderBoardCharacterPreview::ShowPreview(std::span<const Saved<PlayerData>> players) {
  for (size_t place = 0; place < _spawnPoints.size(); ++place) {
    const Saved<PlayerData> player = place < players.size() ? players[place] : nullptr;
    _spawnPoints[place]->SetActive(player != nullptr);
    if (player) _spawnPoints[place]->Get<HandleCharacterPreview>()->LoadPlayerEquipment(*player);
  }
}

}  // namespace game

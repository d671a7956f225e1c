/*
 * Dresses the figures of a podium one after the other, from a list of players whose index is their
 * place, and leaves the places of missing players switched off.
 */
#include "modes/boards/leader_board_character_preview.h"

#include "engine/base/register.h"
#include "screens/inventory/handle_character_preview.h"

COMPONENT(game::LeaderBoardCharacterPreview)

namespace game {

void LeaderBoardCharacterPreview::ShowPreview(std::vector<Saved<PlayerData>> players) {
  for (const Ref<SceneObject>& place : _spawnPoints) place->SetActive(false);
  dressing_.Stop();
  // A longer list is cut and a shorter one filled up with empty players, so each index has its
  // spawn point.
  players.resize(_spawnPoints.size());
  dressing_ = StartRoutine(DressInTurn(std::move(players)));
}

Task<> LeaderBoardCharacterPreview::DressInTurn(std::vector<Saved<PlayerData>> players) {
  for (size_t place = 0; place < players.size(); ++place) {
    if (!players[place]) continue;
    _spawnPoints[place]->SetActive(true);
    _spawnPoints[place]->Get<HandleCharacterPreview>()->LoadPlayerEquipment(*players[place]);
    co_await NextPicture();  // dressing takes long
  }
}

}  // namespace game

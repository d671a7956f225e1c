/*
 * Puts a face and a name on a sign, for the player from DataManager and for the opponent from the
 * data passed in; both go through Show.
 */
#include "modes/arena/screens/fighter_sign.h"

#include "playerdata/data_manager.h"
#include "save/records/arena_opponent_data.h"
#include "save/records/player_data.h"
#include "ui/items/portrait.h"

namespace game {

void FighterSign::ShowPlayer() const {
  const auto& player = DataManager::PlayerData;
  // Missing data and an empty name both end in the fixed name; without a player the portrait is
  // that of character 0.
  const bool hasName = player && !player->NickName.empty();
  Show(player ? player->SelectedCharacterId : 0, hasName ? std::string(player->NickName) : "Player");
}

void FighterSign::ShowOpponent(const ArenaOpponentData* opponent) const {
  const bool hasName = opponent && !opponent->Name.empty();
  Show(opponent ? opponent->SelectedCharacterId : 0, hasName ? opponent->Name : "Opponent");
}

void FighterSign::Show(int character, const std::string& name) const {
  if (Face) Face->SetSprite(PortraitOf(character));
  if (Name) Name->SetText(name);
}

}  // namespace game

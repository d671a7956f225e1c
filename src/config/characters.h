// Who a player can be: content/config/characters.json. The save keeps a character's place in that list, so another one
// comes at its end.
//
//   Instantiate(CharacterOf(player.SelectedCharacterId).Template.Load());
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace game {

struct CharacterConfig {
  std::string Name;     // for analytics; players read the term ui_character_0, and so on
  std::string Keyword;  // in the names of advertisements that show this character
  Address<SceneObject> Template;
  Address<Sprite> Face;
  Address<Sprite> LoadingPicture;
  DESCRIBE(CharacterConfig, Name, Keyword, Template, Face, LoadingPicture)
};

int CountCharacters();
bool IsCharacter(int id);                    // -1 is who has not chosen yet
const CharacterConfig& CharacterOf(int id);  // the first for whoever has none

// The preference that remembers who was played last, for the time before the save is read. -1: nobody yet.
inline constexpr const char* LastSelectedCharacterKey = "LastSelectedCharacterId";

}  // namespace game

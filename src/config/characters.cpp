/*
 * Finds characters by their place in the configured list; a missing list counts as empty, and an
 * id outside a filled one gets the first character.
 */
#include "config/characters.h"

#include "config/config_holder.h"

namespace game {

int CountCharacters() {
  const auto& characters = Config().Characters;
  return characters ? static_cast<int>(characters->size()) : 0;
}

bool IsCharacter(int id) { return id >= 0 && id < CountCharacters(); }

const CharacterConfig& CharacterOf(int id) {
  static const CharacterConfig none;
  if (CountCharacters() == 0) return none;
  return (*Config().Characters)[IsCharacter(id) ? static_cast<size_t>(id) : 0];
}

}  // namespace game

/*
 * Loads the Face of whichever character CharacterOf returns.
 */
#include "ui/items/portrait.h"

#include "config/characters.h"

namespace game {

Ref<Sprite> PortraitOf(int characterId) { return CharacterOf(characterId).Face.Load(); }

}  // namespace game

// The face of a character.
#pragma once
#include "core/prelude.h"
#include "engine/picture/sprite.h"

namespace game {

Ref<Sprite> PortraitOf(int characterId);  // the first one's for who has none

}  // namespace game

// How the arena's ranks are called, and their signs.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/picture/sprite.h"
#include "kinds/rank_type.h"

namespace game {

std::string RankName(RankType rank);
Ref<Sprite> RankSign(RankType rank);

}  // namespace game

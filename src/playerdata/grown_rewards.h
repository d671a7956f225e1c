// What stats and stones of the shop and of offers are worth: more with each map that the player has reached.
#pragma once
#include "config/records/reward_item.h"

namespace game {

// What becomes of what a newcomer gets so much of; before it is rounded.
float ValueOnMap(const RewardItem& boost, int mapId);
float ValueNow(const RewardItem& boost);  // on the player's map

}  // namespace game

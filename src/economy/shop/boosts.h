// The shop's boosts: a bit of a stat, or stones for slots. What one is worth grows with the maps; some can be had once a
// day for nothing, and once more for watching an advert.
//
//   const BoostPrice price = PriceOf(product);        // what the player is asked for at this moment
//   const RewardItem reward = BoostFor(product, price);
#pragma once
#include "config/records/reward_item.h"

namespace game {

struct StatProduct;

enum class BoostPrice { Gems, Nothing, Advert };

BoostPrice PriceOf(const StatProduct& product);
RewardItem BoostFor(const StatProduct& product, BoostPrice price);
float ValueOnMap(const StatProduct& product, int mapId);  // for gems, before it is rounded
float ValueNow(const StatProduct& product);               // the same, as far as the player has come
// Heroes grow on when no map is left, and so do their boosts: as much as one more map would make of them.
constexpr float BehindTheLastMap = 2.8f;

}  // namespace game

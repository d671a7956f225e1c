// The shop's boosts: a bit of a stat, or stones for slots. What one is worth grows with the maps; some can be had once a
// day for nothing, and once more for watching an advert.
//
//   const BoostPrice price = PriceOf(product);        // what the player is asked for at this moment
//   const RewardItem reward = BoostFor(product, price);
#pragma once
#include <string>

#include "config/records/reward_item.h"

namespace game {

struct StatProduct;

enum class BoostPrice { Gems, Nothing, Advert };

bool IsSold(RewardType stat);  // from the map on where even its smallest boost adds something
BoostPrice PriceOf(const StatProduct& product);
RewardItem BoostFor(const StatProduct& product, BoostPrice price);
std::string WhenBoostsAreFree();  // again, in words that count down; empty while the time is unknown

}  // namespace game

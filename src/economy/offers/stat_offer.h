// Bits of stats that are offered while one plays: which of them, and how much. None is ever a worse bargain than the
// shop's own boosts.
#pragma once
#include <optional>
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct BiomePriorityStatConfig;

struct StatOffer {
  RewardItem Boost;
  int OriginPrice = 0, Price = 0;  // gems; none for those that take an advert
  bool IsDoubled = false;
};

// How the shop's boosts of one price are worth so many gems: `packPrice` 49 and `perGems` 50 offer a fiftieth of the
// boost for 49 gems for each gem.
struct StatRate {
  int packPrice;
  int perGems;
};
// As the player's map has it; none when the shop sells no such boost.
std::optional<RewardItem> BoostWorth(RewardType stat, int gems, StatRate rate);
// No boost of the shop gives more of the stat for a gem.
bool IsBargain(const RewardItem& boost, int price);

// One of `stats`, with those that the map prefers more often. The last `window` of `recent` wait until all others had
// their turn.
RewardType PickStat(const std::vector<RewardType>& stats, const SavedList<int>& recent, int window,
                    const std::vector<BiomePriorityStatConfig>& preferred);

}  // namespace game

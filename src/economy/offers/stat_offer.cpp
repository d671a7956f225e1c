/*
 * Works out how much of a stat a number of gems is worth, whether that beats the shop, and which
 * stat comes next. All of it is computed from the shop's own products in the config and from the
 * arguments, and nothing is kept between calls.
 */
#include "economy/offers/stat_offer.h"

#include <algorithm>
#include <cmath>

#include "config/config_holder.h"
#include "config/records/economy.h"
#include "economy/shop/boosts.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/grown_rewards.h"

namespace game {

std::optional<RewardItem> BoostWorth(RewardType stat, int gems, StatRate rate) {
  const auto& products = Config().GetStatProducts();
  const auto product = std::ranges::find_if(products, [&](const StatProduct& candidate) {
    return candidate.Reward.RewardType == stat && Truncate(candidate.RealPrice) == rate.packPrice;
  });
  if (product == products.end() || !IsSold(stat)) return {};
  // A product worth 500 now, at a rate of 50 gems, gives 500 / 50 * 10 = 100 for 10 gems.
  // Fractions are cut off, but at least 1 is given.
  const float value = ValueNow(product->Reward) / static_cast<float>(rate.perGems) * static_cast<float>(gems);
  return RewardItem{.RewardType = stat, .Quantity = std::trunc(std::max(value, 1.0f))};
}

bool IsBargain(const RewardItem& boost, int price) {
  return std::ranges::none_of(Config().GetStatProducts(), [&](const StatProduct& product) {
    // Multiplied crosswise in place of two divisions. If the shop gives 50 for 100 gems, 10 for 20
    // gems passes, as 50 * 20 is not more than 10 * 100; for 21 gems it fails. A tie is still a
    // bargain.
    return product.Reward.RewardType == boost.RewardType &&
           BoostFor(product, BoostPrice::Gems).Quantity * static_cast<float>(price) >
               boost.Quantity * product.RealPrice;
  });
}

RewardType PickStat(const std::vector<RewardType>& stats, const SavedList<int>& recent, int window,
                    const std::vector<BiomePriorityStatConfig>& preferred) {
  // Looks back over one entry fewer than there are stats, at most: with 3 stats and a window of 5
  // only the last 2 count, so one of three different stats is still free.
  const auto remembered = std::clamp<std::ptrdiff_t>(std::min(window, static_cast<int>(stats.size()) - 1), 0,
                                                     static_cast<std::ptrdiff_t>(recent.size()));
  const auto isRecent = [&](RewardType stat) {
    return std::find(recent.end() - remembered, recent.end(), static_cast<int>(stat)) != recent.end();
  };
  const auto map = std::ranges::find(preferred, DataManager::GetCurrentLevel(), &BiomePriorityStatConfig::BiomeId);
  const auto isLiked = [&](RewardType stat) {
    return map != preferred.end() && std::ranges::find(map->PriorityStats, stat) != map->PriorityStats.end();
  };
  // The second round lets recent ones in, which is needed only when `stats` holds repeats. An
  // empty `stats` falls through both rounds to None.
  for (const bool mayBeRecent : {false, true}) {
    std::vector<RewardType> liked, others;
    for (const RewardType stat : stats)
      if (mayBeRecent || !isRecent(stat)) (isLiked(stat) ? liked : others).push_back(stat);
    if (liked.empty() && others.empty()) continue;
    // The chance is drawn only when both lists have something. `liked` can be filled only from a
    // map that was found, so `map` may be read here.
    const bool takesLiked = others.empty() || (!liked.empty() && Random::Chance(map->PriorityTotalChance));
    return Random::Pick(takesLiked ? liked : others);
  }
  return RewardType::None;
}

}  // namespace game

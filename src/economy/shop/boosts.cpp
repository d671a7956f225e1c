/*
 * Works out from the configuration and the player's claims what a stat product costs now and what
 * it then gives: the answer of PriceOf goes into BoostFor, where it picks the share of the value.
 */
#include "economy/shop/boosts.h"

#include <algorithm>
#include <cmath>

#include "config/config_holder.h"
#include "config/records/economy.h"
#include "engine/base/format.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/grown_rewards.h"
#include "services/ad_service.h"
#include "ui/text_utility.h"

namespace game {
namespace {

float ShareFor(BoostPrice price) {
  if (price == BoostPrice::Gems) return 1;
  const FreeShopStatConfigData* const gifts = Config().GetFreeShopStatConfig();
  if (price == BoostPrice::Nothing) return gifts ? gifts->freeRewardMultiplier : 0.1f;
  return gifts ? gifts->adsRewardMultiplier : 0.5f;
}

}  // namespace

bool IsSold(RewardType stat) {
  // Products of other stats pass, so a stat without products counts as sold.
  return std::ranges::all_of(Config().GetStatProducts(), [&](const StatProduct& product) {
    return product.Reward.RewardType != stat || ValueNow(product.Reward) >= 1;
  });
}

BoostPrice PriceOf(const StatProduct& product) {
  if (DataManager::CanClaimFreeStatProduct(product.PackID)) return BoostPrice::Nothing;
  const bool canWatch = AdService::ExpectsRewarded() && DataManager::CanClaimAdsStatProduct(product.PackID);
  return canWatch ? BoostPrice::Advert : BoostPrice::Gems;
}

RewardItem BoostFor(const StatProduct& product, BoostPrice price) {
  RewardItem reward = product.Reward;
  const float value = ValueNow(product.Reward) * ShareFor(price);
  // Fractions are cut off, yet the player gets at least 1: a value of 37 at a share of 0.5 gives
  // 18, and a value of 4 at 0.1 gives 1.
  reward.Quantity = std::max(std::trunc(value), 1.0f);
  return reward;
}

std::string WhenBoostsAreFree() {
  int64_t left;
  if (!DataManager::GetFreeStatResetRemainingSeconds(left)) return "";
  return Format("{0} {1:D2}:{2:D2}:{3:D2}", TextUtility::GetI2("ui_free_reset"), left / 3600, left % 3600 / 60,
                left % 60);
}

}  // namespace game

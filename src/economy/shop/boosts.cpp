#include "economy/shop/boosts.h"

#include <algorithm>
#include <cmath>

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/combat.h"
#include "config/records/economy.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "services/ad_service.h"

namespace game {
namespace {

float ShareFor(BoostPrice price) {
  if (price == BoostPrice::Gems) return 1;
  const FreeShopStatConfigData* const gifts = Config().GetFreeShopStatConfig();
  if (price == BoostPrice::Nothing) return gifts ? gifts->freeRewardMultiplier : 0.1f;
  return gifts ? gifts->adsRewardMultiplier : 0.5f;
}

float GrownTo(int stage, const RewardItem& boost) {
  const CombatGlobalAttribute* const rules = Config().GetCombatGlobalAttribute();
  if (!rules || stage <= 1) return boost.Quantity;
  const float value = InfinityHelper::CalculateNewOtherStat(boost.Quantity, stage, rules->ShopStatA, rules->ShopStatK,
                                                            rules->ShopStatC, Config().GetMaps());
  return boost.RewardType == RewardType::UpgradeStone ? value * rules->ShopUpgradeScrollMultiplier : value;
}

}  // namespace

bool IsSold(RewardType stat) {
  return std::ranges::all_of(Config().GetStatProducts(), [&](const StatProduct& product) {
    return product.Reward.RewardType != stat || ValueNow(product.Reward) >= 1;
  });
}

BoostPrice PriceOf(const StatProduct& product) {
  if (DataManager::CanClaimFreeStatProduct(product.PackID)) return BoostPrice::Nothing;
  const bool canWatch = AdService::ExpectsRewarded() && DataManager::CanClaimAdsStatProduct(product.PackID);
  return canWatch ? BoostPrice::Advert : BoostPrice::Gems;
}

float ValueOnMap(const RewardItem& boost, int mapId, bool isBehindAll) {
  // Heroes grow on when no map is left, and so do their boosts: as much as one more map would make of them. No map
  // weakens an attack there.
  constexpr float BehindTheLastMap = 2.8f;
  if (isBehindAll) return BehindTheLastMap * GrownTo(mapId, boost);
  const RewardType type = boost.RewardType;
  const bool isAttack = InfinityHelper::IsAtkStat(type);
  return GrownTo(isAttack ? InfinityHelper::GetMapHasBoostAtkStat(type, mapId, Config().GetMaps()) : mapId, boost);
}

float ValueNow(const RewardItem& boost) {
  return ValueOnMap(boost, DataManager::GetCurrentLevel(), DataManager::HasBeatenAllMaps());
}

RewardItem BoostFor(const StatProduct& product, BoostPrice price) {
  RewardItem reward = product.Reward;
  const float value = ValueNow(product.Reward) * ShareFor(price);
  reward.Quantity = std::max(std::trunc(value), 1.0f);
  return reward;
}

}  // namespace game

#include "economy/shop/boosts.h"

#include <algorithm>
#include <cmath>

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/combat.h"
#include "config/records/economy.h"
#include "config/records/enemies.h"
#include "config/records/maps.h"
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

bool HasBeaten(const MapSpawnData& map) {
  return std::ranges::any_of(map.SpawnRegions, [](const SpawnPointData& region) {
    const EnemyData* const enemy = Config().GetConfig(region.enemyId);
    return enemy && enemy->EnemyType == EnemyType::Boss && DataManager::IsBossKilled(region.enemyId);
  });
}

}  // namespace

BoostPrice PriceOf(const StatProduct& product) {
  if (DataManager::CanClaimFreeStatProduct(product.PackID)) return BoostPrice::Nothing;
  const bool canWatch = AdService::ExpectsRewarded() && DataManager::CanClaimAdsStatProduct(product.PackID);
  return canWatch ? BoostPrice::Advert : BoostPrice::Gems;
}

float ValueOnMap(const StatProduct& product, int mapId) {
  const RewardType type = product.Reward.RewardType;
  const float quantity = product.Reward.Quantity;
  const CombatGlobalAttribute* const rules = Config().GetCombatGlobalAttribute();
  if (!rules) return quantity;
  const auto& maps = Config().GetMaps();
  const bool isAttack = InfinityHelper::IsAtkStat(type);
  const int stage = isAttack ? InfinityHelper::GetMapHasBoostAtkStat(type, mapId, maps) : mapId;
  if (stage <= 1) return quantity;
  const float value = InfinityHelper::CalculateNewOtherStat(quantity, stage, rules->ShopStatA, rules->ShopStatK,
                                                            rules->ShopStatC, maps);
  return type == RewardType::UpgradeStone ? value * rules->ShopUpgradeScrollMultiplier : value;
}

float ValueNow(const StatProduct& product) {
  const auto& maps = Config().GetMaps();
  const bool isBehindAll = !maps.empty() && HasBeaten(maps.back());
  return ValueOnMap(product, DataManager::GetCurrentLevel()) * (isBehindAll ? BehindTheLastMap : 1);
}

RewardItem BoostFor(const StatProduct& product, BoostPrice price) {
  RewardItem reward = product.Reward;
  const float value = ValueNow(product) * ShareFor(price);
  reward.Quantity = std::max(std::trunc(value), 1.0f);
  return reward;
}

}  // namespace game

// Prices and offers: the stat shop, the two stat popups, slot upgrades.
#pragma once
#include <vector>

#include "config/records/reward_item.h"

namespace game {

struct StatProduct {
  int PackID = 0;
  RewardItem Reward;    // its value on the first map
  float RealPrice = 0;  // gems
  bool IsDailyFree = false;
  DESCRIBE(StatProduct, PackID, Reward, RealPrice, IsDailyFree)
};

struct FreeShopStatConfigData {
  int maxFreeClaimPerDay = 1;
  float freeRewardMultiplier = 0.05f;  // of the product's value
  int maxAdsViewPerDay = 1;
  float adsRewardMultiplier = 0.05f;
  DESCRIBE(FreeShopStatConfigData, maxFreeClaimPerDay, freeRewardMultiplier, maxAdsViewPerDay, adsRewardMultiplier)
};

// Stats that popups prefer on one map.
struct BiomePriorityStatConfig {
  int BiomeId = 1;
  float PriorityTotalChance = 0.7f;
  std::vector<RewardType> PriorityStats;
  DESCRIBE(BiomePriorityStatConfig, BiomeId, PriorityTotalChance, PriorityStats)
};

struct PopupStatAdsData {
  int GemValue = 50;  // what one offer is worth
  int X2EveryNViews = 5;
  int NoRepeatWindow = 3;
  float FirstPopupDelaySeconds = 60;
  float PopupDurationSeconds = 15;
  float PopupIntervalSeconds = 120;
  int MaxAdsPerDay = 0;  // below 1: no limit
  std::vector<BiomePriorityStatConfig> BiomePriorityConfigs;
  DESCRIBE(PopupStatAdsData, GemValue, X2EveryNViews, NoRepeatWindow, FirstPopupDelaySeconds, PopupDurationSeconds,
           PopupIntervalSeconds, MaxAdsPerDay, BiomePriorityConfigs)
};

struct PopupStatGemData {
  std::vector<int> GemPriceOptions;  // none: the popup never comes
  float SalePercent = 0.2f;
  int NoRepeatWindow = 3;
  float FirstPopupDelaySeconds = 60;
  float PopupDurationSeconds = 15;
  float PopupIntervalSeconds = 180;
  std::vector<BiomePriorityStatConfig> BiomePriorityConfigs;
  DESCRIBE(PopupStatGemData, GemPriceOptions, SalePercent, NoRepeatWindow, FirstPopupDelaySeconds, PopupDurationSeconds,
           PopupIntervalSeconds, BiomePriorityConfigs)
};

struct SlotUpgradeConfigData {
  int BaseCostLevel2 = 10;  // upgrade stones from level 1 to 2
  float R_Parameter = 1.087f;
  DESCRIBE(SlotUpgradeConfigData, BaseCostLevel2, R_Parameter)
};

}  // namespace game

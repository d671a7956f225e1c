// What is alike in all game modes: the tickets that open them, and the shops for the tokens that they pay.
#pragma once
#include "config/records/reward_item.h"

namespace game {

struct ModeTicketConfig {
  int MaxCountPerDay = 0;
  int GemCostPerTicket = 0;
  int MaxRewardAdsPerDay = 0;  // 0 or less: no limit, as below
  int MaxRewardBuyGemX5PerDay = 0;
  int MaxRewardBuyGemX10PerDay = 0;
  DESCRIBE(ModeTicketConfig, MaxCountPerDay, GemCostPerTicket, MaxRewardAdsPerDay, MaxRewardBuyGemX5PerDay,
           MaxRewardBuyGemX10PerDay)
};

struct TokenOffer {
  int Id = 0;  // unique in the whole shop
  RewardItem ItemToSell;
  RewardType Currency{};
  int Price = 0;
  int MaxPurchasePerSeason = 0;  // 0 or less: no limit
  DESCRIBE(TokenOffer, Id, ItemToSell, Currency, Price, MaxPurchasePerSeason)
};

}  // namespace game

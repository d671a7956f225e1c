#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"
#include "kinds/damage_type.h"

namespace game {

// How often an item of the boss raid shop or the arena shop was bought this season.
struct ShopItemBuyed {
  int Id = 0;
  int PurchasedCount = 0;
  DESCRIBE(ShopItemBuyed, Id, PurchasedCount)
};

struct BossRaidShopData {
  int TokenUsed = 0;  // this season; opens the further shelves
  SavedList<Saved<ShopItemBuyed>> ShopItems;
  DESCRIBE(BossRaidShopData, TokenUsed, ShopItems)
};

struct AccumulatedDamageType {
  game::DamageType DamageType{};
  float Damage = 0;
  DESCRIBE(AccumulatedDamageType, DamageType, Damage)
};

struct BossRaidData {
  int Tickets = 0;
  int64_t LastTicketResetDayIndex = 0;
  float AccumulatedDamage = 0;  // of the season's runs together
  SavedList<int> RewardMilestoneIdClaimed;
  int Tokens = 0;  // outlast the season, like tickets
  int LastSeasonId = 0;
  int SeasonPlayCount = 0;
  SavedList<Saved<AccumulatedDamageType>> AccumulatedDamageTypes;
  SavedList<int> ClaimedMissionIds;
  float BestSingleMatchDamage = 0;
  int CurrentSeason = 0;  // from 1; 0 before the first
  Saved<game::BossRaidShopData> BossRaidShopData;
  DESCRIBE(BossRaidData, Tickets, LastTicketResetDayIndex, AccumulatedDamage, RewardMilestoneIdClaimed, Tokens,
           LastSeasonId, SeasonPlayCount, AccumulatedDamageTypes, ClaimedMissionIds, BestSingleMatchDamage,
           CurrentSeason, BossRaidShopData)
};

}  // namespace game

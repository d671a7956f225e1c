#include "playerdata/wallet/data_manager_tickets.h"

#include "config/config_holder.h"
#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// ---- the kinds ----

template <auto Get>
std::optional<TicketTerms> Terms() {
  const auto* config = (Config().*Get)();
  if (!config) return {};
  TicketTerms terms{.gemCost = config->GemCostPerTicket,
                    .adsLimit = config->MaxRewardAdsPerDay,
                    .limitX5 = config->MaxRewardBuyGemX5PerDay,
                    .limitX10 = config->MaxRewardBuyGemX10PerDay};
  if constexpr (requires { config->MaxCountPerDay; }) terms.dailyFill = config->MaxCountPerDay;
  if constexpr (requires { config->MaxTicketFreePerDay; }) terms.dailyFill = config->MaxTicketFreePerDay;
  if constexpr (requires { config->RewardCountPerAds; }) terms.perAd = std::max(config->RewardCountPerAds, 1);
  return terms;
}

std::optional<TicketTerms> TeleportTerms() {
  const CombatGlobalAttribute* combat = Config().GetCombatGlobalAttribute();
  if (!combat) return {};
  const TeleportConfig& config = combat->TeleportConfig;
  return TicketTerms{.gemCost = config.GemCostPerTeleport,
                     .discount = config.PurchasesX10Sale,
                     .isSold = config.CanBuyTeleportWithGem,
                     .limitX5 = config.MaxDailyPurchasesX5,
                     .limitX10 = config.MaxDailyPurchasesX10};
}

template <auto Record>
TicketBalance BalanceIn(bool isMade) {
  auto& record = (*DataManager::PlayerData).*Record;
  if (!record && !isMade) return {};
  auto& mode = Present(record);
  TicketBalance balance{&mode.Tickets, &mode.LastTicketResetDayIndex};
  if constexpr (requires { mode.RepeatSweepDailyUsed; }) balance.sweepsToday = &mode.RepeatSweepDailyUsed;
  return balance;
}

template <auto TryOwn>
void Grant(int count, const std::string& source) {
  TryOwn(count, source);
}

}  // namespace

const Tickets towerTickets({.key = "TowerTicket",
                            .word = "tower_ticket",
                            .terms = &Terms<&ConfigHolder::GetTowerTicketConfig>,
                            .grant = &Grant<&DataManager::TryOwnTowerTicket>,
                            .balance = &BalanceIn<&PlayerData::TowerModeData>,
                            .changed = &GameEvents::OnTowerTicketChange});

const Tickets essenceHuntTickets({.key = "EssenceHuntTicket",
                                  .word = "essence_hunt_ticket",
                                  .terms = &Terms<&ConfigHolder::GetEssenceHuntTicketConfig>,
                                  .grant = &Grant<&DataManager::TryOwnEssenceHuntTicket>,
                                  .balance = &BalanceIn<&PlayerData::EssenceHuntSaveData>,
                                  .changed = &GameEvents::OnEssenceHuntTicketChange});

static const Tickets bossRaidTickets({.key = "BossRaidTicket",
                                      .word = "boss_raid_ticket",
                                      .terms = &Terms<&ConfigHolder::GetBossRaidTicketConfig>,
                                      .grant = &Grant<&DataManager::TryOwnBossRaidTicket>,
                                      .balance = &BalanceIn<&PlayerData::BossRaidData>,
                                      .changed = &GameEvents::OnBossRaidTicketChange});

static const Tickets arenaTickets({.key = "ArenaTicket",
                                   .word = "arena_ticket",
                                   .terms = &Terms<&ConfigHolder::GetArenaTicketConfig>,
                                   .grant = &Grant<&DataManager::TryOwnArenaTicket>,
                                   .usualCost = 50,
                                   .balance = &BalanceIn<&PlayerData::ArenaSaveData>,
                                   .changed = &GameEvents::OnArenaTicketChange,
                                   .usualFill = 5});

static const Tickets diggingShovels({.key = "DiggingShovel",
                                     .word = "digging_shovel",
                                     .terms = &Terms<&ConfigHolder::GetDiggingShovelConfig>,
                                     .grant = [](int count, const std::string&) {
                                       DataManager::AddDiggingShovel(count);
                                     }});

static const Tickets teleportTickets({.key = "Teleport",
                                      .word = "teleport",
                                      .terms = &TeleportTerms,
                                      .grant = &Grant<&DataManager::TryOwnTeleportTicket>});

static const DailyCounter petSummonsByAd("PetGacha_Ads");

// ---- what all kinds have under the same names ----

#define SOLD_IN_BUNDLES(Name, tickets)                                                                      \
  bool DataManager::Buy##Name##WithGemX5() { return tickets.BuyBundle(Bundle::X5); }                        \
  bool DataManager::Buy##Name##WithGemX10() { return tickets.BuyBundle(Bundle::X10); }                      \
  int DataManager::Get##Name##PurchaseDayCountX5() { return tickets.BundlesToday(Bundle::X5); }             \
  int DataManager::Get##Name##PurchaseDayCountX10() { return tickets.BundlesToday(Bundle::X10); }           \
  int DataManager::Get##Name##DailyPurchaseRemainingX5() { return tickets.BundlesRemaining(Bundle::X5); }   \
  int DataManager::Get##Name##DailyPurchaseRemainingX10() { return tickets.BundlesRemaining(Bundle::X10); } \
  void DataManager::Increment##Name##PurchaseDayCountX5() { tickets.CountBundle(Bundle::X5); }              \
  void DataManager::Increment##Name##PurchaseDayCountX10() { tickets.CountBundle(Bundle::X10); }

#define GIVEN_FOR_ADS(Name, tickets)                                       \
  int DataManager::Get##Name##GemCost() { return tickets.GemCost(); }      \
  int DataManager::Get##Name##AdsDayCount() { return tickets.AdsToday(); } \
  void DataManager::Increment##Name##AdsDayCount() { tickets.CountAd(); }  \
  const Name##Config* DataManager::Get##Name##Config() { return Config().Get##Name##Config(); }

#define OPENS_A_MODE(Mode, tickets)                                                     \
  int DataManager::Get##Mode##Tickets() { return tickets.Count(); }                     \
  void DataManager::Set##Mode##Tickets(int count) { tickets.Set(count); }               \
  void DataManager::Add##Mode##Tickets(int count) { tickets.Add(count); }               \
  bool DataManager::TryReset##Mode##TicketsDaily() { return tickets.FillOncePerDay(); } \
  int DataManager::GetDaily##Mode##TicketMax() { return tickets.DailyFill(); }          \
  bool DataManager::Has##Mode##TicketBundlePurchaseAvailable() {                        \
    return tickets.AdsRemaining() || tickets.HasBundles();                              \
  }

SOLD_IN_BUNDLES(TowerTicket, towerTickets)
SOLD_IN_BUNDLES(EssenceHuntTicket, essenceHuntTickets)
SOLD_IN_BUNDLES(BossRaidTicket, bossRaidTickets)
SOLD_IN_BUNDLES(ArenaTicket, arenaTickets)
SOLD_IN_BUNDLES(DiggingShovel, diggingShovels)
SOLD_IN_BUNDLES(Teleport, teleportTickets)

GIVEN_FOR_ADS(TowerTicket, towerTickets)
GIVEN_FOR_ADS(EssenceHuntTicket, essenceHuntTickets)
GIVEN_FOR_ADS(BossRaidTicket, bossRaidTickets)
GIVEN_FOR_ADS(ArenaTicket, arenaTickets)
GIVEN_FOR_ADS(DiggingShovel, diggingShovels)

OPENS_A_MODE(Tower, towerTickets)
OPENS_A_MODE(EssenceHunt, essenceHuntTickets)
OPENS_A_MODE(BossRaid, bossRaidTickets)
OPENS_A_MODE(Arena, arenaTickets)

// ---- what has names of its own ----

bool DataManager::ConsumeTowerTicket(int count) { return towerTickets.Consume(count); }
bool DataManager::ConsumeEssenceHuntTickets(int count) { return essenceHuntTickets.Consume(count); }
bool DataManager::ConsumeBossRaidTickets(int count) { return bossRaidTickets.Consume(count, &StartBossRaidSession); }
bool DataManager::ConsumeArenaTickets(int count) { return arenaTickets.Consume(count); }
bool DataManager::HasEnoughArenaTickets(int count) { return count >= 0 && GetArenaTickets() >= count; }

bool DataManager::ClaimTowerTicketByAds() { return towerTickets.ClaimByAd(); }
bool DataManager::ClaimEssenceHuntTicketByAds() { return essenceHuntTickets.ClaimByAd(); }
bool DataManager::ClaimBossRaidTicketAdsReward() { return bossRaidTickets.ClaimByAd(); }
bool DataManager::ClaimArenaTicketAdsReward() { return arenaTickets.ClaimByAd(); }
bool DataManager::ClaimDiggingShovelByAds() { return diggingShovels.ClaimByAd(); }

int DataManager::GetTowerTicketDailyAdsRemaining() { return towerTickets.AdsRemaining(); }
int DataManager::GetEssenceHuntTicketDailyAdsRemaining() { return essenceHuntTickets.AdsRemaining(); }
int DataManager::GetBossRaidTicketAdsRemaining() { return bossRaidTickets.AdsRemaining(); }
int DataManager::GetArenaTicketAdsRemaining() { return arenaTickets.AdsRemaining(); }
int DataManager::GetDiggingShovelDailyAdsRemaining() { return diggingShovels.AdsRemaining(); }

int DataManager::GetTeleportGemCostX10() { return teleportTickets.BundleCost(Bundle::X10); }
float DataManager::GetSaleX10TeleTicket() { return TeleportTerms().value_or(TicketTerms{}).discount; }
bool DataManager::HasTeleportBundlePurchaseAvailable() { return teleportTickets.HasBundles(); }

// ---- summoning pets for ads ----

int DataManager::GetPetGachaAdsDayCount() { return petSummonsByAd.Today(); }
void DataManager::IncrementPetGachaAdsDayCount() { petSummonsByAd.Increment(); }

int DataManager::GetPetGachaDailyAdsRemaining() {
  return petSummonsByAd.Remaining(Config().GetMaxAdsRewardGachaConfig());
}

bool DataManager::ClaimPetGachaByAds() {
  if (!PlayerData || GetPetGachaDailyAdsRemaining() == 0) return false;
  IncrementPetGachaAdsDayCount();
  return true;
}

// ---- digging shovels ----

int DataManager::GetDiggingShovelRewardCountPerAds() {
  return Terms<&ConfigHolder::GetDiggingShovelConfig>().value_or(TicketTerms{}).perAd;
}

int DataManager::GetRemainingDiggingShovelCount() { return GetDiggingShovelCount(); }

bool DataManager::ConsumeDiggingShovel(int count) {
  if (count < 1 || GetDiggingShovelCount() < count) return false;
  const int remaining = PlayerData->RelicSaveData->DiggingShovelRemaining -= count;
  SaveData();
  GameEvents::OnDiggingShovelCountChanged(remaining);
  GameEvents::OnDigTreasure(count);
  return true;
}

void DataManager::SetDiggingShovelCount(int count) {
  if (!PlayerData || count < 0) return;
  Present(PlayerData->RelicSaveData).DiggingShovelRemaining = count;
  SaveData();
  GameEvents::OnDiggingShovelCountChanged(count);
}

}  // namespace game

// The kinds of tickets: where each has its prices, limits and balance.
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "config/records/boss_raid.h"
#include "config/records/combat.h"
#include "config/records/essence_hunt.h"
#include "config/records/relics.h"
#include "config/records/tower.h"
#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// Makes one function for each configuration getter, all with the same signature, so that the table
// below can hold them as plain pointers. The configuration is read at each call, so the table can
// be built before it is loaded.
template <auto Get>
std::optional<TicketTerms> Terms() {
  const auto* config = (Config().*Get)();
  // An empty answer means that there is no configuration, which differs from terms full of zeros.
  if (!config) return {};
  TicketTerms terms{.gemCost = config->GemCostPerTicket,
                    .adsLimit = config->MaxRewardAdsPerDay,
                    .limitX5 = config->MaxRewardBuyGemX5PerDay,
                    .limitX10 = config->MaxRewardBuyGemX10PerDay};
  // Decided at compile time by whether the record has the field. The two names mean the same term;
  // a record with neither keeps the default of TicketTerms.
  if constexpr (requires { config->MaxCountPerDay; }) terms.dailyFill = config->MaxCountPerDay;
  if constexpr (requires { config->MaxTicketFreePerDay; }) terms.dailyFill = config->MaxTicketFreePerDay;
  // An ad brings at least one: 0 or a negative number becomes 1, while 3 stays 3.
  if constexpr (requires { config->RewardCountPerAds; }) terms.perAd = std::max(config->RewardCountPerAds, 1);
  return terms;
}

// Teleports have no record of their own but a part of the combat one, with other field names, so
// Terms can't serve them. Only here are the discount and the switch for selling set.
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

// Answers with pointers into the live save record, so a change through them is a change of the
// save. Don't keep them once PlayerData or the record may have been replaced.
template <auto Record>
TicketBalance BalanceIn(bool isMade) {
  // PlayerData is followed without a test, so the caller has to know that it is there. The
  // reference matters: a record made below must land in the save, not in a copy.
  auto& record = (*DataManager::PlayerData).*Record;
  // With isMade false a missing record gives an empty balance and stays missing; with true,
  // Present makes it.
  if (!record && !isMade) return {};
  auto& mode = Present(record);
  TicketBalance balance{&mode.Tickets, &mode.LastTicketResetDayIndex};
  // Only for modes whose record counts repeated sweeps.
  if constexpr (requires { mode.RepeatSweepDailyUsed; }) balance.sweepsToday = &mode.RepeatSweepDailyUsed;
  return balance;
}

// Fits the TryOwn functions to the type of `.grant`, which returns nothing: whatever they answer
// is dropped here.
template <auto TryOwn>
void Grant(int count, const std::string& source) {
  TryOwn(count, source);
}

// An entry holds only texts and addresses. C++ wants designated fields in the order of their
// declaration, so keep it when adding one.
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

const Tickets bossRaidTickets({.key = "BossRaidTicket",
                               .word = "boss_raid_ticket",
                               .terms = &Terms<&ConfigHolder::GetBossRaidTicketConfig>,
                               .grant = &Grant<&DataManager::TryOwnBossRaidTicket>,
                               .balance = &BalanceIn<&PlayerData::BossRaidData>,
                               .changed = &GameEvents::OnBossRaidTicketChange});

const Tickets arenaTickets({.key = "ArenaTicket",
                            .word = "arena_ticket",
                            .terms = &Terms<&ConfigHolder::GetArenaTicketConfig>,
                            .grant = &Grant<&DataManager::TryOwnArenaTicket>,
                            .usualCost = 50,
                            .balance = &BalanceIn<&PlayerData::ArenaSaveData>,
                            .changed = &GameEvents::OnArenaTicketChange,
                            .usualFill = 5});

// AddDiggingShovel takes no source, so the lambda accepts it and lets it go. There is no
// `.balance` or `.changed`: shovels are kept in the relic record.
const Tickets diggingShovels({.key = "DiggingShovel",
                              .word = "digging_shovel",
                              .terms = &Terms<&ConfigHolder::GetDiggingShovelConfig>,
                              .grant = [](int count, const std::string&) { DataManager::AddDiggingShovel(count); }});

const Tickets teleportTickets({.key = "Teleport",
                               .word = "teleport",
                               .terms = &TeleportTerms,
                               .grant = &Grant<&DataManager::TryOwnTeleportTicket>,
                               .isGivenForAds = false});

}  // namespace

// The objects live as long as the program, so the pointer may be kept and is not to be deleted.
// Who passes a reward type that isn't fixed must test for null.
const Tickets* TicketsFor(RewardType type) {
  switch (type) {
    case RewardType::TowerTicket: return &towerTickets;
    case RewardType::EssenceHuntTicket: return &essenceHuntTickets;
    case RewardType::BossRaidTicket: return &bossRaidTickets;
    case RewardType::ArenaTicket: return &arenaTickets;
    case RewardType::DiggingShovel: return &diggingShovels;
    case RewardType::TeleportTicket: return &teleportTickets;
    default: return nullptr;
  }
}

}  // namespace game

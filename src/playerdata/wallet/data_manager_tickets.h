// Tickets that open the game modes, and what else is given out for ads and sold in bundles of 5 and 10 every day.
//
//   if (DataManager::GetTowerTickets() < 1) return OpenTicketShop();
//   if (DataManager::ConsumeTowerTicket(1)) EnterTower();
//
// A line has the same operation for each kind. What remains of a day is -1 where there is no limit. Who serves several
// kinds asks TicketsFor (wallet/tickets.h).
// Nothing in the game calls HasEnoughArenaTickets, TryResetTowerTicketsDaily, SetTowerTickets, AddTowerTickets,
// GetRemainingDiggingShovelCount, ClaimTowerTicketByAds, GetTowerTicketDailyAdsRemaining,
// GetDiggingShovelRewardCountPerAds, BuyTowerTicketWithGemX5, BuyTowerTicketWithGemX10,
// GetTowerTicketDailyPurchaseRemainingX5, GetTowerTicketDailyPurchaseRemainingX10, GetTowerTicketGemCost,
// HasTowerTicketBundlePurchaseAvailable, GetTowerTicketAdsDayCount, IncrementTowerTicketAdsDayCount,
// GetTowerTicketPurchaseDayCountX5, GetTowerTicketPurchaseDayCountX10, IncrementTowerTicketPurchaseDayCountX5 and
// IncrementTowerTicketPurchaseDayCountX10 yet.
#pragma once
#include "core/prelude.h"

namespace game {

struct ArenaTicketConfig;
struct BossRaidTicketConfig;
struct DiggingShovelConfig;
struct EssenceHuntTicketConfig;
struct TowerTicketConfig;

namespace DataManager {

// ---- tickets of the modes: filled up when they are first asked for on a day ----
int GetTowerTickets(), GetEssenceHuntTickets(), GetBossRaidTickets(), GetArenaTickets();
bool HasEnoughArenaTickets(int count);
bool TryResetTowerTicketsDaily(), TryResetEssenceHuntTicketsDaily(), TryResetBossRaidTicketsDaily(),
    TryResetArenaTicketsDaily();
int GetDailyTowerTicketMax(), GetDailyEssenceHuntTicketMax(), GetDailyBossRaidTicketMax(), GetDailyArenaTicketMax();

// False when there are fewer. Those of the boss raid begin a run, which is settled later (data_manager_boss_raid.h).
bool ConsumeTowerTicket(int count), ConsumeEssenceHuntTickets(int count), ConsumeBossRaidTickets(int count),
    ConsumeArenaTickets(int count);
void SetTowerTickets(int tickets), SetEssenceHuntTickets(int tickets), SetBossRaidTickets(int tickets),
    SetArenaTickets(int tickets);
void AddTowerTickets(int count), AddEssenceHuntTickets(int count), AddBossRaidTickets(int count),
    AddArenaTickets(int count);

// ---- shovels for the digging board: see also data_manager_currencies.h ----
int GetRemainingDiggingShovelCount();
bool ConsumeDiggingShovel(int count);
void SetDiggingShovelCount(int count);

// ---- for ads: call the claim once the ad was watched ----
bool ClaimTowerTicketByAds(), ClaimEssenceHuntTicketByAds(), ClaimBossRaidTicketAdsReward(),
    ClaimArenaTicketAdsReward(), ClaimDiggingShovelByAds();
bool ClaimPetGachaByAds();  // only counts it: the summoner then pulls for free
int GetTowerTicketDailyAdsRemaining(), GetEssenceHuntTicketDailyAdsRemaining(), GetBossRaidTicketAdsRemaining(),
    GetArenaTicketAdsRemaining(), GetDiggingShovelDailyAdsRemaining(), GetPetGachaDailyAdsRemaining();
int GetDiggingShovelRewardCountPerAds();

// ---- for gems ----
bool BuyTowerTicketWithGemX5(), BuyEssenceHuntTicketWithGemX5(), BuyBossRaidTicketWithGemX5(),
    BuyArenaTicketWithGemX5(), BuyDiggingShovelWithGemX5(), BuyTeleportWithGemX5();
bool BuyTowerTicketWithGemX10(), BuyEssenceHuntTicketWithGemX10(), BuyBossRaidTicketWithGemX10(),
    BuyArenaTicketWithGemX10(), BuyDiggingShovelWithGemX10(), BuyTeleportWithGemX10();
int GetTowerTicketDailyPurchaseRemainingX5(), GetEssenceHuntTicketDailyPurchaseRemainingX5(),
    GetBossRaidTicketDailyPurchaseRemainingX5(), GetArenaTicketDailyPurchaseRemainingX5(),
    GetDiggingShovelDailyPurchaseRemainingX5(), GetTeleportDailyPurchaseRemainingX5();
int GetTowerTicketDailyPurchaseRemainingX10(), GetEssenceHuntTicketDailyPurchaseRemainingX10(),
    GetBossRaidTicketDailyPurchaseRemainingX10(), GetArenaTicketDailyPurchaseRemainingX10(),
    GetDiggingShovelDailyPurchaseRemainingX10(), GetTeleportDailyPurchaseRemainingX10();

// Of one; a bundle costs that times its size. Those of teleports: see data_manager_teleports.h.
int GetTowerTicketGemCost(), GetEssenceHuntTicketGemCost(), GetBossRaidTicketGemCost(), GetArenaTicketGemCost(),
    GetDiggingShovelGemCost();

// Whether the player can get any more today, for an ad or for gems.
bool HasTowerTicketBundlePurchaseAvailable(), HasEssenceHuntTicketBundlePurchaseAvailable(),
    HasBossRaidTicketBundlePurchaseAvailable(), HasArenaTicketBundlePurchaseAvailable(),
    HasTeleportBundlePurchaseAvailable();

// ---- what was claimed and bought today, on this device. The operations above count it ----
int GetTowerTicketAdsDayCount(), GetEssenceHuntTicketAdsDayCount(), GetBossRaidTicketAdsDayCount(),
    GetArenaTicketAdsDayCount(), GetDiggingShovelAdsDayCount(), GetPetGachaAdsDayCount();
void IncrementTowerTicketAdsDayCount(), IncrementEssenceHuntTicketAdsDayCount(), IncrementBossRaidTicketAdsDayCount(),
    IncrementArenaTicketAdsDayCount(), IncrementDiggingShovelAdsDayCount(), IncrementPetGachaAdsDayCount();
int GetTowerTicketPurchaseDayCountX5(), GetEssenceHuntTicketPurchaseDayCountX5(), GetBossRaidTicketPurchaseDayCountX5(),
    GetArenaTicketPurchaseDayCountX5(), GetDiggingShovelPurchaseDayCountX5(), GetTeleportPurchaseDayCountX5();
int GetTowerTicketPurchaseDayCountX10(), GetEssenceHuntTicketPurchaseDayCountX10(),
    GetBossRaidTicketPurchaseDayCountX10(), GetArenaTicketPurchaseDayCountX10(), GetDiggingShovelPurchaseDayCountX10(),
    GetTeleportPurchaseDayCountX10();
void IncrementTowerTicketPurchaseDayCountX5(), IncrementEssenceHuntTicketPurchaseDayCountX5(),
    IncrementBossRaidTicketPurchaseDayCountX5(), IncrementArenaTicketPurchaseDayCountX5(),
    IncrementDiggingShovelPurchaseDayCountX5(), IncrementTeleportPurchaseDayCountX5();
void IncrementTowerTicketPurchaseDayCountX10(), IncrementEssenceHuntTicketPurchaseDayCountX10(),
    IncrementBossRaidTicketPurchaseDayCountX10(), IncrementArenaTicketPurchaseDayCountX10(),
    IncrementDiggingShovelPurchaseDayCountX10(), IncrementTeleportPurchaseDayCountX10();

// ---- the configuration; none when there is none ----
const game::TowerTicketConfig* GetTowerTicketConfig();
const game::EssenceHuntTicketConfig* GetEssenceHuntTicketConfig();
const game::BossRaidTicketConfig* GetBossRaidTicketConfig();
const game::ArenaTicketConfig* GetArenaTicketConfig();
const game::DiggingShovelConfig* GetDiggingShovelConfig();

}  // namespace DataManager
}  // namespace game

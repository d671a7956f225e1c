/*
 * Records opened teleport biomes and the use of free and purchased teleports in PlayerData, and
 * looks up prices in the config. The functions that change something save at once, and the
 * remaining counts are worked out from the saved ones on each call. Without PlayerData nothing is
 * open and nothing remains, while totals and gem costs fall back to fixed numbers if their config
 * is missing.
 */
#include "playerdata/data_manager_teleports.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/combat.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/tickets.h"
#include "save/records/player_data.h"
#include "world/teleports/teleport_manager.h"

namespace game {

void DataManager::ActivateTeleportBiome(int biomeId) {
  // Stops unless AddOnce reports a change, so opening a biome again neither saves nor bothers the
  // TeleportManager.
  if (!PlayerData || !AddOnce(PlayerData->TeleportActivedBiomes, biomeId)) return;
  SaveData();
  if (const auto teleports = TeleportManager::Instance()) teleports->ActiveTeleportContainer();
}

bool DataManager::IsTeleportBiomeActivated(int biomeId) {
  return PlayerData && Contains(PlayerData->TeleportActivedBiomes, biomeId);
}
bool DataManager::HasAnyTeleportActive() { return PlayerData && !PlayerData->TeleportActivedBiomes.empty(); }

bool DataManager::CanTeleport() { return true; }
// Takes neither a free use nor a ticket: ConsumeFreeTeleport and ConsumePurchasedTeleport do that.
void DataManager::ConsumeTeleport() { SaveData(); }
void DataManager::RecordTeleportSuccess() { SaveData(); }

int DataManager::GetFreeTeleportTotal() {
  const MapConfigData* maps = Config().GetMapConfigData();
  return maps ? maps->FreeTeleportCount : 10;
}
int DataManager::GetFreeTeleportRemaining() {
  // The save holds uses, not what is left, so a changed total takes effect at once. With a total
  // of 10, 4 uses leave 6, and 12 uses leave 0 rather than -2.
  return PlayerData ? std::max(GetFreeTeleportTotal() - PlayerData->TeleportFreeUsedCount, 0) : 0;
}
bool DataManager::HasFreeTeleportAvailable() { return GetFreeTeleportRemaining() > 0; }

void DataManager::ConsumeFreeTeleport() {
  if (!PlayerData) return;
  ++PlayerData->TeleportFreeUsedCount;
  SaveData();
}

int DataManager::GetPurchasedTeleportRemaining() {
  return PlayerData ? std::max(PlayerData->TeleportPurchasedCount, 0) : 0;
}
bool DataManager::HasPurchasedTeleportAvailable() { return GetPurchasedTeleportRemaining() > 0; }

void DataManager::ConsumePurchasedTeleport() {
  // Covers missing player data as well, because that counts as 0 tickets.
  if (!HasPurchasedTeleportAvailable()) return;
  // The old value is kept for tracking: with 3 tickets, 2 are saved and the event reports 3 before
  // and 2 after.
  const int before = PlayerData->TeleportPurchasedCount--;
  TrackingService::TrackSpendVirtualCurrency("teleport_ticket", 1, before, before - 1,
                                             GameConstant::ECONOMY_SOURCE_TELEPORT_USE);
  SaveData();
  GameEvents::OnTeleportTicketChange();
}

const TeleportConfig* DataManager::GetTeleportConfig() {
  const CombatGlobalAttribute* combat = Config().GetCombatGlobalAttribute();
  // Points into the config record, so the caller doesn't own it.
  return combat ? &combat->TeleportConfig : nullptr;
}
int DataManager::GetTeleportGemCost() {
  const game::TeleportConfig* config = GetTeleportConfig();
  return config ? config->GemCostPerTeleport : 5;
}
// The price of ten comes from the ticket's X10 bundle, not from GetTeleportGemCost.
int DataManager::GetTeleportGemCostX10() { return TicketsFor(RewardType::TeleportTicket)->BundleCost(Bundle::X10); }
float DataManager::GetSaleX10TeleTicket() { return TicketsFor(RewardType::TeleportTicket)->Discount(); }

}  // namespace game

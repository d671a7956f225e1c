// Teleport points that the player has opened, and tickets for them. Teleporting itself is free and without limit.
// Nothing in the game calls CanTeleport, HasFreeTeleportAvailable, ConsumeFreeTeleport, ConsumePurchasedTeleport,
// GetTeleportGemCost and GetSaleX10TeleTicket yet.
#pragma once
#include "core/prelude.h"

namespace game {

struct TeleportConfig;

namespace DataManager {

void ActivateTeleportBiome(int biomeId);
bool IsTeleportBiomeActivated(int biomeId);
bool HasAnyTeleportActive();

bool CanTeleport();
void ConsumeTeleport();        // before the player is moved
void RecordTeleportSuccess();  // after it

// ---- the free allowance and tickets: shown, but not needed ----
int GetFreeTeleportTotal();
int GetFreeTeleportRemaining();
bool HasFreeTeleportAvailable();
void ConsumeFreeTeleport();
int GetPurchasedTeleportRemaining();
bool HasPurchasedTeleportAvailable();
void ConsumePurchasedTeleport();

const game::TeleportConfig* GetTeleportConfig();  // none when there is none
int GetTeleportGemCost();                         // of one ticket, and five times that for five
int GetTeleportGemCostX10();                      // of ten: with a discount
float GetSaleX10TeleTicket();                     // the share taken off

}  // namespace DataManager
}  // namespace game

// Teleport points that the player has opened, and tickets for them. Teleporting itself is free and without limit.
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
int GetTeleportGemCost();                         // of one ticket

}  // namespace DataManager
}  // namespace game

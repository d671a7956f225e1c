/*
 * Hands purchases found in the ads record over to PurchasedProductIds, overwriting its contents.
 */
#include "save/records/player_data.h"

namespace game {

void MoveFormerMembers(PlayerData& player) {
  if (!player.AdsData || player.AdsData->FormerPurchases.IsAbsent()) return;
  player.PurchasedProductIds = std::exchange(player.AdsData->FormerPurchases, {});
}

}  // namespace game

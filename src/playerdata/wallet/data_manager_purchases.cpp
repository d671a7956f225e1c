#include "playerdata/wallet/data_manager_purchases.h"

#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {

void DataManager::RecordPurchase(const std::string& productId) {
  if (!PlayerData || productId.empty()) return;
  AddOnce(PlayerData->PurchasedProductIds, productId);
  SaveData();
  GameEvents::OnNoForceAdsOfferStateChanged();  // he needs none any more
}

bool DataManager::PlayerHasPurchasedAnyProduct() { return PlayerData && !PlayerData->PurchasedProductIds.empty(); }

}  // namespace game

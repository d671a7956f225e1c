#include "playerdata/wallet/data_manager_purchases.h"

#include <algorithm>

#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {

void DataManager::RecordPurchase(const std::string& productId) {
  if (!PlayerData || productId.empty()) return;
  if (!PlayerData->AdsData) PlayerData->AdsData = AdsPlayerData{};
  auto& products = PlayerData->AdsData->PurchasedProductIds;
  if (std::ranges::find(products, productId) == products.end()) products.push_back(productId);
  SaveData();
  GameEvents::OnNoForceAdsOfferStateChanged();  // he needs none any more
}

bool DataManager::PlayerHasPurchasedAnyProduct() {
  return PlayerData && PlayerData->AdsData && !PlayerData->AdsData->PurchasedProductIds.empty();
}

}  // namespace game

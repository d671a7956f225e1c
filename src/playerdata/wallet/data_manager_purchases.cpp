#include "playerdata/wallet/data_manager_purchases.h"

#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/check_sums.h"
#include "save/records/player_data.h"

namespace game {

// Other players can read the record: it has nothing by which a store would know a purchase.
static int64_t MarkOf(const std::string& transactionId) { return static_cast<int64_t>(CheckSumOf(transactionId)); }

void DataManager::RecordPurchase(const std::string& productId) {
  if (!PlayerData || productId.empty()) return;
  AddOnce(PlayerData->PurchasedProductIds, productId);
  SaveData();
  GameEvents::OnNoForceAdsOfferStateChanged();  // he needs none any more
}

bool DataManager::PlayerHasPurchasedAnyProduct() { return PlayerData && !PlayerData->PurchasedProductIds.empty(); }
bool DataManager::HasPurchased(const std::string& productId) {
  return PlayerData && Contains(PlayerData->PurchasedProductIds, productId);
}

bool DataManager::TryMarkPurchaseGranted(const std::string& transactionId) {
  return PlayerData && AddOnce(PlayerData->GrantedPurchases, MarkOf(transactionId));
}
bool DataManager::IsPurchaseGranted(const std::string& transactionId) {
  return PlayerData && Contains(PlayerData->GrantedPurchases, MarkOf(transactionId));
}

}  // namespace game

// What the player has bought for money. Whoever bought anything sees no adverts but those that he asks for.
#pragma once
#include <string>

namespace game::DataManager {

void RecordPurchase(const std::string& productId);  // for the store's side: saves it
bool PlayerHasPurchasedAnyProduct();
bool HasPurchased(const std::string& productId);

// False when it was granted before. The rewards belong into the same turn, and whoever grants them saves both.
bool TryMarkPurchaseGranted(const std::string& transactionId);
bool IsPurchaseGranted(const std::string& transactionId);

}  // namespace game::DataManager

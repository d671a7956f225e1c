// What the player has bought for money. Whoever bought anything sees no adverts but those that he asks for.
#pragma once
#include <string>

namespace game::DataManager {

void RecordPurchase(const std::string& productId);  // for the store's side: saves it
bool PlayerHasPurchasedAnyProduct();

}  // namespace game::DataManager

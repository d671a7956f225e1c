// What analytics hear of products that cost money.
#pragma once
#include <string>

namespace game {

// A screen with products was opened.
struct IAPShowTrackingData {
  std::string IapSessionId, Placement, TriggerType, ShowType;
  std::string ProductIds;  // with commas between them
  std::string Feature, FeatureIapId, FeatureIapIdKey, FeatureIapIdValue;
};

// The player did something there.
struct IAPActionTrackingData : IAPShowTrackingData {
  std::string Action;
};

// How a purchase ended.
struct IAPTrackingData {
  std::string IapSessionId;
  std::string RegionPrice;    // the currency's code
  double LocalizedPrice = 0;  // in that currency
  double RealPrice = 0;       // as the product is listed
  double NetIAPValue = 0;     // the share that the game keeps
  std::string ProductId, TransactionId;
  std::string PurchaseToken;  // with which the store proves it: never in an event
  int Quantity = 0;
  int RenewSubscriptionNumber = -1;  // -1: it renews nothing
  std::string Feature, FeatureIapId, FeatureIapIdKey, FeatureIapIdValue;
};

}  // namespace game

// While a screen with products for money is open, it has a session: who buys there is told to have bought there.
//
//   session_ = IapTrackingSessionService::BeginSession({.Placement = "shop", .TriggerType = "click", .ShowType = "shop"},
//                                                      productIds);
//   std::string sessionId;
//   IapTrackingSessionService::TryTrackBuy(productId, sessionId);     // the purchase carries it along
//   IapTrackingSessionService::EndSession(session_);
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "analytics/iap_tracking_data.h"

namespace game {

struct IapTrackingContext {
  IAPShowTrackingData Show;
  std::vector<std::string> ProductIdList;  // each once
};

class IapTrackingSessionService {
 public:
  using Context = std::shared_ptr<const IapTrackingContext>;

  // `show` says where and why. None without products.
  static Context BeginSession(IAPShowTrackingData show, const std::vector<std::string>& productIds);
  // The player wants to buy it. False when no open screen shows it; of several the latest counts.
  static bool TryTrackBuy(const std::string& productId, std::string& iapSessionId);
  static void EndSession(const Context& context);
};

}  // namespace game

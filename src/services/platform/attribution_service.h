// What the game asks of a service that knows which advertisement brought a player here.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "config/assets/service_assets.h"

namespace game {

struct AdImpressionData;

struct Attribution {
  std::string Network, Campaign, AdGroup, Creative;
  std::string TrackerToken, TrackerName;
  std::string InstallReferrer, CostType, CostCurrency;
  std::optional<double> CostAmount;
};

struct AttributionEvent {
  std::string Token;  // the service's name for it
  double Revenue = 0;
  std::string Currency, ProductId, TransactionId, PurchaseToken;  // of purchases
};

class AttributionService {
 public:
  virtual ~AttributionService() = default;

  struct Setup {
    std::string AppToken;  // never logged
    bool IsProduction = false;
    AttributionLogLevel LogLevel{};
    bool SendsInBackground = false;  // while the app is there
    std::function<void(bool isOk)> OnSession;
    std::function<void(const std::string& id)> OnDeviceId;  // its own name for this device, once it has one
    std::function<void(const Attribution&)> OnAttribution;  // whenever it learns more
    // Where an advertisement leads who had to install the game first.
    std::function<void(const std::string& link)> OnDeferredDeeplink;
  };
  virtual void Begin(const Setup& setup) = 0;  // again after a session that failed
  virtual void TrackEvent(const AttributionEvent& event) = 0;
  virtual void TrackAdRevenue(const AdImpressionData& advert) = 0;
};

}  // namespace game

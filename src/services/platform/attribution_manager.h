// The one way to the attribution service. It starts once adverts are ready (service_manager.h).
#pragma once
#include <optional>
#include <string>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "services/platform/attribution_service.h"

namespace game {

class AttributionManager : public MonoSingleton<AttributionManager> {
 public:
  static const std::string& CAMPAIGN();  // that brought the player: empty until this run has learned it
  static bool HasService();

  void InitAttributionApp();
  bool IsInitialized() const { return isInitialized_; }
  Event<const Attribution&> OnAttributionChanged;
  Event<const std::string&> OnDeferredDeeplinkReceived;  // the game has no place yet that a link could name

  // False when nobody takes them. In production nothing is told of developers.
  static bool TrackEvent(const AttributionEvent& event);
  static void TrackPurchaseRevenue(double price, const std::string& currency, const std::string& productId,
                                   const std::string& transactionId, const std::string& purchaseToken);
  static void OnAdImpression(const AdImpressionData& advert);

  DESCRIBE(AttributionManager)

 protected:
  void OnInstanceCreated() override;

 private:
  void OnSession(bool isOk);
  void Learn(const Attribution& attribution);

  int starts_ = 0;
  bool isInitialized_ = false;
};

}  // namespace game

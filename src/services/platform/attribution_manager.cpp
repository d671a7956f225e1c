/*
 * Starts the attribution service, passes events and revenue on to it, and spreads what it learns
 * about where the player came from. Events, purchases and advert revenue go through Tell, which
 * decides whether the service may hear of them and catches what it throws. Answers come back
 * through the callbacks set up in InitAttributionApp. OnSession says whether a start worked, and a
 * failed one leads back to InitAttributionApp until the starts are used up.
 */
#include "services/platform/attribution_manager.h"

#include "analytics/attribution_tracking_provider.h"
#include "analytics/tracking_event.h"
#include "config/assets/service_assets.h"
#include "config/config_holder.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "services/platform/cloud_services_manager.h"
#include "services/platform/outside_services.h"

COMPONENT(game::AttributionManager)

namespace game {
namespace {

PerRun<std::string> campaign;

AttributionService* Service() { return OutsideServices::Now().Attribution.get(); }

// Without a config this is false, and then Tell doesn't ask whether tracking is blocked.
bool IsProduction() {
  const auto& config = Config().AttributionConfigSO;
  return config && config->Environment() == AttributionEnvironment::Production;
}

// False when there is nobody to tell, or he must not know.
template <class Call>
bool Tell(Call call) {
  AttributionService* const service = Service();
  if (!service || (IsProduction() && TrackingPolicyService::IsTrackingBlocked())) return false;
  try {
    call(*service);
    return true;
  } catch (...) {
    Log::Exception("[AttributionManager] the attribution service failed");
    return false;
  }
}

}  // namespace

const std::string& AttributionManager::CAMPAIGN() { return *campaign; }
bool AttributionManager::HasService() { return Service() != nullptr; }

void AttributionManager::OnInstanceCreated() {
  // Without a service no provider is added, so tracking has nothing to pass on to here.
  if (HasService()) TrackingService::AddProvider(std::make_shared<AttributionTrackingProvider>());
}

void AttributionManager::InitAttributionApp() {
  constexpr int MostStarts = 4;
  // The service may call long after this method has returned, so the callbacks that need the
  // manager test self first.
  const Ref<AttributionManager> self(this);
  const auto& config = Config().AttributionConfigSO;
  const AttributionService::Setup setup{.AppToken = Deployment::Get("AttributionAppToken"),
                                        .IsProduction = IsProduction(),
                                        .LogLevel = config ? config->LogLevel() : AttributionLogLevel::Verbose,
                                        .SendsInBackground = true,
                                        .OnSession =
                                            [self](bool isOk) {
                                              if (self) self->OnSession(isOk);
                                            },
                                        .OnDeviceId = &CloudServicesManager::OnAttributionDeviceId,
                                        .OnAttribution =
                                            [self](const Attribution& attribution) {
                                              if (self) self->Learn(attribution);
                                            },
                                        .OnDeferredDeeplink =
                                            [self](const std::string& link) {
                                              if (self) self->OnDeferredDeeplinkReceived(link);
                                            }};
  // The first Begin that doesn't throw leaves the loop. The count is a member, so exceptions and
  // failed sessions share the four starts: after one exception and one failed session, two are
  // left.
  while (Service() && starts_ < MostStarts) {
    ++starts_;
    try {
      return Service()->Begin(setup);
    } catch (...) {
      Log::Exception("[AttributionManager] the attribution service didn't start");
    }
  }
}

// A failed session starts the service again at once, as long as starts are left.
void AttributionManager::OnSession(bool isOk) {
  isInitialized_ = isOk;
  if (!isOk) InitAttributionApp();
}

void AttributionManager::Learn(const Attribution& attribution) {
  *campaign = attribution.Campaign.empty() ? "Unknown" : attribution.Campaign;
  // Raised after the campaign is stored, so a listener that reads CAMPAIGN() gets the new one.
  OnAttributionChanged(attribution);
}

// ---- what it is told ----

bool AttributionManager::TrackEvent(const AttributionEvent& event) {
  return Tell([&](AttributionService& service) { service.TrackEvent(event); });
}

void AttributionManager::TrackPurchaseRevenue(double price, const std::string& currency, const std::string& productId,
                                              const std::string& transactionId, const std::string& purchaseToken) {
  const std::string token = Deployment::Get("AttributionPurchaseToken");
  // A deployment without this token sends no purchases to the service.
  if (token.empty()) return;
  TrackEvent({.Token = token,
              .Revenue = price,
              .Currency = currency,
              .ProductId = productId,
              .TransactionId = transactionId,
              .PurchaseToken = purchaseToken});
}

void AttributionManager::OnAdImpression(const AdImpressionData& advert) {
  Tell([&](AttributionService& service) { service.TrackAdRevenue(advert); });
}

}  // namespace game

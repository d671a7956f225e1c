/*
 * Wires the services together once at start and then only passes messages on. Advert events go
 * straight to static tracking methods, while the adverts' initialization starts attribution. An
 * attribution result is put into held_ first and handed to the cloud service from
 * OnCloudInitialized, which runs on the cloud's own event or directly when the cloud is available
 * already. So the two may come in either order.
 */
#include "services/platform/service_manager.h"

#include "analytics/tracking_service.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "services/adverts/ad_manager.h"
#include "services/platform/attribution_manager.h"
#include "services/platform/cloud_services_manager.h"
#include "services/platform/outside_services.h"
#include "services/purchases.h"

COMPONENT(game::ServiceManager)

namespace game {

void ServiceManager::OnStarted() {
  if (const auto cloud = CloudServicesManager::Instance())
    cloud->OnCloudInitialized.Add(this, &ServiceManager::OnCloudInitialized);
  if (const auto attribution = AttributionManager::Instance())
    attribution->OnAttributionChanged.Add(this, &ServiceManager::OnAttributionChanged);

  BaseAdManager& adverts = AdmobManager::Instance();  // which outlives this manager
  adverts.OnAdImpression.Assign(&TrackingService::TrackAdImpression);
  adverts.OnAdDisplay.Assign(&TrackingService::TrackAdDisplay);
  adverts.OnAdDisplayTrigger.Assign(&TrackingService::TrackAdDisplayTrigger);
  adverts.OnAdDisplayFailed.Assign(&TrackingService::TrackAdDisplayFailed);
  adverts.OnBackgroundAdImpression.Assign(&TrackingService::TrackBackgroundAdImpression);
  adverts.OnAdInitialized.Add(this, &ServiceManager::OnAdInitialized);
  // Adverts may have been ready before the handler was added; then it is called here, as that
  // event has passed.
  if (adverts.IsInitialized) OnAdInitialized();

  StartSocialService();
  Purchases::Begin();
}

void ServiceManager::StartSocialService() {
  const auto& social = OutsideServices::Now().Social;
  // The game's time stands still while the social service reports the game as hidden.
  if (social) social->Initialize([](bool isGameShown) { Time::SetScale(isGameShown ? 1 : 0); });
}

void ServiceManager::OnAdInitialized() {
  if (const auto attribution = AttributionManager::Instance()) attribution->InitAttributionApp();
}

void ServiceManager::OnAttributionChanged(const Attribution& attribution) {
  // A newer result replaces one that still waits.
  held_ = attribution;
  if (CloudServicesManager::CloudAvailable()) OnCloudInitialized();
}

void ServiceManager::OnCloudInitialized() {
  const auto cloud = CloudServicesManager::Instance();
  // Taking the value out of held_ keeps a second call from passing the same result on again.
  if (const auto attribution = std::exchange(held_, std::nullopt); attribution && cloud)
    cloud->OnAttributionChanged(*attribution);
}

}  // namespace game

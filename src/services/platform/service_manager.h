// Joins the services around the game: what adverts tell goes to analytics, the attribution service starts once adverts
// are ready, and what it learns waits until the cloud service is there.
#pragma once
#include <optional>

#include "core/mono_singleton.h"
#include "services/platform/attribution_service.h"

namespace game {

class ServiceManager : public MonoSingleton<ServiceManager> {
 public:
  void OnStarted() override;
  DESCRIBE(ServiceManager)

 private:
  void OnAdInitialized();
  void OnAttributionChanged(const Attribution& attribution);
  void OnCloudInitialized();
  void StartSocialService();

  std::optional<Attribution> held_;  // learned before the cloud service was there
};

}  // namespace game

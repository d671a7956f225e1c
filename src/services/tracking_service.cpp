/*
 * Keeps the providers in one list and passes each report to them in the order they were added.
 */
#include "services/tracking_service.h"

#include <vector>

#include "engine/base/per_run.h"

namespace game {

static PerRun<std::vector<std::shared_ptr<ITrackingProvider>>> providers;

void TrackingService::AddProvider(std::shared_ptr<ITrackingProvider> provider) {
  // Nothing is stored for latecomers: a provider hears only what is reported after it was added.
  providers->push_back(std::move(provider));
}

void TrackingService::TrackEventWithoutParam(const std::string& eventName) {
  if (eventName.empty()) return;
  for (const auto& provider : *providers) provider->TrackEventWithoutParam(eventName);
}

void TrackingService::SetUserProperty(const std::string& name, const std::string& value) {
  // Only the name is checked; an empty value still reaches the providers.
  if (name.empty()) return;
  for (const auto& provider : *providers) provider->SetUserProperty(name, value);
}

void TrackingService::TryTrackAttributionLifetimeMilestones() {
  for (const auto& provider : *providers) provider->TryTrackLifetimeMilestones();
}

}  // namespace game

/*
 * Builds an event by chained calls and sends it under its name, unless tracking is blocked.
 */
#include "analytics/tracking_event.h"

#include <cmath>

#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "services/platform/cloud_services_manager.h"

namespace game {

TrackingEvent::TrackingEvent(std::string eventName) : EventName(std::move(eventName)) {
  constexpr size_t Usual = 8;
  Parameters.reserve(Usual);
}

TrackingEvent& TrackingEvent::Add(std::string name, std::variant<std::string, int64_t, double> value) {
  Parameters.push_back({std::move(name), std::move(value)});
  return *this;
}
// An empty text adds no parameter at all.
TrackingEvent& TrackingEvent::AddParameter(std::string name, std::string text) {
  return text.empty() ? *this : Add(std::move(name), std::move(text));
}
// Rounds again in double, since a float can't hold most thousandths exactly: 1.235f widens to
// about 1.23500001 and comes out as 1.235.
TrackingEvent& TrackingEvent::AddStats(const std::vector<CachedFloatParameter>& stats) {
  for (const CachedFloatParameter& stat : stats)
    if (!stat.Name.empty()) AddParameter(stat.Name, std::nearbyint(double{stat.Value} * 1000) / 1000);
  return *this;
}

// An event without parameters is sent with its own name as the single one.
AnalyticsParameters TrackingEvent::GetCloudParameters() const {
  return Parameters.empty() ? AnalyticsParameters{{"event_name", EventName}} : Parameters;
}

void TrackingEvent::TrackEventCloud() {
  if (!TrackingPolicyService::IsTrackingBlocked()) CloudServicesManager::CloudLogEvent(EventName, GetCloudParameters());
}

// Before PlayerData exists, nothing is blocked.
bool TrackingPolicyService::IsTrackingBlocked() { return DataManager::PlayerData && DataManager::PlayerData->IsNative; }

}  // namespace game

// The one way to the cloud service. It may take a while until a device has it: events wait for that, in their order, and
// of user properties the last values. Where there is no such service nothing is kept.
#pragma once
#include <map>
#include <string>

#include "analytics/tracking_event.h"
#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/task.h"
#include "services/platform/remote_values.h"

namespace game {

struct Attribution;

class CloudServicesManager : public MonoSingleton<CloudServicesManager> {
 public:
  void StartInitCloudApp();
  static bool CloudAvailable();
  Event<> OnCloudInitialized;                 // once; who comes later asks CloudAvailable
  bool GetRemoteConfigValueComplete = false;  // the service's values have come in this run, and are stored

  static void CloudLogEvent(const std::string& name, const AnalyticsParameters& parameters);
  static void SetUserProperty(const std::string& name, const std::string& value);
  // An event as developers read it, a line for each parameter.
  static std::string LogTrackingEventPayload(const char* kind, const std::string& eventName,
                                             const AnalyticsParameters& parameters);
  // Logs it, and tells the makers, who would not know of a save that was lost.
  static void ReportFailure(const std::string& line);

  void TrackingFirstLogin();  // each start of the game
  static void SetHighestChapterBiomeNumUnlock();
  // Which campaign brought the player here.
  void OnAttributionChanged(const Attribution& attribution);
  // The same from a service that tells it in texts under names of its own: "media_source", "is_first_launch".
  using ConversionData = std::map<std::string, std::string, std::less<>>;
  static void OnConversionDataSuccess(const ConversionData& conversionData);
  static void OnAttributionDeviceId(const std::string& id);

  DESCRIBE(CloudServicesManager)

 protected:
  void OnInstanceCreated() override;

 private:
  Task<> InitCloudApp();
  void Begin();
  Task<> FetchRemoteValues();
};

}  // namespace game

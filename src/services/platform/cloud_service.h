// What the game asks of a service for analytics, crash reports, push messages and remote values.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "analytics/tracking_event.h"
#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

class CloudService {
 public:
  virtual ~CloudService() = default;

  // Whether this device has what it needs. Asked again every minute until it has; nothing else is called before.
  virtual Task<bool> CheckAvailable() = 0;
  // Collects from now on: events, and what the game died of. Also asks the player whether he wants messages.
  // `player` tells one from the other, in all runs on this device, and nothing else about him.
  virtual void Begin(const std::string& player) = 0;

  virtual void LogEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  // What went wrong without ending the game, for the crash reports. It names nobody.
  virtual void ReportFailure(const std::string& line) = 0;

  using Values = std::map<std::string, std::string>;
  virtual Task<std::optional<Values>> FetchRemoteValues() = 0;  // none: that failed
};

}  // namespace game

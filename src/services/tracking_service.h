// Reports for analytics. Each goes to every provider that the game has.
#pragma once
#include <memory>
#include <string>

#include "core/prelude.h"

namespace game {

struct ITrackingProvider {
  virtual ~ITrackingProvider() = default;
  virtual void TrackEventWithoutParam(const std::string& eventName) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  // Of what is counted over the account's life: tells once of each mark that has been reached.
  virtual void TryTrackLifetimeMilestones() {}
};

class TrackingService {
 public:
  static void AddProvider(std::shared_ptr<ITrackingProvider> provider);

  static void TrackEventWithoutParam(const std::string& eventName);
  static void SetUserProperty(const std::string& name, const std::string& value);
  static void TryTrackAttributionLifetimeMilestones();
};

}  // namespace game

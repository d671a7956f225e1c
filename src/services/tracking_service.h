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
};

class TrackingService {
 public:
  static void AddProvider(std::shared_ptr<ITrackingProvider> provider);

  static void TrackEventWithoutParam(const std::string& eventName);
  static void SetUserProperty(const std::string& name, const std::string& value);
};

}  // namespace game

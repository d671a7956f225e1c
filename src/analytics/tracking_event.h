// One event for analytics: a name, and parameters in their order.
//
//   TrackingEvent("battle_end").AddParameter("play_id", id).AddParameter("gem", gems).TrackEventCloud();
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace game {

struct AnalyticsParameter {
  std::string Name;
  std::variant<std::string, int64_t, double> Value;
};
using AnalyticsParameters = std::vector<AnalyticsParameter>;

// A stat of a fighter, as events carry it.
struct CachedFloatParameter {
  std::string Name;
  float Value = 0;
};

class TrackingEvent {
 public:
  explicit TrackingEvent(std::string eventName);

  std::string EventName;
  AnalyticsParameters Parameters;

  TrackingEvent& AddParameter(std::string name, std::string text);  // an empty text is left out
  TrackingEvent& AddParameter(std::string name, std::integral auto number) {
    return Add(std::move(name), static_cast<int64_t>(number));
  }
  TrackingEvent& AddParameter(std::string name, std::floating_point auto number) {
    return Add(std::move(name), static_cast<double>(number));
  }
  TrackingEvent& AddStats(const std::vector<CachedFloatParameter>& stats);  // to three decimals

  // What is sent: an event without parameters carries its own name.
  AnalyticsParameters GetCloudParameters() const;
  void TrackEventCloud();

 private:
  TrackingEvent& Add(std::string name, std::variant<std::string, int64_t, double> value);
};

// Developers play in accounts of their own, of which nothing is reported.
struct TrackingPolicyService {
  static bool IsTrackingBlocked();
};

}  // namespace game

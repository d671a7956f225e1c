// What outside services do when the game starts. There is none yet: the calls stand where they will be needed.
#pragma once

namespace game {

struct AnalyticsManager {
  static void StartAnalyticsInit() {}
  static void TrackingFirstLogin() {}
};
struct AdsManager {
  static void Initialize() {}
};
struct UserBehaviorTracker {
  static void ResetSessionTracking() {}
};

}  // namespace game

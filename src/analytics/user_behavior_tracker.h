// Tells analytics that a run has begun, and how purchases ended.
#pragma once
#include <string>

namespace game {

struct IAPTrackingData;

struct UserBehaviorTracker {
  static void ResetSessionTracking();  // the game starts: "start_run" follows once the hero can act
  static void TrackStartRun();         // he can; the first time since then counts

  // For whoever completes a purchase, or fails to.
  static void IAPSuccessTracking(IAPTrackingData purchase);
  static void IAPFailTracking(const IAPTrackingData& purchase, const std::string& reason);
};

}  // namespace game

/*
 * Reports "start_run" once after a reset, when the player's state next becomes Active, and passes
 * the results of purchases to TrackingService.
 */
#include "analytics/user_behavior_tracker.h"

#include "analytics/iap_tracking_data.h"
#include "analytics/tracking_service.h"
#include "engine/base/per_run.h"
#include "player/gameplay_event_manager.h"
#include "services/platform/cloud_services_manager.h"

namespace game {
namespace {

PerRun<bool> isAwaited;

void OnPlayerStateChanged(PlayerCharacterState state) {
  if (state == PlayerCharacterState::Active) UserBehaviorTracker::TrackStartRun();
}

// What the store's fee leaves.
double GetPriceAdjustment() {
  constexpr double UsualShare = 0.85;
  return CloudServicesManager::HasInstance() ? double{RemoteValues::GetRemoteNetIAPValue()} : UsualShare;
}

}  // namespace

void UserBehaviorTracker::ResetSessionTracking() {
  // The exchange gives the old value, so a second reset before the run starts doesn't add the
  // handler twice.
  if (!std::exchange(*isAwaited, true)) GameplayEventManager::OnPlayerStateChanged.Add(&OnPlayerStateChanged);
}

void UserBehaviorTracker::TrackStartRun() {
  // Clearing the flag first makes later changes to Active count for nothing until the next reset.
  if (!std::exchange(*isAwaited, false)) return;
  GameplayEventManager::OnPlayerStateChanged.Remove(&OnPlayerStateChanged);
  TrackingService::TrackEventWithoutParam("start_run");
}

void UserBehaviorTracker::IAPSuccessTracking(IAPTrackingData purchase) {
  // Changes only this method's own copy. It is a share, such as 0.85, not an amount of money.
  purchase.NetIAPValue = GetPriceAdjustment();
  TrackingService::TrackIapSuccess(purchase);
}
void UserBehaviorTracker::IAPFailTracking(const IAPTrackingData& purchase, const std::string& reason) {
  TrackingService::TrackIapFail(purchase, reason);
}

}  // namespace game

/*
 * Passes purchases and advert impressions on to the attribution service and tells it of four
 * milestones, once for a player's lifetime. TryTrackLifetimeMilestones compares the player's
 * lifetime counters with the table, and TellOnce looks up the token, skips what is marked as told
 * and marks a milestone after it was handed over. One that could not be sent stays unmarked and is
 * tried again at the next call.
 */
#include "analytics/attribution_tracking_provider.h"

#include "analytics/iap_tracking_data.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "services/platform/attribution_manager.h"

namespace game {
namespace {

struct Milestone {
  const char* name;
  const char* setting;  // of the deployment: the service's token for it
  int adverts;
  float seconds;
};
constexpr float HalfAnHour = 1800;
constexpr Milestone Milestones[] = {
    {"mkt_ad_impression_5", "AttributionToken5Adverts", 5, 0},
    {"mkt_ad_impression_10", "AttributionToken10Adverts", 10, 0},
    {"mkt_ad_impression_5_And_played_30_minutes", "AttributionToken5AdvertsAndHalfAnHour", 5, HalfAnHour},
    {"mkt_ad_impression_10_And_played_30_minutes", "AttributionToken10AdvertsAndHalfAnHour", 10, HalfAnHour}};

// It is marked once it was handed over.
void TellOnce(const Milestone& milestone) {
  const std::string token = Deployment::Get(milestone.setting);
  // Without a token in this deployment nothing is marked, so the milestone can still be told once
  // there is one.
  if (token.empty() || Preferences::GetInt(DataManager::GetLifetimeEventTrackedKey(milestone.name)) == 1) return;
  if (AttributionManager::TrackEvent({.Token = token})) DataManager::TryMarkLifetimeEventTracked(milestone.name);
}

}  // namespace

void AttributionTrackingProvider::TrackIapSuccess(const IAPTrackingData& purchase) {
  AttributionManager::TrackPurchaseRevenue(purchase.LocalizedPrice * purchase.NetIAPValue, purchase.RegionPrice,
                                           purchase.ProductId, purchase.TransactionId, purchase.PurchaseToken);
}

void AttributionTrackingProvider::TrackBackgroundAdImpression(const AdImpressionData& advert) {
  AttributionManager::OnAdImpression(advert);
}

void AttributionTrackingProvider::TryTrackLifetimeMilestones() {
  const auto& player = DataManager::PlayerData;
  const auto manager = AttributionManager::Instance();
  if (!player || !manager || !manager->IsInitialized()) return;
  // With 7 adverts and 2000 seconds the first and the third milestone are due; the two for 10
  // adverts wait.
  for (const Milestone& milestone : Milestones)
    if (player->LifetimeAdImpressionCount >= milestone.adverts && player->LifetimePlaytimeSeconds >= milestone.seconds)
      TellOnce(milestone);
}

}  // namespace game

// Tells the attribution service what a player has earned the game, and once for each when he has seen so many adverts
// and played so long.
#pragma once
#include "analytics/tracking_service.h"

namespace game {

class AttributionTrackingProvider final : public ITrackingProvider {
 public:
  void TrackIapSuccess(const IAPTrackingData& purchase) override;
  void TrackBackgroundAdImpression(const AdImpressionData& advert) override;
  void TrackAdImpression(const AdImpressionData&) override { TryTrackLifetimeMilestones(); }
  void TryTrackLifetimeMilestones() override;
};

}  // namespace game

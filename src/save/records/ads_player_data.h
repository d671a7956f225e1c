#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

// What was decided when a rule for interstitial ads first applied to this player.
struct InterstitialAdsCheckpointEvaluationData {
  SavedText CheckpointId;
  bool IsEnabled = false;  // ads may play while this rule is the active one
  bool HasShownNoForceAdsOffer = false;
  DESCRIBE(InterstitialAdsCheckpointEvaluationData, CheckpointId, IsEnabled, HasShownNoForceAdsOffer)
};

struct AdsPlayerData {
  int LifetimeRewardedAdCount = 0;
  SavedList<Saved<InterstitialAdsCheckpointEvaluationData>> InterstitialAdsCheckpointEvaluations = Empty;
  DESCRIBE(AdsPlayerData, LifetimeRewardedAdCount, InterstitialAdsCheckpointEvaluations)

  SavedList<SavedText> FormerPurchases;  // earlier versions kept them here: MoveFormerMembers
  template <class Self = AdsPlayerData>
  static constexpr auto FormerFields() {
    return engine::MakeMembers(engine::Field{"PurchasedProductIds", &Self::FormerPurchases});
  }
};

}  // namespace game

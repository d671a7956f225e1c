// When advertisements may come between, by the age of the account.
#pragma once
#include <string>
#include <vector>

#include "engine/base/describe.h"

namespace game {

struct InterstitialAdsCheckpointRule {
  std::string CheckpointId;  // also the key of its stored evaluation
  int Day = 0;
  int LifetimeRewardedThreshold = 0;
  int IntervalSeconds = 0;
  DESCRIBE(InterstitialAdsCheckpointRule, CheckpointId, Day, LifetimeRewardedThreshold, IntervalSeconds)
};

struct InterstitialAdsRuleConfigData {
  bool IsInterstitialAdsEnabled = false;
  std::vector<InterstitialAdsCheckpointRule> Checkpoints = {{"d4", 4, 5, 300}, {"d10", 10, 30, 240}};
  DESCRIBE(InterstitialAdsRuleConfigData, IsInterstitialAdsEnabled, Checkpoints)
};

}  // namespace game

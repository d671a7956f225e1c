// The gifts of letters reach the player.
#pragma once
#include <vector>

#include "playerdata/wallet/data_manager_rewards.h"
#include "ui/layer_manager.h"

namespace game {

// In the turn in which the letters were marked: then a save holds both or neither.
inline void GrantGifts(const std::vector<RewardItem>& rewards) {
  if (rewards.empty()) return;
  const RewardItems got = DataManager::ClaimRewards(rewards, "mail_claim");
  if (const auto layers = LayerManager::Instance()) layers->ShowRewardLayer(got);
}

}  // namespace game

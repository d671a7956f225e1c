/*
 * Draws one reward from the digging configuration and copies it into a save record.
 */
#include "collection/reward_item_digging.h"

#include "config/records/relics.h"
#include "engine/base/random.h"

namespace game {

std::optional<RewardSaveData> RewardItemDigging::GetRandomReward(const RelicMinigameConfig& minigameConfig) {
  // With an empty list there is nothing to pick from, so the caller gets no reward.
  if (minigameConfig.RewardsDigging.empty()) return {};
  const RewardItem& reward = Random::Pick(minigameConfig.RewardsDigging);
  return RewardSaveData{
      .RewardType = reward.RewardType, .ItemId = reward.ItemId, .Quantity = reward.Quantity, .Rarity = reward.Rarity};
}

}  // namespace game

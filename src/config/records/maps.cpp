/*
 * Draws one reward from a list; an empty or single-entry list returns unchanged, without a draw.
 */
#include "config/records/maps.h"

#include "engine/base/random.h"

namespace game {

RewardItems SpawnPointData::GetRandomReward(const RewardItems& rewards) {
  return rewards.size() < 2 ? rewards : RewardItems{Random::Pick(rewards)};
}

}  // namespace game

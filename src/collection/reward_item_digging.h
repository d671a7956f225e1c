// A reward buried on the digging board, beside the relics.
#pragma once
#include <optional>

#include "save/records/relic_save_data.h"

namespace game {

struct RelicMinigameConfig;

class RewardItemDigging {
 public:
  // One of those that the configuration has, with equal chances; none when it has none. Its cell is the caller's
  // choice.
  static std::optional<RewardSaveData> GetRandomReward(const RelicMinigameConfig& minigameConfig);
};

}  // namespace game

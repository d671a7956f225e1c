// The boss raid: as much damage to the season's boss as the time allows.
#pragma once
#include <vector>

#include "config/records/combat.h"
#include "core/mono_singleton.h"

namespace game {

class BossRaidMode : public MonoSingleton<BossRaidMode> {
 public:
  std::vector<BuffConfig> ReceivedBuffs;  // in this match
  int ClaimAllBuffUsedCount = 0;          // the same
};

}  // namespace game

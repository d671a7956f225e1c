// Which blessings the boss raid offers. Each is another one, and rare ones come as often as the moment of the match says.
#pragma once
#include <optional>
#include <vector>

#include "config/records/boss_raid.h"
#include "config/records/combat.h"

namespace game {

class Blessings {
 public:
  // Fewer when there are no more.
  static std::vector<BuffConfig> Draw(const BossRaidTimeMilestoneConfig& moment, int count);
  // One more, besides those that are shown already.
  static std::optional<BuffConfig> DrawOne(const BossRaidTimeMilestoneConfig& moment, const std::vector<int>& shownIds);
};

}  // namespace game

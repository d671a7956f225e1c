/*
 * Turns the reward milestones of the config into chests for a strip. ShowAll compares each
 * threshold with the season's best damage and lets ChestOf build the chest, which asks DataManager
 * whether it has been claimed.
 */
#include "modes/boss_raid/raid_chests.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/number_texts.h"
#include "engine/content/address.h"
#include "modes/match/milestone_strip.h"
#include "playerdata/modes/data_manager_boss_raid.h"

namespace game {

// One for each number; whoever has a higher one has the last.
static Ref<Sprite> PictureOf(int milestoneId, bool isClaimed) {
  const auto& pictures = isClaimed ? Config().MilestoneRewardClaimedSprites : Config().MilestoneRewardSprites;
  // Without pictures the last index would be -1, and the clamp below needs a range that isn't
  // empty.
  if (pictures.empty()) return nullptr;
  const auto last = static_cast<int>(pictures.size()) - 1;
  // Ids count from 1: with five pictures, id 1 takes the first, and id 7 takes the fifth.
  return pictures[static_cast<size_t>(std::clamp(milestoneId - 1, 0, last))].Load();
}

MilestoneChest RaidChests::ChestOf(const BossRaidRewardMilestoneConfig& milestone, bool isReached) {
  const bool isClaimed = DataManager::IsBossRaidRewardMilestoneClaimed(milestone.Id);
  return {.Picture = PictureOf(milestone.Id, isClaimed),
          .Points = InfinityHelper::FormatValueVer2(milestone.DamageThreshold),
          .Rewards = milestone.Rewards,
          .IsReady = isReached && !isClaimed};
}

void RaidChests::ShowAll(MilestoneStrip& strip) {
  const BossRaidSystemConfig* const rules = Config().GetBossRaidSystemConfig();
  const float best = DataManager::GetBossRaidBestSingleMatchDamage();
  std::vector<MilestoneChest> chests;
  size_t lastReached = 0;
  for (const BossRaidRewardMilestoneConfig& milestone :
       rules ? rules->RewardMilestones : std::vector<BossRaidRewardMilestoneConfig>()) {
    // Milestones without rewards get no chest, so positions on the strip can differ from those in
    // the config.
    if (milestone.Rewards.empty()) continue;
    const bool isReached = best >= milestone.DamageThreshold;
    // The size before adding is the place of this chest. If the first milestone has no rewards and
    // the next two are reached, it ends as 1; with none reached it stays 0.
    if (isReached) lastReached = chests.size();
    chests.push_back(ChestOf(milestone, isReached));
  }
  strip.ShowMilestones(std::move(chests), lastReached);
}

}  // namespace game

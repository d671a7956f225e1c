/*
 * Read-only lookups into the configured rules of the hunt, shared by the spawner and the screens.
 * Rules() picks the record, Find() searches its difficulties, and the rest turn the milestones of
 * a difficulty into rewards or chests. Find() points into the record itself rather than into a
 * copy.
 */
#include "modes/essence_hunt/essence_hunt_rules.h"

#include <algorithm>
#include <cmath>

#include "config/config_holder.h"
#include "engine/content/address.h"

namespace game {

const EssenceHuntSystemConfig& EssenceHunt::Rules() {
  static const EssenceHuntSystemConfig Defaults;
  const EssenceHuntSystemConfig* const rules = Config().GetEssenceHuntSystemConfig();
  return rules ? *rules : Defaults;
}

const EssenceHuntDifficultyConfig* EssenceHunt::Find(GameDifficulty difficulty) {
  const auto& all = Rules().DifficultyConfigs;
  const auto found = std::ranges::find(all, difficulty, &EssenceHuntDifficultyConfig::Type);
  return found == all.end() ? nullptr : &*found;
}

RewardItems EssenceHunt::RewardsOf(const EssenceHuntDifficultyConfig& difficulty, int milestones) {
  RewardItems rewards;
  for (const EssenceHuntRewardMilestoneConfig& milestone : difficulty.RewardMilestones) {
    // The count runs down by one for each milestone, empty ones too, so zero or less gives no
    // rewards.
    if (milestones-- <= 0) break;
    rewards.insert(rewards.end(), milestone.Rewards.begin(), milestone.Rewards.end());
  }
  // Halves go to the even neighbour in the default rounding mode: 2.5 becomes 2, and 3.5 becomes
  // 4.
  for (RewardItem& reward : rewards) reward.Quantity = std::nearbyint(reward.Quantity);
  return rewards;
}

MilestoneChest EssenceHunt::ChestOf(const EssenceHuntRewardMilestoneConfig& milestone, bool isReached) {
  const auto& pictures = Config().MilestoneRewardSprites;
  // A negative type turns into a huge index here, so the one bound check covers both ends.
  const auto kind = static_cast<size_t>(milestone.Type);
  return {.Picture = kind < pictures.size() ? pictures[kind].Load() : nullptr,
          .Points = std::to_string(milestone.ScoreThreshold),
          .Rewards = milestone.Rewards,
          .IsReady = isReached};
}

// With the default score of -1 even a chest at 0 points stays shut.
std::vector<MilestoneChest> EssenceHunt::ChestsOf(const EssenceHuntDifficultyConfig& difficulty, int score) {
  std::vector<MilestoneChest> chests;
  for (const EssenceHuntRewardMilestoneConfig& milestone : difficulty.RewardMilestones)
    if (!milestone.Rewards.empty()) chests.push_back(ChestOf(milestone, score >= milestone.ScoreThreshold));
  return chests;
}

}  // namespace game

/*
 * Merges rewards by searching the result so far for each one: 5 gems, a weapon and 3 gems become 8
 * gems and the weapon.
 */
#include "config/records/reward_item.h"

#include <algorithm>

namespace game {

RewardItems CombineRewards(const RewardItems& rewards) {
  RewardItems combined;
  for (const RewardItem& reward : rewards) {
    const auto same = std::ranges::find_if(combined, [&](const RewardItem& other) {
      // CameAs counts too, so a new pet stays apart from its fragments.
      return other.RewardType == reward.RewardType && other.ItemId == reward.ItemId && other.Rarity == reward.Rarity &&
             other.CameAs == reward.CameAs;
    });
    if (same == combined.end())
      combined.push_back(reward);
    else
      same->Quantity += reward.Quantity;
  }
  return combined;
}

}  // namespace game

// Everything that the player is granted comes through here: from quests, mails, chests, shops, enemies and modes.
//
//   chest.IsOpened = true;                                   // the mark and the rewards in one turn, without a wait
//   DataManager::ClaimRewards(chest.Rewards, "open_chest");  // between: then a save holds both or neither
//
// The source says why; it goes to analytics, and is never empty. A reward that can't be granted is passed over.
#pragma once
#include <span>
#include <string>

#include "config/records/reward_item.h"
#include "core/prelude.h"

namespace game {

enum class StatType;

namespace DataManager {

// Both answer what he got, for who shows it: a pet or relic that he has already comes as fragments.
RewardItems ClaimRewards(std::span<const RewardItem> rewardItems, const std::string& source);
// `saveCooldown`: for what comes every few seconds.
RewardItem ClaimReward(const RewardItem& rewardItem, const std::string& source, bool saveCooldown = false);
bool TryClaimReward(const RewardItem& rewardItem, const std::string& source);  // for the two above: doesn't save

// Whether a reward of this type raises a stat, and which.
bool TryGetRewardStatType(RewardType rewardType, StatType& statType);

// One that is owned already brings fragments instead.
void AddPet(int petId, int initialLevel = 1, int initialFragment = 0);
void AddRelic(int relicId, int initialLevel = 1, int initialFragment = 0);
bool UnlockMainQuestGroupVip(int groupId);  // false when it was open

}  // namespace DataManager
}  // namespace game

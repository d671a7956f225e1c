/*
 * Opens chests against owned ones or gems. Both ways check the means first, then roll, and take
 * the payment and claim the rewards only once the roll has given everything asked for.
 */
#include "economy/chests/chest_opening.h"

#include "config/assets/economy_assets.h"
#include "config/game_constant.h"
#include "config/records/reward_item.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/chest_roll_save_data.h"

namespace game {
namespace {

// As many as that, or none.
std::vector<RewardItem> Roll(const ChestData& chest, int count) {
  if (!DataManager::ChestRollManager) return {};
  DataManager::ChestRollManager->FillBag(chest.ChestID);
  DataManager::BeginToOpenChests();
  std::vector<RewardItem> rewards;
  for (const ChestRollResult& result : DataManager::ChestRollManager->RollBatch(chest.ChestID, count))
    rewards.push_back({.RewardType = result.RewardType,
                       .ItemId = result.ItemId,
                       .Quantity = static_cast<float>(result.Quantity),
                       .Rarity = result.Rarity});
  // A short batch counts as none: 9 results for 10 chests give an empty list, and the callers
  // return before they take payment.
  if (std::ssize(rewards) < count) rewards.clear();
  return rewards;
}

}  // namespace

std::vector<RewardItem> BuyChests(const ChestData& chest, int count) {
  // Owned chests and gems are never mixed: with 4 owned and 10 asked, all 10 cost gems and the 4
  // stay.
  if (DataManager::GetOwnedChestCount(chest.ChestID) >= count) return OpenOwnedChests(chest, count);
  const float price = static_cast<float>(chest.GemCost) * static_cast<float>(count);
  if (!DataManager::HasEnoughGem(price)) return {};
  std::vector<RewardItem> rewards = Roll(chest, count);
  if (rewards.empty()) return {};
  DataManager::SpendGem(price, GameConstant::ECONOMY_SOURCE_CHEST_SHOP);
  DataManager::ClaimRewards(rewards, GameConstant::open_chest);
  return rewards;
}

std::vector<RewardItem> OpenOwnedChests(const ChestData& chest, int count, const std::string& source) {
  // A count of 0 or less from BuyChests ends here too, since a stock of 0 already covers it.
  if (count < 1 || DataManager::GetOwnedChestCount(chest.ChestID) < count) return {};
  std::vector<RewardItem> rewards = Roll(chest, count);
  if (rewards.empty()) return {};
  DataManager::ConsumeOwnedChest(chest.ChestID, count);
  DataManager::ClaimRewards(rewards, source);
  return rewards;
}

bool IsGolden(const ChestData& chest) { return chest.ChestType == ChestType::Gold; }

}  // namespace game

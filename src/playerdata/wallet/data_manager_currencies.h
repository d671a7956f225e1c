// What the player has a number of: gems, stones, tickets, tokens, eggs, shovels.
//
//   if (!DataManager::SpendGem(price, "chest_shop")) return TellThatGemsAreMissing();
//
// The source says for what; analytics gets it. It is never empty: without one most of these refuse. Rewards are granted
// by data_manager_rewards.h, and data_manager_tickets.h fills and uses up the tickets of the modes.
#pragma once
#include <concepts>
#include <string>

#include "config/game_constant.h"
#include "core/prelude.h"

namespace game {

enum class RewardType;

namespace DataManager {

// ---- gems ----
bool HasEnoughGem(float requiredGem);
// Parts of a gem cost nothing. False when nothing was spent. `saveData`: false when a save follows anyway.
bool SpendGem(float gemCost, const std::string& source = GameConstant::ECONOMY_SOURCE_ACCOUNT_TOOL,
              bool saveData = true);
bool SpendGem(float gemCost, std::same_as<bool> auto saveData) {
  return SpendGem(gemCost, GameConstant::ECONOMY_SOURCE_ACCOUNT_TOOL, saveData);
}
// For purchases: tells nobody and doesn't save. Once all is settled, raise GameEvents::OnGemChange.
bool TakeGem(float gemCost, const std::string& source);

// ---- earning. False when refused ----
// These don't save: TryOwnGem, TryOwnUpgradeStone, TryOwnTeleportTicket, TryOwnTowerTicket, TryOwnEssenceHuntTicket.
// They also take away.
bool TryOwnGem(int amount, const std::string& source);
bool TryOwnUpgradeStone(int amount, const std::string& source);
bool TryOwnTeleportTicket(int amount, const std::string& source);
bool TryOwnTowerTicket(int amount, const std::string& source);
bool TryOwnEssenceHuntTicket(int amount, const std::string& source);
// These save: TryOwnSkipAdsTicket, TryOwnBossRaidTicket, TryOwnBossRaidToken, TryOwnArenaTicket, TryOwnArenaToken.
bool TryOwnSkipAdsTicket(int quantity, const std::string& source);
bool TryOwnBossRaidTicket(int quantity, const std::string& source);
bool TryOwnBossRaidToken(int quantity, const std::string& source);
bool TryOwnArenaTicket(int quantity, const std::string& source);
bool TryOwnArenaToken(int quantity, const std::string& source);
void OnOwnUpgradeStone(int upgradeStoneId, int quantity,
                       const std::string& source = GameConstant::ECONOMY_SOURCE_ACCOUNT_TOOL);

// ---- tickets that stand for watching an ad ----
int GetSkipAdsTicketCount();
bool TrySpendSkipAdsTicket(int amount, const std::string& source);

// ---- pets and relics ----
void AddPetEgg(int count = 1);
int GetPetStoneCount();
void SetPetStoneCount(int count);
int GetRelicDustCount();
void SetRelicDustCount(int count);
int GetDiggingShovelCount();
void AddDiggingShovel(int count = 1);

// ---- by kind, for shops that take several ----
// 0 for kinds that no shop takes.
int GetCurrencyAmount(RewardType currencyType);
bool HasEnoughCurrency(RewardType currencyType, int amount);
// Gems, tokens of the boss raid and the arena, and arena tickets can be spent.
bool SpendCurrency(RewardType currencyType, int amount, const std::string& source = {});

}  // namespace DataManager
}  // namespace game

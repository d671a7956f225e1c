// What purchases are worth to those who live on all that the game has to offer, from the saves that tools/month leaves:
//   PLAYERS="FOLDER/free/day03.json FOLDER/free/day30.json" build/test_config --gtest_filter=Purchases.*
// docs/balance.md tells why some are worth less.
#include <gtest/gtest.h>

#include <cstdio>
#include <map>

#include "combat/hits/damage_calculator.h"
#include "config/assets/battle_pass_config_so.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/arena.h"
#include "config/records/battle_pass.h"
#include "config/records/boss_raid.h"
#include "config/records/economy.h"
#include "config/records/essence_hunt.h"
#include "config/records/tower.h"
#include "economy/shop/boosts.h"
#include "engine/base/random.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"
#include "tests/config/household.h"
#include "tests/config/kinds_of_players.h"

namespace game {
namespace {

// Price and contents of one piece. gems is a fraction at times, as some prices are converted from
// tokens or experience.
struct Purchase {
  std::string name;
  double gems;
  RewardItems brings;
};
using Purchases = std::vector<Purchase>;

std::string NameOfReward(const RewardItem& reward) {
  return Format("{0}{1}", NameOf(reward.RewardType),
                reward.RewardType == RewardType::Chest ? Format(" {0}", reward.ItemId) : "");
}

// The cast from a damage stat to a reward type holds only while both enums give the same number to
// the same attack.
RewardType AttackOf(int weapon) {
  return static_cast<RewardType>(DamageCalculator::GetStatDamageType(Config().GetWeaponConfig(weapon)->DamageType));
}

void Append(RewardItems& all, const RewardItems& more) { all.insert(all.end(), more.begin(), more.end()); }

void AddTheShop(Purchases& all) {
  // Compared for equality with RealPrice: if the table of products changes its prices, this must
  // follow, or the boosts drop out of the list without a word.
  constexpr float LargestBoost = 249;
  const RewardType held = AttackOf(DataManager::FindSlot(1)->EquipmentId);
  // A boost to an attack other than that of the weapon in slot 1 is left out.
  const auto isWanted = [&](RewardType boost) {
    return boost == RewardType::MaxHealth || boost == RewardType::UpgradeStone || boost == held;
  };
  const auto add = [&](double gems, const RewardItem& reward) {
    all.push_back({NameOfReward(reward), gems, {reward}});
  };
  for (const ChestData& chest : Config().ChestDataSO->ChestDataList)
    add(chest.GemCost, {RewardType::Chest, chest.ChestID, 1});
  for (const StatProduct& product : Config().GetStatProducts())
    if (product.RealPrice == LargestBoost && isWanted(product.Reward.RewardType))
      add(product.RealPrice, BoostFor(product, BoostPrice::Gems));
  // Eggs and shovels are offered only to a player whose save has pets or relics.
  if (DataManager::PlayerData->PetSaveData) add(Config().GetGachaCostPerOne(), {RewardType::EggPet, 0, 1});
  if (DataManager::PlayerData->RelicSaveData)
    add(DataManager::GetDiggingShovelGemCost(), {RewardType::DiggingShovel, 0, 1});
}

void AddFiveLevelsOfThePass(Purchases& all) {
  // Indices count from 0, so these are the entries 10 to 14, and the season needs at least 15.
  // They are summed into one purchase: its price is the experience of all five times the gems for
  // each point.
  constexpr size_t First = 10, End = First + 5;
  Purchase levels{"levels of the pass", 0, {}};
  for (size_t i = First; i < End; ++i) {
    const BattlePassLevelConfig& level = Config().BattlePassConfigSO->SeasonGroups.front().Tiers.front().Levels[i];
    levels.gems += level.ExpRequired * double{Config().GetBattlePassCommonConfig()->GemCostPerExp};
    Append(levels.brings, level.FreeRewards);
    Append(levels.brings, level.EliteRewards);
  }
  all.push_back(levels);
}

// Of who wins what he has won before.
void AddTickets(Purchases& all) {
  const PlayerData& player = *DataManager::PlayerData;
  if (player.TowerModeData && player.TowerModeData->CurrentFloor > 1)
    all.push_back({"tower's ticket", double(Config().GetTowerTicketConfig()->GemCostPerTicket),
                   Config().GetFloorData(player.TowerModeData->CurrentFloor)->Rewards});
  const auto& hunt = player.EssenceHuntSaveData;
  // Must come before the size() - 1 below, which would wrap around for an empty list. It also
  // leaves the whole function, so anything added for other modes belongs above it.
  if (!hunt || hunt->GameDifficultiesCompleted.empty()) return;
  // The count of completed difficulties picks the last one won: with two completed it is index 1.
  // This relies on their being won in the order of the configs.
  const auto& won =
      Config().GetEssenceHuntSystemConfig()->DifficultyConfigs[hunt->GameDifficultiesCompleted.size() - 1];
  Purchase ticket{"hunt's ticket", double(Config().GetEssenceHuntTicketConfig()->GemCostPerTicket), {}};
  for (const EssenceHuntRewardMilestoneConfig& chest : won.RewardMilestones) Append(ticket.brings, chest.Rewards);
  all.push_back(ticket);
}

// For the tickets whose matches bring the tokens, each of them won.
void AddTokenShops(Purchases& all) {
  // A token costs what a ticket costs, divided by the tokens of a win. If a ticket is 50 gems and
  // a win brings 10 tokens, a token is 5 gems and an offer of 30 tokens counts as 150.
  const auto add = [&](const char* mode, double gemsAToken, const auto& offers) {
    for (const TokenOffer& offer : offers)
      if (offer.ItemToSell.RewardType != RewardType::SkipAdsTicket)  // it stands for an advert
        all.push_back(
            {Format("{0}: {1}", mode, NameOfReward(offer.ItemToSell)), offer.Price * gemsAToken, {offer.ItemToSell}});
  };
  const ArenaSystemConfig& arena = *Config().GetArenaSystemConfig();
  if (DataManager::PlayerData->ArenaSaveData)
    add("arena", double(arena.ArenaTicketConfig->GemCostPerTicket) / arena.GeneralConfig->WinTokenRewardCount,
        arena.ShopConfig->ShopItems);
  const BossRaidSystemConfig& raid = *Config().GetBossRaidSystemConfig();
  if (DataManager::PlayerData->BossRaidData)
    for (const BossRaidSubShopConfig& shop : raid.BossRaidShopConfig->SubShops)
      add("raid", double(raid.BossRaidTicketConfig->GemCostPerTicket) / raid.BossRaidTokenReward, shop.ShopItems);
}

// Reads the current player, so one must be loaded. Which entries there are depends on his save,
// and an index means the same purchase only for the same save.
Purchases All() {
  Purchases all;
  AddTheShop(all);
  AddFiveLevelsOfThePass(all);
  AddTickets(all);
  AddTokenShops(all);
  return all;
}

// Per cent of damage a second and health together, and gems that come back.
struct Worth {
  double growth = 0, gems = 0;
};

// Buys one purchase for twelve players from the same save, each with a seed of his own, and
// averages what it brings. Each has a new Household, so nothing bought before adds up.
Worth OfAThousandGems(const std::string& save, size_t purchase) {
  constexpr int Players = 12, Gems = 3000;  // so many that chance matters little
  Worth worth;
  for (int player = 1; player <= Players; ++player) {
    Household home(save, static_cast<uint64_t>(player));
    // Gives each player a random part of the stones for his next level. Otherwise all twelve would
    // be equally far from it, and a small purchase would lift all of them or none.
    const float saved =
        Random::Value() * static_cast<float>(Config().GetSlotUpgradeCost(DataManager::FindSlot(1)->Level));
    home.Get({{RewardType::UpgradeStone, 0, saved}});
    Purchase wish = All()[purchase];
    // At 90 gems it is bought 33 times, for 2970 gems, and share is 1000 / 2970 / 12. At 8000 gems
    // the rounding gives 0, so max makes it one, and share scales the result down to a thousand.
    const double times = std::max(std::round(Gems / wish.gems), 1.0);
    for (RewardItem& reward : wish.brings) reward.Quantity *= static_cast<float>(times);
    // Measured after the saved stones are in, so that their gain is not credited to the purchase.
    const double before = home.Strength(), share = 1000 / (times * wish.gems) / Players;
    const int gems = DataManager::PlayerData->Gem;
    home.Get(wish.brings);
    worth.growth += (home.Strength() - before) * share;
    worth.gems += (DataManager::PlayerData->Gem - gems) * share;
  }
  return worth;
}

}  // namespace

// Expects nothing of the numbers; it prints a table. The names in PLAYERS are used as save files
// here.
TEST(Purchases, AreWorth) {
  const std::vector<KindOfPlayer> players = WishedKinds();
  if (players.empty()) GTEST_SKIP() << "no PLAYERS";
  for (const KindOfPlayer& player : players) {
    std::printf("%s\n", player.name.c_str());
    // The comma keeps the temporary Household alive while All reads its player, and ends it before
    // OfAThousandGems makes others.
    const Purchases all = (Household(player.name), All());
    for (size_t i = 0; i < all.size(); ++i) {
      const Worth worth = OfAThousandGems(player.name, i);
      std::printf("%26s %6.1f %% %6.0f gems\n", all[i].name.c_str(), worth.growth, worth.gems);
    }
  }
}

}  // namespace game

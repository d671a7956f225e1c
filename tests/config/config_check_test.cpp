/*
 * Damages the built-in configuration in one way after another and looks for the matching message
 * from FindFaults. Each case takes the records out of a filled ConfigHolder, changes them and
 * hands them back through ApplyRemoteData, the way that served records go, so the check sees what
 * the game would use. A second test makes several odd changes at once and expects fewer complaints
 * when FindFaults is called with false.
 */
#include "config/check/config_check.h"

#include <gmock/gmock.h>

#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "config/records/enemies.h"
#include "config/records/reward_item.h"
#include "engine/content/address.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

using testing::HasSubstr;

// Each fault alone in the game's own configuration.
TEST(ConfigCheck, FindsWhatWouldBreakTheGame) {
  SteppedGame game;
  const ConfigAssets builtIn = ConfigAssets::Load();
  struct Fault {
    const char* message;
    // A plain function pointer is enough, since none of the lambdas captures anything.
    void (*make)(GameConfigWrapper&);
  };
  // The messages hold places and identifiers of the built-in records: the third weapon has to be
  // 113, and enemy 14 needs an area attack. Who reorders or removes those has to change the cases
  // here too.
  const Fault faults[] = {
      {"MapConfigData: there is no map", [](auto& all) { all.MapConfigData->Maps.clear(); }},
      {"Maps[1].SpawnRegions[2]: there is no enemy 99",
       [](auto& all) { all.MapConfigData->Maps[1].SpawnRegions[2].enemyId = 99; }},
      {"spawnCount is 2000000", [](auto& all) { all.MapConfigData->Maps[0].SpawnRegions[0].spawnCount = 2'000'000; }},
      {"Rewards[0].RewardType: there is no kind 99",
       [](auto& all) {
         all.MapConfigData->Maps[0].SpawnRegions[0].Rewards[0].RewardType = static_cast<RewardType>(99);
       }},
      {"Rewards[0]: there is no reward Chest 9",
       [](auto& all) {
         all.MapConfigData->Maps[0].SpawnRegions[0].Rewards[0] = {RewardType::Chest, 9, 1};
       }},
      {"CombatGlobalAttribute: without K", [](auto& all) { *all.CombatGlobalAttribute = {}; }},
      {"weapon 113 merges into nothing better", [](auto& all) { (*all.WeaponConfigs)[2].NextRarityWeaponID = 113; }},
      {"AttackRange: it is 0", [](auto& all) { (*all.WeaponConfigs)[2].WeaponStat.AttackRange = 0; }},
      {"weapon 113 is of no kind", [](auto& all) { (*all.WeaponConfigs)[2].WeaponType = WeaponType::None; }},
      {"MoveSpeed is 1000000000",
       [](auto& all) {
         // Sets all stats of the enemy, so that the case needn't know where MoveSpeed stands among
         // them. A float holds 1e9 exactly, hence the round number in the message.
         for (StatValue& stat : (*all.EnemyDatas)[0].BaseStats) stat.Value = 1e9f;
       }},
      {"a relic doesn't fit on the board",
       [](auto& all) {
         // The two cells lie 3294967296 apart, more than an int can hold, so a width worked out in
         // int would run over before it could be compared with the board.
         all.RelicSystemConfig->RelicMinigameConfig->Shapes[0].Offsets = {{-2147483648, 0}, {1147483648, 0}};
       }},
      {"PetSystemConfig: the odds of level 1 add up to",
       [](auto& all) { all.PetSystemConfig->GachaConfigs[0].RarityRates[0].Rate = 2; }},
      {"FloorNumber is 20000000", [](auto& all) { all.TowerClimbingConfig->Floors[3].FloorNumber = 20'000'000; }},
      {"its zones end before they first hurt",
       [](auto& all) {
         // Looks for the enemy by its identifier, as its place in the list says nothing about it.
         // With a tick of 1 the first harm would come only after the zone is gone.
         for (EnemyData& enemy : *all.EnemyDatas)
           if (enemy.ID == 14) enemy.AreaAttackDefinitions[0].TickInterval = 1;
       }},
      {"DiggingShovelConfig.GemCostPerTicket: it is 0",
       [](auto& all) { all.RelicSystemConfig->DiggingShovelConfig.emplace(); }},
      {"ShopStatA: it is 1000", [](auto& all) { all.CombatGlobalAttribute->ShopStatA = 1000; }},
      {"ShopUpgradeScrollMultiplier: it is -1",
       [](auto& all) { all.CombatGlobalAttribute->ShopUpgradeScrollMultiplier = -1; }},
      {"SlotUpgradeConfig.R_Parameter: it is 0.5", [](auto& all) { all.SlotUpgradeConfig->R_Parameter = 0.5f; }},
      {"item 1 is free, as often as one likes",
       [](auto& all) {
         ArenaShopItem& item = all.ArenaSystemConfig->ShopConfig->ShopItems[0];
         // Both have to be 0: the price makes the item free, and a maximum of 0 means that there
         // is no limit to the purchases.
         item.Price = item.MaxPurchasePerSeason = 0;
       }},
      {"PetSystemConfig: half of it is missing", [](auto& all) { all.PetSystemConfig->PetConfigs.clear(); }},
      {"ArenaSystemConfig: it has no seasons", [](auto& all) { all.ArenaSystemConfig->SeasonConfig.reset(); }},
      {"season 1 has no length", [](auto& all) { all.ArenaSystemConfig->SeasonConfig->Seasons[0].Duration = -5; }},
  };
  for (const auto& [message, make] : faults) {
    ConfigHolder config;
    // Assigns only the ConfigAssets part of the holder. The assets are loaded once and copied for
    // each case.
    static_cast<ConfigAssets&>(config) = builtIn;
    GameConfigWrapper records = config.GetRecords();
    make(records);
    config.ApplyRemoteData(records);
    // Asks only that the message is among the faults, since one change may well bring about
    // several.
    EXPECT_THAT(FindFaults(config), testing::Contains(HasSubstr(message)));
  }
}

// Documents with what the game reads over are as good as any.
TEST(ConfigCheck, KeepsOdditiesForDesigners) {
  SteppedGame game;
  ConfigHolder config;
  static_cast<ConfigAssets&>(config) = ConfigAssets::Load();
  GameConfigWrapper records = config.GetRecords();
  // The identifier 101 is one past the end of the enemy table, which goes from 0 to 100. The
  // vector's own first element may be the source, as emplace_back has to cope with that even when
  // the storage grows.
  records.EnemyDatas->emplace_back(records.EnemyDatas->front()).ID = 101;
  for (RarityRate& rate : records.RelicSystemConfig->RelicGachaConfigs[0].RarityRates) rate.Rate = 0;
  records.RelicSystemConfig->RelicMinigameConfig->RelicCount = -1;
  records.PetSystemConfig->LevelUpgrades.back().FragmentCount = 0;
  records.MapConfigData->Maps[0].SpawnRegions[0].SpawnMaxPerDay = -5;
  config.ApplyRemoteData(records);
  // The number is fixed at three although five things were changed above. With false as the second
  // argument none of them is reported.
  EXPECT_THAT(FindFaults(config), testing::SizeIs(3));
  EXPECT_THAT(FindFaults(config, false), testing::IsEmpty());
}

}  // namespace
}  // namespace game

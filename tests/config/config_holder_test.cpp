/*
 * Checks how ConfigHolder answers from its built-in records and from those that a server sends
 * later. MakeConfig gives the built-in ones as JSON, and Apply then lays a second document over
 * them, often several in a row, as later steps rely on what earlier ones left. Pointers and
 * references taken before an Apply are used again after it, since callers may keep them. The last
 * test reads faulty JSON and looks at the text of the error.
 */
#include "config/config_holder.h"

#include <gtest/gtest.h>

#include "config/assets/system_assets.h"
#include "config/game_config_wrapper.h"
#include "config/records/enemies.h"
#include "config/records/equipment.h"
#include "config/records/quests.h"
#include "engine/base/records.h"
#include "engine/content/address.h"
#include "tests/support/stepped_engine.h"
#include "tests/support/test_config.h"

namespace game {
namespace {

void Apply(ConfigHolder& config, std::string_view json) { config.ApplyRemoteData(FromJson<GameConfigWrapper>(json)); }

// Keeps order and duplicates, so that a comparison shows both.
std::vector<int> IdsOf(const std::vector<WeaponConfig>& weapons) {
  std::vector<int> ids;
  for (const WeaponConfig& weapon : weapons) ids.push_back(weapon.Id);
  return ids;
}

// Without records, lookups give null, -1 or an empty list, while some numbers have a default of
// their own, such as 9 forge points and floor 1.
TEST(ConfigHolder, AnswersWithoutAnyConfiguration) {
  SteppedEngine engine;
  const auto config = MakeConfig();
  EXPECT_EQ(config->GetWeaponConfig(111), nullptr);
  EXPECT_TRUE(config->GetWeaponConfigs().empty());
  EXPECT_TRUE(config->GetMaps().empty());
  EXPECT_EQ(config->GetConfig(1), nullptr);
  EXPECT_EQ(config->GetSlotUpgradeCost(5), 0);
  EXPECT_EQ(config->GetForgePointsPerShovel(), 9);
  EXPECT_EQ(config->GetMaxFloorId(), 1);
  EXPECT_EQ(config->GetTowerStartLoop(), 1);
  EXPECT_EQ(config->GetFloorEnemyIdsCache(), nullptr);
  EXPECT_EQ(config->GetPetLevelUpgrade(1), nullptr);
  EXPECT_EQ(config->GetQuestGroupID(1), -1);
  EXPECT_EQ(config->GetMapUnlockIdByEnemyId(4), -1);
  EXPECT_EQ(config->GetVersionData(), "0(0.0.0.0)");
  EXPECT_FALSE(config->IsStoreChecking());
  EXPECT_EQ(config->GetRaritySprite(Rarity::Epic), nullptr);
}

TEST(ConfigHolder, ARecordFromTheServerComesBeforeTheBuiltInOne) {
  SteppedEngine engine;
  const auto config = MakeConfig(R"({
    "WeaponConfigs": [{"Id": 7, "Name": "old"}, {"Id": 8, "Name": "old"}, {"Id": 7, "Name": "second"}],
    "BuffConfigs": [{"Id": 1}],
    "SlotUpgradeConfig": {"BaseCostLevel2": 10},
    "MapConfigData": {"Maps": [{"MapId": 2, "UnlockEnemyId": 4}]}})");
  // Held through all the updates below, to see that neither of them moves or changes the record.
  const WeaponConfig* eight = config->GetWeaponConfig(8);
  EXPECT_EQ(config->GetWeaponConfig(7)->Name, "old");  // the first of two

  Apply(*config, "{}");
  // A list that the document doesn't mention leaves the records alone, down to the same address.
  EXPECT_EQ(config->GetWeaponConfig(8), eight);

  Apply(*config, R"({"WeaponConfigs": [{"Id": 8, "Name": "a"}, {"Id": 9}, {"Id": 8, "Name": "new"}, null],
                     "BuffConfigs": [{"Id": 2}], "SlotUpgradeConfig": {"BaseCostLevel2": 20},
                     "MapConfigData": {"Maps": [{"MapId": 3, "UnlockEnemyId": 5}]}, "PetSystemConfig": null})");
  EXPECT_EQ(config->GetWeaponConfig(8)->Name, "new");  // the last of two
  EXPECT_EQ(config->GetWeaponConfig(7)->Name, "old");  // still known by its identifier
  // The null entry is dropped, and the two records with 8 become one, in the place of the first.
  EXPECT_EQ(IdsOf(config->GetWeaponConfigs()), (std::vector{8, 9}));
  // Buffs differ from weapons here: once the list is replaced, a built-in buff can't be found by
  // its identifier any more.
  EXPECT_EQ(config->GetBuffConfig(1), nullptr);
  EXPECT_EQ(config->GetBuffConfigs({2, 1, 2}).size(), 2u);
  EXPECT_EQ(config->GetSlotUpgradeCost(1), 20);
  EXPECT_EQ(config->GetMapUnlockIdByEnemyId(5), 3);
  // Map 2 is not in the served list, yet its unlocking enemy still leads to it.
  EXPECT_EQ(config->GetMapUnlockIdByEnemyId(4), 2);
  EXPECT_EQ(eight->Name, "old");  // what was handed out stays

  Apply(*config, R"({"WeaponConfigs": []})");
  // An empty list isn't the same as a missing one: it takes the served weapons away and brings
  // back the built-in list, with its duplicate.
  EXPECT_EQ(IdsOf(config->GetWeaponConfigs()), (std::vector{7, 8, 7}));
}

TEST(ConfigHolder, EnemiesStandInATableOf101) {
  SteppedEngine engine;
  // Identifiers serve as places from 0 to 100, so 100 is the last that fits, while -1 and 101 are
  // left out.
  const auto config =
      MakeConfig(R"({"EnemyDatas": [{"ID": -1}, {"ID": 100}, {"ID": 101}, {"ID": 5, "EnemyName": "built in"}]})");
  EXPECT_TRUE(config->GetConfig(100));
  EXPECT_FALSE(config->GetConfig(101));
  EXPECT_FALSE(config->GetConfig(-1));

  Apply(*config, R"({"EnemyDatas": [{"ID": 5, "EnemyName": "first"}, {"ID": 5, "EnemyName": "last"}]})");
  EXPECT_EQ(config->GetConfig(5)->EnemyName, "last");
  // The served table replaces the built-in one as a whole, so enemy 100 is gone until an empty
  // list brings the old table back.
  EXPECT_FALSE(config->GetConfig(100));
  Apply(*config, R"({"EnemyDatas": []})");
  EXPECT_EQ(config->GetConfig(5)->EnemyName, "built in");
}

TEST(ConfigHolder, KnowsTheEnemiesOfEachFloorAlsoAfterTheTowerWasReplaced) {
  SteppedEngine engine;
  const auto config = MakeConfig(R"({"TowerClimbingConfig": {"RepeatSweepMaxPerDay": -3, "Floors": [
    {"FloorNumber": 1}, {"FloorNumber": 2, "Waves": [{"Enemies": [{"EnemyId": 7}, {"EnemyId": 9}]}, {"Enemies": [{"EnemyId": 7}, {"EnemyId": 4}]}]},
    {"FloorNumber": 5}, {"FloorNumber": 2, "Waves": [{"Enemies": [{"EnemyId": 1}]}]}]}})");
  const auto& floors = *config->GetFloorEnemyIdsCache();  // what was handed out stays
  // The index is the floor's number, so the highest floor, 5, needs six places, and place 0 stays
  // unused.
  ASSERT_EQ(floors.size(), 6u);
  // Each enemy is listed once, in the order of its first appearance: 7 and 9 from the first wave,
  // then only 4 from the second. The later record for floor 2, with enemy 1, is passed over.
  EXPECT_EQ(floors[2], (std::vector{7, 9, 4}));
  // A floor without waves has an empty list, but a number without a floor has none at all. Callers
  // have to tell the two apart.
  EXPECT_TRUE(floors[1] && floors[1]->empty());
  EXPECT_FALSE(floors[0] || floors[3] || floors[4]);
  EXPECT_EQ(config->GetMaxFloorId(), 5);
  // The -3 of the document is raised to 0.
  EXPECT_EQ(config->GetTowerRepeatSweepMaxPerDay(), 0);

  Apply(*config,
        R"({"TowerClimbingConfig": {"Floors": [{"FloorNumber": 1, "Waves": [{"Enemies": [{"EnemyId": 3}]}]}]}})");
  EXPECT_EQ(config->GetFloorEnemyIdsCache()->at(1), std::vector{3});
  // The update builds a new table instead of changing the old one, so the reference from before
  // still sees six places.
  EXPECT_EQ(floors.size(), 6u);
}

TEST(ConfigHolder, PricesGrowRoundedAndNeverRunOver) {
  SteppedEngine engine;
  const auto config =
      MakeConfig(R"({"SlotUpgradeConfig": {}, "PetSystemConfig": {"StoneUpgradeConfig": {}, "LevelUpgrades": [
    {"LevelMin": 1, "LevelMax": 5, "FragmentCount": 2}, {"LevelMin": 6, "LevelMax": 10, "FragmentCount": 4}]}})");
  // Level 0 costs the same as level 1. From there the price grows with each level and is rounded
  // to whole stones only in the answer.
  const int expected[] = {10, 10, 11, 12, 13, 14, 15, 16, 18, 19, 21, 23};
  for (int level = 0; level < 12; ++level) EXPECT_EQ(config->GetSlotUpgradeCost(level), expected[level]) << level;
  EXPECT_EQ(config->GetPetStoneUpgradeCost(10), 21);
  // Growth over 5000 levels goes far beyond an int, so the price stops at the largest one instead
  // of turning negative.
  EXPECT_EQ(config->GetSlotUpgradeCost(5000), std::numeric_limits<int>::max());

  EXPECT_EQ(config->GetPetLevelUpgrade(4)->FragmentCount, 2);
  // Level 5 already takes the row that starts at 6, although the first row names 5 as its
  // LevelMax. An upgrade from 5 is thus priced by the level that it leads to.
  EXPECT_EQ(config->GetPetLevelUpgrade(5)->FragmentCount, 4);
  EXPECT_EQ(config->GetPetLevelUpgrade(10)->FragmentCount, 4);  // beyond all rows
}

TEST(ConfigHolder, QuestsAreFoundAndSortedByIdentifier) {
  SteppedEngine engine;
  const auto config = MakeConfig(R"({"QuestConfigSO": {"Groups": [
    {"GroupID": 3, "Quests": [{"ID": 30}, {"ID": 10}, {"ID": 20}]}, {"GroupID": 4, "Quests": [{"ID": 40, "TargetCount": 6}]}]}})");
  std::vector<int> order;
  // Sorted by identifier only here; ForEachQuest below keeps the order of the document, 30 before
  // 10.
  for (const QuestData* quest : config->GetSortedQuestsForGroup(3)) order.push_back(quest->ID);
  EXPECT_EQ(order, (std::vector{10, 20, 30}));
  EXPECT_EQ(config->GetQuestByID(40)->TargetCount, 6);
  EXPECT_EQ(config->GetQuestGroupID(40), 4);
  EXPECT_EQ(config->GetQuestGroupID(5), -1);
  order.clear();
  config->ForEachQuest([&](const QuestData& quest) { order.push_back(quest.ID); });
  EXPECT_EQ(order, (std::vector{30, 10, 20, 40}));
}

TEST(ConfigHolder, ShopItemsOfTheRaidKnowTheirShop) {
  SteppedEngine engine;
  const auto config = MakeConfig(R"({"BossRaidSystemConfig": {"BossRaidShopConfig": {"SubShops": [
    {"Id": 1, "ShopItems": [{"Id": 11}]}, {"Id": 2, "ShopItems": [{"Id": 21, "Price": 5}, {"Id": 11, "Price": 9}]}]}}})");
  EXPECT_EQ(config->GetBossRaidShopItemById(21)->Price, 5);
  EXPECT_EQ(config->GetBossRaidSubShopByItemId(21)->Id, 2);
  // Item 11 stands in both shops, and the first shop that holds it is the answer.
  EXPECT_EQ(config->GetBossRaidSubShopByItemId(11)->Id, 1);
  EXPECT_EQ(config->GetBossRaidSubShopByItemId(12), nullptr);
}

TEST(ConfigFiles, AMistakeIsAnErrorWithItsPlace) {
  SteppedEngine engine;
  const auto messageOf = [](std::string_view json) -> std::string {
    try {
      // Reads into a new object each time, so that nothing from one document is left for the next.
      ConfigAssets().Read(json);
    } catch (const JsonError& error) {
      return error.what();
    }
    // An empty text means that no error came. Nothing can be found in it, so the expectations
    // below fail in that case too.
    return "";
  };
  // The three documents have an unknown field, an unknown name for a rarity and an unknown list.
  // For the field, the message has to give the index of the record, counted from 0.
  EXPECT_NE(messageOf(R"({"WeaponConfigs": [{"Id": 1}, {"Idd": 2}]})").find("WeaponConfigs[1]"), std::string::npos);
  EXPECT_NE(messageOf(R"({"WeaponConfigs": [{"Rarity": "Epik"}]})").find("Epik"), std::string::npos);
  EXPECT_NE(messageOf(R"({"Weapons": []})").find("Weapons"), std::string::npos);
}

}  // namespace
}  // namespace game

// What assets make of their rows: which of several counts, what is left out, what is worked out.
#include <gmock/gmock.h>

#include <set>

#include "config/assets/battle_pass_config_so.h"
#include "config/assets/economy_assets.h"
#include "config/assets/mail_exporter_so.h"
#include "config/assets/picture_assets.h"
#include "config/assets/quest_assets.h"
#include "config/assets/slot_assets.h"
#include "config/assets/survival_config.h"
#include "config/equipment_slot_catalog.h"
#include "config/records/maps.h"
#include "save/records/equipment.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_engine.h"
#include "tests/support/test_config.h"

namespace game {
namespace {

using testing::ElementsAre;

// A cycle is 100 + 10 + 50 + 0 = 160 long and begins anew from 1000. A season includes its start
// but not its end, so 1100 already lies in the gap. The next start is given only while no season
// runs.
TEST(BattlePassTimetable, SeasonsRunInTurnForEver) {
  BattlePassConfigSO pass;
  pass.FirstSeasonStartEpoch = 1000;
  pass.SeasonGroups = {{.SeasonDuration = 100, .GapToNextSeason = 10}, {.SeasonDuration = 50, .GapToNextSeason = 0}};
  struct Case {
    int64_t now;
    int group;  // 0: none runs
    int64_t start, end;
    std::optional<int64_t> next;
  };
  // The last row lies a billion cycles on, 105 into its cycle and so in the gap; LL keeps the
  // product from overflowing an int.
  for (const Case& each :
       std::vector<Case>{{999, 0, 0, 0, 1000},
                         {1000, 1, 1000, 1100, {}},
                         {1050, 1, 1000, 1100, {}},
                         {1100, 0, 0, 0, 1110},
                         {1110, 2, 1110, 1160, {}},
                         {1170, 1, 1160, 1260, {}},
                         {1000 + 160 * 1'000'000'000LL + 105, 0, 0, 0, 1000 + 160 * 1'000'000'000LL + 110}}) {
    SCOPED_TRACE(each.now);
    const std::optional<SeasonInfo> season = pass.SeasonAt(each.now);
    // Group points into SeasonGroups, so the difference gives its place, counted from 1 to leave 0
    // for none.
    EXPECT_EQ(season ? season->Group - pass.SeasonGroups.data() + 1 : 0, each.group);
    EXPECT_EQ(season ? season->Start : 0, each.start);
    EXPECT_EQ(season ? season->End : 0, each.end);
    EXPECT_EQ(pass.NextSeasonStart(each.now), each.next);
  }
  EXPECT_EQ(pass.CycleStart(1170), 1160);

  pass.SeasonGroups[1].SeasonDuration = 0;  // a mistake in the timetable: no season at all
  EXPECT_FALSE(pass.SeasonAt(1050));
  EXPECT_FALSE(pass.NextSeasonStart(1105));
}

// The hundreds of a slot number give its kind and the rest its place: 205 is Armor_5. Outside 0 to
// 399 the name falls back to the bare number.
TEST(Slots, AreNumberedByKind) {
  using Catalog = EquipmentSlotCatalog;
  struct Case {
    int slot;
    const char* name;
    EquipmentType fits;
  };
  for (const Case& each :
       {Case{0, "MainWeapon_0", EquipmentType::Weapon}, Case{99, "MainWeapon_99", EquipmentType::None},
        Case{100, "SupportWeapon_0", EquipmentType::Weapon}, Case{199, "SupportWeapon_99", EquipmentType::Weapon},
        Case{205, "Armor_5", EquipmentType::Armor}, Case{399, "Accessory_99", EquipmentType::Accessory}}) {
    EXPECT_EQ(Catalog::GetDisplayName(each.slot), each.name);
    EXPECT_TRUE(Catalog::IsCompatible(each.slot, each.fits)) << each.slot;
    // Two kinds further on, weapon slots trade places with armour and accessories. One kind
    // further would not do, as 0 would become 100, which takes weapons too.
    EXPECT_FALSE(Catalog::IsCompatible((each.slot + 200) % 400, each.fits)) << each.slot;
  }
  EXPECT_EQ(Catalog::GetDisplayName(-1), "Slot_-1");
  EXPECT_EQ(Catalog::GetDisplayName(450), "Slot_450");
  EXPECT_FALSE(Catalog::IsWeaponSlot(-1));
  // The argument counts the support slots, and -1 gives none; the other kinds get one slot each
  // regardless.
  EXPECT_THAT(Catalog::EnumerateDefaultSlotIds(3), ElementsAre(0, 100, 101, 102, 200, 300));
  EXPECT_THAT(Catalog::EnumerateDefaultSlotIds(-1), ElementsAre(0, 200, 300));
}

TEST(Slots, OpenByStageAndTakeWhatFits) {
  SteppedEngine engine;
  // Of the two rows for slot 1 the first counts, which asks for no stage. Slots 250 and 150 stand
  // in the wrong list and are dropped, which leaves two rows in each.
  const auto config = MakeConfig(R"({
    "ArmorConfigs": [{"Id": 21, "ArmorType": "Helmet"}, {"Id": 22, "ArmorType": "Boots"}],
    "InventorySlotConfigSO": {
      "weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 1, "LevelOpen": 5}, {"SlotId": 2, "LevelOpen": 4}, {"SlotId": 250}],
      "armorSlotConfigs": [{"SlotId": 201, "LevelOpen": 3},
                           {"SlotId": 202, "HasArmorTypeRestriction": true, "AllowedArmorType": "Boots"}, {"SlotId": 150}]}})");
  PlayerData player;
  player.MapStage = 3;
  const InventorySlotConfigSO& slots = *config->InventorySlotConfigSO;
  EXPECT_EQ(slots.GetWeaponSlotConfigs().size(), 2u);
  EXPECT_EQ(slots.GetArmorSlotConfigs().size(), 2u);
  std::vector<int> open;
  // At stage 3, slot 2 is shut because it opens at 4, while 201 has just opened.
  for (const int slot : {1, 2, 3, 150, 201, 202, 250})
    if (slots.IsSlotUnlocked(slot, &player)) open.push_back(slot);
  EXPECT_THAT(open, ElementsAre(1, 3, 150, 201, 202, 250));  // those without a row as well
  EXPECT_FALSE(slots.IsSlotUnlocked(1));                     // nobody plays

  // An item fits when the slot is open, takes its kind and, where a row restricts it, its armour
  // type. Id 99 has no config, so there is no type that could match.
  const auto fits = [&](int slot, EquipmentType type, int id) {
    OwnedEquipmentData item;
    item.EquipmentType = type, item.EquipmentId = id;
    return slots.CanEquipToSlot(slot, &item, &player);
  };
  EXPECT_TRUE(fits(1, EquipmentType::Weapon, 111));
  EXPECT_FALSE(fits(2, EquipmentType::Weapon, 111));
  EXPECT_FALSE(fits(201, EquipmentType::Weapon, 111));
  EXPECT_TRUE(fits(201, EquipmentType::Armor, 21));
  EXPECT_FALSE(fits(202, EquipmentType::Armor, 21));
  EXPECT_TRUE(fits(202, EquipmentType::Armor, 22));
  EXPECT_FALSE(fits(202, EquipmentType::Armor, 99));  // unknown
  EXPECT_FALSE(slots.CanEquipToSlot(1, nullptr, &player));
}

// At 9 points a shovel, 100 points make 11 and leave 1. A price of 0 yields no shovels instead of
// a division by zero.
TEST(Forge, TurnsPointsIntoShovels) {
  ForgeConfigSO forge;
  EXPECT_EQ(forge.GetPointsByRarity(Rarity::Epic), 27);
  EXPECT_EQ(forge.CalculateShovels(100), 11);
  EXPECT_EQ(forge.CalculateRemainderPoints(100), 1);
  forge.pointsPerShovel = 0;
  EXPECT_EQ(forge.CalculateShovels(100), 0);
}

// Of rows with the same key the first counts. A quest row with target 0 serves other targets of
// its type, but not the other way round: asking for target 0 doesn't find the row for 5. A row
// without a picture counts as none.
TEST(Pictures, OneRowCountsForEachKey) {
  RewardItemSO rewards;
  rewards.rewardItems = {{0, RewardType::Gem, {"first"}}, {0, RewardType::Gem, {"second"}}};
  EXPECT_EQ(rewards.GetRewardItem(RewardType::Gem, 0)->Icon.text, "first");
  EXPECT_EQ(rewards.GetRewardItem(RewardType::Gem, 7), nullptr);

  QuestIconConfigSO quests;
  quests.Mappings = {{QuestType::Merge, 0, {"merge"}}, {QuestType::Login, 5, {"fifth"}}, {QuestType::Login, 6, {}}};
  quests.GroupMappings = {{0, {"none"}}, {2, {"chapter"}}};
  EXPECT_TRUE(quests.HasIcon(QuestType::Merge, 6));
  EXPECT_TRUE(quests.HasIcon(QuestType::Login, 5));
  EXPECT_FALSE(quests.HasIcon(QuestType::Login, 6));
  EXPECT_FALSE(quests.HasIcon(QuestType::Login, 0));
  EXPECT_TRUE(quests.HasGroupIcon(2));
  EXPECT_FALSE(quests.HasGroupIcon(0));
}

// Rows that changed in place are found by their new keys once the designer says so.
TEST(Pictures, DesignersFillAndRenewTheirTables) {
  EquipmentBadgeConfigSO badges;
  badges.rarityBadgeSprites = {{Rarity::Legendary, {"sun"}}, {Rarity::Common, {"leaf"}}};
  // Adds rows for the missing values and puts them in order, so the leaf, given second, moves to
  // the front with its picture.
  badges.SyncEnumValues();
  ASSERT_EQ(badges.rarityBadgeSprites.size(), 6u);
  EXPECT_EQ(badges.rarityBadgeSprites.front().Sprite.text, "leaf");
  EXPECT_EQ(badges.damageTypeBadgeSprites.size(), 4u);  // none is no element

  QuestIconConfigSO quests;
  quests.Mappings = {{QuestType::Login, 5, {"fifth"}}};
  // This lookup comes first on purpose: it uses the old key before the row changes, so the checks
  // below show that InvalidateCache renews the answer.
  EXPECT_TRUE(quests.HasIcon(QuestType::Login, 5));
  quests.Mappings[0].TargetID = 6;
  quests.InvalidateCache();
  EXPECT_TRUE(quests.HasIcon(QuestType::Login, 6));
  EXPECT_FALSE(quests.HasIcon(QuestType::Login, 5));
}

TEST(SpawnRegion, PaysOneOfItsRewards) {
  SteppedEngine engine;
  const RewardItems rewards = {{RewardType::Gem, 0, 1}, {RewardType::UpgradeStone, 0, 2}};
  // The quantities 1 and 2 tell the rewards apart. With even odds, 50 draws miss one of them once
  // in 2^49 runs.
  std::set<float> drawn;
  for (int i = 0; i < 50; ++i) {
    const RewardItems one = SpawnPointData::GetRandomReward(rewards);
    ASSERT_EQ(one.size(), 1u);
    drawn.insert(one[0].Quantity);
  }
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_TRUE(SpawnPointData::GetRandomReward({}).empty());
}

// Levels past the tenth go round from 6 to 10, five in turn: 11 gives 6, 15 gives 10 and 16 gives
// 6 again. A loop that starts past the list leaves the level as it is.
TEST(Levels, RepeatPastTheList) {
  LevelConfigSO levels;
  levels.LevelConfigDataList.resize(10);
  levels.LevelStartLoopCampaign = 6;
  std::vector<int> loaded;
  for (const int level : {10, 11, 15, 16}) loaded.push_back(levels.GetLevelToLoad(level));
  EXPECT_THAT(loaded, ElementsAre(10, 6, 10, 6));
  levels.LevelStartLoopCampaign = 11;
  EXPECT_EQ(levels.GetLevelToLoad(12), 12);
}

TEST(Survival, WeightsShareTheOddsAndMapsTheEnemies) {
  using enum EnemyType;
  SurvivalConfig rules;  // 70, 25 and 5
  // A bound belongs to the share below it: 70 is still Normal and 95 still Elite.
  const std::pair<float, EnemyType> odds[] = {{0, Normal}, {70, Normal},  {70.1f, Elite},
                                              {95, Elite}, {95.1f, Boss}, {100, Boss}};
  for (const auto& [percent, rarity] : odds) EXPECT_EQ(rules.RarityAt(percent), rarity) << percent;
  // Weights needn't add up to 100: 1, 0 and 1 give two halves, and a weight of 0 is passed over.
  rules.CommonSetting.Weight = 1, rules.EliteSetting.Weight = 0, rules.BossSetting.Weight = 1;
  EXPECT_EQ(rules.RarityAt(50), Normal);
  EXPECT_EQ(rules.RarityAt(51), Boss);

  rules.MapEnemyPools = {{.MapLevel = 1, .CommonEnemyIds = {1, 2}, .BossEnemyIds = {4}},
                         {.MapLevel = 3, .CommonEnemyIds = {2, 8}}};
  EXPECT_THAT(rules.GetUnlockedEnemyIds(Normal, 2), ElementsAre(1, 2));
  // Pools add up over the maps reached, and 2 appears twice because both maps name it.
  EXPECT_THAT(rules.GetUnlockedEnemyIds(Normal, 3), ElementsAre(1, 2, 2, 8));
  EXPECT_THAT(rules.GetUnlockedEnemyIds(Boss, 3), ElementsAre(4));
  EXPECT_THAT(rules.GetUnlockedEnemyIds(MiniBoss, 3), ElementsAre());
}

// Unlike the reward pictures above, a later row replaces an earlier one with the same week.
// Unknown days and weeks give an empty list.
TEST(DailyGifts, TheLastOfEqualWeeksCounts) {
  DailyGiftConfigSO gifts;
  gifts.weeklyRewards = {{1, {}}, {1, {{3, {{RewardType::Gem, 0, 50}}}}}};
  EXPECT_EQ(gifts.GetRewardItems(1, 3).size(), 1u);
  EXPECT_TRUE(gifts.GetRewardItems(1, 4).empty());
  EXPECT_TRUE(gifts.GetDailyRewardsForWeek(2).empty());
}

TEST(Letters, CarryOneTextForEachLanguage) {
  MailExporterSO exporter;
  MailDataAuthoring mail{.Id = "a"};
  // The later English title wins, and the one without a language is dropped.
  mail.Titles = {{"English", "old"}, {"English", "new"}, {"", "nobody's"}};
  exporter.Mails = {mail};
  EXPECT_THAT(exporter.ExportToRuntimeData()[0].Title, ElementsAre(testing::Pair("English", "new")));

  const LocalizedStrings all = MailExporterSO::EnsureLanguages({{"English", "Hello"}});
  EXPECT_EQ(all.size(), 18u);
  EXPECT_EQ(all[0].Text, "Hello");
  // Completing a list that is already complete adds nothing.
  EXPECT_EQ(MailExporterSO::EnsureLanguages(all).size(), 18u);
}

}  // namespace
}  // namespace game

/*
 * Checks the configuration records by themselves, without a running game. The first tests take
 * them through the binary form and through JSON, and pin down sizes in bytes, what older data
 * leaves unset and which defaults survive a document. The others call the small methods that
 * records carry: turning relic shapes, finding reward brackets and ranks, and adding up skill
 * damage. Changing a record's members can break the expected sizes even where its behaviour is the
 * same.
 */
#include <gtest/gtest.h>

#include "config/records/advertising.h"
#include "config/records/arena.h"
#include "config/records/attacks.h"
#include "config/records/battle_pass.h"
#include "config/records/boss_raid.h"
#include "config/records/combat.h"
#include "config/records/economy.h"
#include "config/records/enemies.h"
#include "config/records/equipment.h"
#include "config/records/essence_hunt.h"
#include "config/records/feature_flags.h"
#include "config/records/maps.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "config/records/skills.h"
#include "config/records/tower.h"
#include "engine/base/binary.h"
#include "engine/base/records.h"

namespace game {
namespace {

TEST(ConfigRecords, AreCompactInBinary) {
  EXPECT_EQ(ToBinary(SpawnPointData()).size(), 1u + 4 + 41 + 4 + 21 + 4);  // its vectors take 12 bytes each
  WeaponConfig weapon{.Id = 5};
  weapon.StatBonuses.resize(2);
  weapon.SkillDamage = 3;
  std::string bytes = ToBinary(weapon);
  // Adds up to 89 bytes, of which the two bonuses take 12 each.
  EXPECT_EQ(bytes.size(), 1u + 4 + 16 + 4 + 2 * 12 + 16 + 24);  // count, text, numbers, bonuses, stat, numbers
  EXPECT_EQ(FromBinary<WeaponConfig>(bytes)->SkillDamage, 3);
  // The first byte is the number of members written. With 5 the reader stops before SkillDamage,
  // which becomes 0 and not the 1.1 that a JSON document without it gives.
  bytes[0] = 5;  // from an older game
  EXPECT_EQ(FromBinary<WeaponConfig>(bytes)->SkillDamage, 0);
  EXPECT_EQ(FromBinary<WeaponConfig>(bytes)->Id, 5);
  // A count that doesn't fit the record is refused with an exception instead of being read as far
  // as it goes.
  bytes[0] = 14;
  EXPECT_THROW(FromBinary<WeaponConfig>(bytes), BinaryError);

  const MapSpawnData map{.MapId = 3, .WeakenDamageType{{}}, .K = 450};
  bytes = ToBinary(map);
  EXPECT_EQ(bytes.size(), 1u + 4 + 4 + 4 + 4 + 4 + 1 + 4 + 4 + 4);  // its EquipmentUnlockData is absent
  EXPECT_EQ(FromBinary<MapSpawnData>(bytes)->K, 450);
  // Present but empty is kept apart from absent in the binary form too.
  EXPECT_TRUE(FromBinary<MapSpawnData>(bytes)->WeakenDamageType);
}

TEST(ConfigRecords, WhatADocumentLeavesOutKeepsItsDefault) {
  // A null counts as left out, and a name that the record doesn't have is passed over.
  const auto weapon = FromJson<WeaponConfig>(R"({"Id": 7, "Name": "stick", "SkillDamage": null, "Colour": "red"})");
  EXPECT_EQ(weapon.Id, 7);
  EXPECT_EQ(weapon.DamageType, DamageType::None);
  EXPECT_FLOAT_EQ(weapon.SkillDamage, 1.1f);
  EXPECT_TRUE(weapon.StatBonuses.empty());

  // Defaults hold at each depth: the region inside the map inside the list still gets its own
  // cooldown.
  const auto maps = FromJson<MapConfigData>(
      R"({"Maps": [{"MapId": 1, "WeakenDamageType": [], "SpawnRegions": [{"position": {"x": 1, "y": 2, "z": 3, "magnitude": 9}}]}]})");
  const MapSpawnData& map = maps.Maps.at(0);
  EXPECT_EQ(maps.FreeTeleportCount, 10);
  EXPECT_TRUE(map.WeakenDamageType);  // there and empty, unlike absent
  EXPECT_FALSE(map.EquipmentUnlockData);
  EXPECT_EQ(map.SpawnRegions.at(0).position, (Vector3{1, 2, 3}));
  EXPECT_EQ(map.SpawnRegions.at(0).pointCooldown, 15);
}

TEST(ConfigRecords, AListInADocumentReplacesTheDefaultOne) {
  // The null entry is dropped, so one of the document's two remains, and none of the two defaults
  // is mixed in. Without the list both defaults stay.
  const auto rules =
      FromJson<InterstitialAdsRuleConfigData>(R"({"Checkpoints": [null, {"CheckpointId": "d1", "Day": 1}]})");
  ASSERT_EQ(rules.Checkpoints.size(), 1u);
  EXPECT_EQ(rules.Checkpoints[0].CheckpointId, "d1");
  EXPECT_EQ(FromJson<InterstitialAdsRuleConfigData>("{}").Checkpoints.size(), 2u);
}

TEST(ConfigRecords, TheSizeOfTheDiggingBoardNeverComesFromADocument) {
  // The size is neither read nor written: a document asking for 3 by 3 still gives 7 by 7, while
  // its shapes are taken.
  const auto board =
      FromJson<RelicMinigameConfig>(R"({"TableSize": {"x": 3, "y": 3}, "Shapes": [{"Offsets": [{"x": 1, "y": 0}]}]})");
  EXPECT_EQ(board.TableSize, (Vector2Int{7, 7}));
  EXPECT_TRUE(board.Shapes.at(0).ContainsOffset(1, 0));
  EXPECT_EQ(ToJson(board).find("TableSize"), std::string::npos);
}

TEST(RelicShape, TurnsAboutItsCorner) {
  const std::vector<RelicShapeConfig> shapes = RelicShapeConfig::GetDefaultShapes();
  // Width, then height, in the order of the default shapes; changing that order breaks this list.
  const Vector2Int sizes[] = {{2, 2}, {1, 3}, {2, 2}, {1, 2}, {1, 1}};
  for (size_t i = 0; i < shapes.size(); ++i) EXPECT_EQ(shapes[i].GetSize(), sizes[i]) << i;
  EXPECT_EQ(RelicShapeConfig().GetSize(), (Vector2Int{0, 0}));

  RelicShapeConfig line = shapes[1];
  line.RotateClockwise();
  // The upright line now lies along x, with its corner still at 0, 0 and no negative offsets. The
  // comparison covers the order of the cells as well.
  EXPECT_EQ(line.Offsets, (std::vector<Vector2Int>{{0, 0}, {1, 0}, {2, 0}}));
  // Three more turns make four, which is a full circle.
  for (int turn = 0; turn < 3; ++turn) line.RotateClockwise();
  EXPECT_EQ(line.GetSize(), (Vector2Int{1, 3}));

  // A toggle removes a cell that is there and adds one that isn't, so the count goes from 3 to 2
  // and back to 3.
  line.ToggleOffset(0, 1);
  EXPECT_FALSE(line.ContainsOffset(0, 1));
  line.ToggleOffset(0, 1);
  EXPECT_EQ(line.CellCount(), 3);
}

TEST(ArenaRecords, BracketsAndRanksFollowTheList) {
  RankConfig rank;
  // Both ends of a bracket belong to it, so place 3 is still in the first. An end of 0 means no
  // end, which puts place 500 in the last one. Place 0 is in none.
  rank.LeaderboardRewards = {{1, 3, {}, {}}, {4, 10, {}, {}}, {11, 0, {}, {}}};
  EXPECT_EQ(rank.GetRewardConfig(0), nullptr);
  // The results point into the list itself, so they hold only as long as it isn't resized.
  EXPECT_EQ(rank.GetRewardConfig(3), &rank.LeaderboardRewards[0]);
  EXPECT_EQ(rank.GetRewardConfig(500), &rank.LeaderboardRewards[2]);

  ArenaSystemConfig arena;
  // Champion is left out on purpose, for the last expectation.
  for (RankType type : {RankType::Novice, RankType::Elite, RankType::Veteran, RankType::Ascendant})
    arena.RankConfigs.emplace_back().Rank = type;
  EXPECT_EQ(arena.GetNextRankConfig(RankType::Novice), &arena.RankConfigs[1]);
  EXPECT_EQ(arena.GetNextRankConfig(RankType::Ascendant), nullptr);
  EXPECT_EQ(arena.GetNextRankConfig(RankType::Champion), &arena.RankConfigs[3]);  // not in the list: the next number
}

TEST(SkillRecords, OnlyAWeaponAddsItsDamage) {
  SkillDamageEffectData effect;
  effect.WeaponBaseDamageMultiplier = 1.5f, effect.AdditionalWeaponDamageMultiplier = 0.2f, effect.FlatBonusDamage = 10;
  EquipmentData item{.Type = EquipmentType::Weapon, .BaseDamage = 100};
  // 100 * 1.5 is 150, a fifth more is 180, and the flat 10 makes 190. The additional multiplier
  // thus raises the product and isn't added to the first. Without a weapon only the flat 10
  // remains.
  EXPECT_FLOAT_EQ(effect.GetBaseDamageBonus(&item), 190);
  item.Type = EquipmentType::Armor;
  EXPECT_FLOAT_EQ(effect.GetBaseDamageBonus(&item), 10);
  EXPECT_FLOAT_EQ(effect.GetBaseDamageBonus(nullptr), 10);
}

}  // namespace
}  // namespace game

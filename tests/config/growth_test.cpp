/*
 * Checks the growth formulas and lookups of InfinityHelper against numbers worked out beforehand.
 * The tests build their few records by hand and set up no ConfigHolder, so a change to the game's
 * data does not touch them. Those that need maps get a new list from MakeMaps each time and share
 * no state. Much of what they ask lies at the edges: maps beyond the last, kinds without a
 * counterpart, floors past the table.
 */
#include <gtest/gtest.h>

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/equipment.h"
#include "config/records/maps.h"
#include "config/records/reward_item.h"
#include "config/records/tower.h"
#include "config/tower_growth.h"

using namespace game;
namespace H = InfinityHelper;

namespace {

// Three maps: the second weakens strikes, the third strikes and pierces. The first has no list at all.
H::Maps MakeMaps() {
  H::Maps maps(3);
  // Ids start at 1, so the map with id 3 is at position 2.
  for (int i = 0; i < 3; ++i) maps[static_cast<size_t>(i)].MapId = i + 1;
  maps[1].WeakenDamageType = {DamageType::Strike};
  maps[2].WeakenDamageType = {DamageType::Strike, DamageType::Pierce};
  maps[2].StatsUnlocked = {RewardType::MaxHealth};
  maps[1].EquipmentUnlockData = {{WeaponType::Sword}, {{ArmorType::Helmet, StatType::SlashDefense}}};
  return maps;
}

}  // namespace

TEST(Growth, StatsGrowWithTheReachedMap) {
  const H::Maps maps = MakeMaps();
  EXPECT_FLOAT_EQ(H::CalculateNewAtkStat(10, 6, 1, 0.5f, 1), 80);
  EXPECT_FLOAT_EQ(H::CalculateNewAtkStat(10, 3, 2, 0.5f, 0), 15);
  // The same 15 as above, though 50 stands where 3 did: past the third map nothing more is added.
  EXPECT_FLOAT_EQ(H::CalculateNewOtherStat(10, 50, 2, 0.5f, 0, maps), 15);
  EXPECT_FLOAT_EQ(H::CalculateNewOtherStat(9, -4, 1, 1, 1, maps), 6);
  // The answer is the last map reached that does not weaken the kind. Of three maps, slashes get
  // 3, pierces 2 as the third weakens them, strikes 1 as both later ones do. Plain attack has no
  // kind and gets the reached map itself.
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::SlashAttack, 9, maps), 3);
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::PierceAttack, 9, maps), 2);
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::StrikeAttack, 9, maps), 1);
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::Attack, 2, maps), 2);
  // Only the third map unlocks a stat, and 7 lies beyond the end of the list.
  EXPECT_EQ(H::GetAllUnlockedRewardStatsType(maps, 7), std::vector{RewardType::MaxHealth});
  EXPECT_TRUE(H::GetAllUnlockedRewardStatsType({}, 1).empty());
}

TEST(Growth, KindsOfDamageLeadToTheirStats) {
  EXPECT_EQ(H::GetDamageTypeFromRewardType(RewardType::MagicAttack), DamageType::Magic);
  EXPECT_EQ(H::GetDamageTypeFromRewardType(RewardType::Attack), DamageType::None);
  EXPECT_EQ(H::GetDamageTypeFromResistant(StatType::StrikeResistance), DamageType::Strike);
  // Only resistances lead to a kind of damage; a defence gives None.
  EXPECT_EQ(H::GetDamageTypeFromResistant(StatType::StrikeDefense), DamageType::None);
  EXPECT_EQ(H::GetRewardTypeFromDamageType(DamageType::Slash), RewardType::SlashAttack);
  EXPECT_EQ(H::GetRewardTypeFromDamageType(DamageType::None), RewardType::Attack);
  EXPECT_EQ(H::GetRewardTypeFromStatType(StatType::MagicDefense), RewardType::MagicDefense);
  // What has no counterpart falls back to plain Attack. The scythe below is different: it throws.
  EXPECT_EQ(H::GetRewardTypeFromStatType(StatType::MagicResistance), RewardType::Attack);
  EXPECT_EQ(H::GetRewardTypeFromWeaponType(WeaponType::Hammer), RewardType::StrikeAttack);
  EXPECT_THROW(H::GetRewardTypeFromWeaponType(WeaponType::Scythe), std::out_of_range);
}

TEST(Growth, EquipmentUnlocksWithItsMap) {
  const H::Maps maps = MakeMaps();
  std::vector<WeaponConfig> weapons(3);
  weapons[0].Id = 111, weapons[0].WeaponType = WeaponType::Sword;
  weapons[1].Id = 211, weapons[1].WeaponType = WeaponType::Bow;
  weapons[2].Id = 112, weapons[2].WeaponType = WeaponType::Sword, weapons[2].Rarity = Rarity::Rare;
  // The bow drops out by its kind and 112 by its rarity, which leaves 111.
  EXPECT_EQ(H::GetListWeaponByRarity(Rarity::Common, weapons, 2, maps), std::vector{111});
  EXPECT_TRUE(H::GetListWeaponByRarity(Rarity::Common, weapons, 3, maps).empty());  // that map names no equipment
  std::vector<ArmorConfig> armors(2);
  // Neither sets an ArmorType, so only the defended stat tells the two apart.
  armors[0].Id = 1, armors[0].DefenseBonus.StatType = StatType::MagicDefense;
  armors[1].Id = 2, armors[1].DefenseBonus.StatType = StatType::SlashDefense;
  EXPECT_EQ(H::GetListArmorByRarity(Rarity::Common, armors, 2, maps), std::vector{2});
}

TEST(Growth, TowerFloorsBeyondTheConfiguredOnes) {
  const std::vector<TowerPowerMultiplierConfig> rows{{1, 10, 1.0f, 5, 0.1f, 1}, {11, 20, 2.0f, 6, 0.2f, 1}};
  H::PowerMultiplierCache cache;
  // The cache holds health only, for floors 1 to 20. Floor 25 lies past both cache and rows, and
  // there the value keeps growing.
  for (const auto& row : rows)
    for (int floor = row.StartFloor; floor <= row.EndFloor; ++floor) cache[floor] = row.HpMultiplier;
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(15, rows, cache, StatType::MaxHealth), 2);
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(25, rows, cache, StatType::MaxHealth), 2.75f);
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(25, rows, cache, StatType::Attack), 11);
  // A floor below the first row gives the neutral factor 1, even with an empty cache.
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(-3, rows, {}, StatType::Attack), 1);
  struct {
    // Past floorMax the floors from startLoop on repeat. With 100 and 51 the loop is 50 long: 101
    // gives 51, 150 gives 100, 151 gives 51 again. In the last case the loop would start after the
    // end, so the floor stays 9.
    int floorMax, startLoop, floor, expected;
  } cases[] = {{100, 51, 100, 100}, {100, 51, 101, 51}, {100, 51, 150, 100},
               {100, 51, 151, 51},  {100, 1, 101, 1},   {5, 6, 9, 9}};
  for (const auto& c : cases) EXPECT_EQ(H::CalulateRealFloorConfig(c.floorMax, c.startLoop, c.floor), c.expected);
}

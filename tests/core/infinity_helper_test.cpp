/*
 * Pins down the rules for growth by map, unlocked equipment, tower floors, short numbers and
 * dressing a character. Most checks are plain calls with small hand-made tables, so no engine is
 * needed; only pet fragments and dressing read the loaded configuration, which needs a running
 * engine and MakeConfig first. Many cases lie just outside the tables, since callers rely on a
 * fallback there.
 */
#include "core/infinity_helper.h"

#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "save/records/equipment.h"
#include "tests/support/stepped_engine.h"
#include "tests/support/test_config.h"

using namespace game;
using H = InfinityHelper;

namespace {

// Three maps: the second weakens strikes, the third strikes and pierces. The first has no list at all.
H::Maps MakeMaps() {
  H::Maps maps(3);
  for (int i = 0; i < 3; ++i) maps[static_cast<size_t>(i)].MapId = i + 1;
  maps[1].WeakenDamageType = {DamageType::Strike};
  maps[2].WeakenDamageType = {DamageType::Strike, DamageType::Pierce};
  maps[2].StatsUnlocked = {RewardType::MaxHealth};
  // Only the second map names equipment: swords, and helmets that defend against slashes.
  maps[1].EquipmentUnlockData = {{WeaponType::Sword}, {{ArmorType::Helmet, StatType::SlashDefense}}};
  return maps;
}

}  // namespace

TEST(InfinityHelper, StatsGrowWithTheReachedMap) {
  const H::Maps maps = MakeMaps();
  EXPECT_FLOAT_EQ(H::CalculateNewAtkStat(10, 6, 1, 0.5f, 1), 80);
  EXPECT_FLOAT_EQ(H::CalculateNewAtkStat(10, 3, 2, 0.5f, 0), 15);
  // Map 50 is beyond the three maps and -4 is before the first; both still have a stat.
  EXPECT_FLOAT_EQ(H::CalculateNewOtherStat(10, 50, 2, 0.5f, 0, maps), 15);
  EXPECT_FLOAT_EQ(H::CalculateNewOtherStat(9, -4, 1, 1, 1, maps), 6);
  // The answer is the latest reached map that doesn't weaken this kind of damage. Map 9 counts as
  // the last one, 3. Slash is never weakened, so 3; pierce is weakened on 3, so 2; strike is
  // weakened on 2 and 3, so 1.
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::SlashAttack, 9, maps), 3);
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::PierceAttack, 9, maps), 2);
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::StrikeAttack, 9, maps), 1);
  EXPECT_EQ(H::GetMapHasBoostAtkStat(RewardType::Attack, 2, maps), 2);
  // Reaching past the last map unlocks what all three maps offer.
  EXPECT_EQ(H::GetAllUnlockedRewardStatsType(maps, 7), std::vector{RewardType::MaxHealth});
  EXPECT_TRUE(H::GetAllUnlockedRewardStatsType({}, 1).empty());
}

TEST(InfinityHelper, KindsOfDamageLeadToTheirStats) {
  EXPECT_EQ(H::GetDamageTypeFromRewardType(RewardType::MagicAttack), DamageType::Magic);
  EXPECT_EQ(H::GetDamageTypeFromRewardType(RewardType::Attack), DamageType::None);
  EXPECT_EQ(H::GetDamageTypeFromResistant(StatType::StrikeResistance), DamageType::Strike);
  // Only resistances are translated here; a defence has no kind of damage.
  EXPECT_EQ(H::GetDamageTypeFromResistant(StatType::StrikeDefense), DamageType::None);
  EXPECT_EQ(H::GetRewardTypeFromDamageType(DamageType::Slash), RewardType::SlashAttack);
  EXPECT_EQ(H::GetRewardTypeFromDamageType(DamageType::None), RewardType::Attack);
  EXPECT_EQ(H::GetRewardTypeFromStatType(StatType::MagicDefense), RewardType::MagicDefense);
  // A stat without a reward of its own falls back to the general attack.
  EXPECT_EQ(H::GetRewardTypeFromStatType(StatType::MagicResistance), RewardType::Attack);
  EXPECT_EQ(H::GetRewardTypeFromWeaponType(WeaponType::Hammer), RewardType::StrikeAttack);
  // Unlike the other translations this one has no fallback, so a weapon type without an entry
  // throws.
  EXPECT_THROW(H::GetRewardTypeFromWeaponType(WeaponType::Scythe), std::out_of_range);
}

TEST(InfinityHelper, EquipmentUnlocksWithItsMap) {
  const H::Maps maps = MakeMaps();
  std::vector<WeaponConfig> weapons(3);
  weapons[0].Id = 111, weapons[0].WeaponType = WeaponType::Sword;
  weapons[1].Id = 211, weapons[1].WeaponType = WeaponType::Bow;
  weapons[2].Id = 112, weapons[2].WeaponType = WeaponType::Sword, weapons[2].Rarity = Rarity::Rare;
  // The bow isn't unlocked on map 2 and the other sword is rare, which leaves 111.
  EXPECT_EQ(H::GetListWeaponByRarity(Rarity::Common, weapons, 2, maps), std::vector{111});
  EXPECT_TRUE(H::GetListWeaponByRarity(Rarity::Common, weapons, 3, maps).empty());  // that map names no equipment
  std::vector<ArmorConfig> armors(2);
  // Both armours have the same type, so the stat of the defence bonus alone decides.
  armors[0].Id = 1, armors[0].DefenseBonus.StatType = StatType::MagicDefense;
  armors[1].Id = 2, armors[1].DefenseBonus.StatType = StatType::SlashDefense;
  EXPECT_EQ(H::GetListArmorByRarity(Rarity::Common, armors, 2, maps), std::vector{2});
}

TEST(InfinityHelper, ArmourAndSpeed) {
  EXPECT_FLOAT_EQ(H::CalculateArmorDamageReduction(0, 100), 0);
  EXPECT_FLOAT_EQ(H::CalculateArmorDamageReduction(100, 100), 0.5f);
  // Zero against zero must give no reduction instead of an undefined quotient.
  EXPECT_FLOAT_EQ(H::CalculateArmorDamageReduction(0, 0), 0);
  EXPECT_FLOAT_EQ(H::CalculateBonusSpeed(0, 2, 1), 0);
  EXPECT_NEAR(H::CalculateBonusSpeed(50, 2, 1), 1.3142f, 1e-4f);
}

TEST(InfinityHelper, TowerFloorsBeyondTheConfiguredOnes) {
  const std::vector<TowerPowerMultiplierConfig> rows{{1, 10, 1.0f, 5, 0.1f, 1}, {11, 20, 2.0f, 6, 0.2f, 1}};
  // Holds the health multiplier of each configured floor, 1 to 20.
  H::PowerMultiplierCache cache;
  for (const auto& row : rows)
    for (int floor = row.StartFloor; floor <= row.EndFloor; ++floor) cache[floor] = row.HpMultiplier;
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(15, rows, cache, StatType::MaxHealth), 2);
  // Five floors past the last row the multiplier goes on growing, from 2 to 2.75.
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(25, rows, cache, StatType::MaxHealth), 2.75f);
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(25, rows, cache, StatType::Attack), 11);
  // Below the first floor the multiplier is neutral, even with an empty cache.
  EXPECT_FLOAT_EQ(H::GetPowerMultiplierByFloorId(-3, rows, {}, StatType::Attack), 1);
  struct {
    // Floors above the maximum repeat the stretch from startLoop to floorMax. With 51 to 100 that
    // is 50 floors: 101 starts again at 51, 150 is 100 and 151 is 51 once more. In the last case
    // the loop would start after the maximum and have no length, so the floor stays as it is.
    int floorMax, startLoop, floor, expected;
  } cases[] = {{100, 51, 100, 100}, {100, 51, 101, 51}, {100, 51, 150, 100},
               {100, 51, 151, 51},  {100, 1, 101, 1},   {5, 6, 9, 9}};
  for (const auto& c : cases) EXPECT_EQ(H::CalulateRealFloorConfig(c.floorMax, c.startLoop, c.floor), c.expected);
}

TEST(InfinityHelper, ShortNumbers) {
  struct {
    float value;
    // The second text is for FormatValueVer2, which rounds amounts below a thousand to whole
    // numbers.
    const char *text, *whole;
  } cases[] = {{999, "999", "999"},
               {999.5f, "999.5", "1000"},
               {1000, "1K", "1K"},
               {1500, "1.5K", "1.5K"},
               {1'234'567, "1.23M", "1.23M"},
               {2.5e9f, "2.5B", "2.5B"},
               {-5000, "-5000", "-5000"},
               {999'999, "1000K", "1000K"},
               {1e15f, "1000T", "1000T"},
               {12.4f, "12.4", "12"},
               {0, "0", "0"}};
  // The unit is chosen before rounding, so 999.5 becomes 1000 without a K and 999999 becomes
  // 1000K, not 1M. T is the last unit, and negative amounts are not shortened.
  for (const auto& c : cases) {
    EXPECT_EQ(H::FormatValue(c.value), c.text);
    EXPECT_EQ(H::FormatValueVer2(c.value), c.whole);
  }
  EXPECT_EQ(H::FormatValue(12.345f, 1), "12.3");
  EXPECT_EQ(H::FormatValue(1500, 1), "1.5K");
  // The type of the second argument matters: a number limits the decimals, true adds a percent
  // sign.
  EXPECT_EQ(H::FormatValue(1500, true), "1.5K%");
  // The colour is written without its alpha.
  EXPECT_EQ(H::BuildStringColor("abc", {1, 0, 0, 0.5f}), "<color=#FF0000>abc</color>");
}

TEST(InfinityHelper, FragmentsForAPetsNextLevel) {
  SteppedEngine engine;
  // Without a configuration the answer is -1, not 0.
  EXPECT_EQ(H::GetFragmentCountForNextLevel(1), -1);
  MakeConfig(R"({"PetSystemConfig": {"LevelUpgrades": [{"LevelMin": 1, "LevelMax": 5, "FragmentCount": 2}]}})");
  EXPECT_EQ(H::GetFragmentCountForNextLevel(4), 2);
}

// ---- characters dressed as a record says ----

namespace {

// Notes what it is told to wear, in order, instead of equipping it.
struct Mannequin : PlayerWeaponLoadoutController {
  std::string worn;
  void EquipWeapon(const WeaponEquipData& weapon) override {
    worn += Format("{0}{1}({2}) ", weapon.MountMode == WeaponMountMode::MainEquipped ? "held " : "floating ",
                   weapon.WeaponConfig->Id, weapon.SlotLevel);
  }
  void EquipArmor(const ArmorEquipData& armor) override {
    worn += Format("armor {0}({1}) ", armor.ArmorConfig->Id, armor.SlotLevel);
  }
};

}  // namespace

TEST(InfinityHelper, DressesACharacterWithWhatTheConfigurationHas) {
  SteppedEngine engine;
  MakeConfig(R"({"WeaponConfigs": [{"Id": 111}, {"Id": 212}], "ArmorConfigs": [{"Id": 111}]})");
  Mannequin mannequin;
  const auto in = [](int slot, int item, int level) {
    return SlotEquipment{.EquipmentInsId = "x", .EquipmentId = item, .SlotID = slot, .Level = level};
  };
  // The slot decides how an item is used: 1 is held, 2 floats, 201 is armour. So 111 can be a
  // weapon and an armour at once. Weapon 999 is not configured, and 212 is configured only as a
  // weapon, so slot 202 stays empty; both are passed over without a failure.
  H::LoadWeapons({in(1, 111, 5), in(2, 212, 1), in(3, 999, 1), in(201, 111, 3), in(202, 212, 1)}, mannequin);
  EXPECT_EQ(mannequin.worn, "held 111(5) floating 212(1) armor 111(3) ");
}

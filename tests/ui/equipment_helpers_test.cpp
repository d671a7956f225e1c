// What all screens of equipment share.
#include <gmock/gmock.h>

#include "engine/screen/text.h"
#include "save/records/equipment.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"
#include "ui/items/equipment_sort_helper.h"
#include "ui/items/rarity_stat_bonuses.h"

using namespace game;
using testing::ElementsAre;

// Checks two helpers against small configurations written in the tests: one sorts owned items, the
// other lists the bonuses that an item has or can still get. A SteppedGame has to exist before
// MakeConfig, which adds its object to the running scene. Results are turned into names or one
// line of text, so that a whole order is compared at once.
TEST(EquipmentOrder, PutsTheBestFirstAndWeaponsByWhatTheyDeal) {
  SteppedGame game;
  MakeConfig(R"({
    "WeaponConfigs": [{"Id": 1, "Rarity": "Epic", "DamageType": "Magic"}, {"Id": 2, "Rarity": "Rare", "DamageType": "Strike"},
                      {"Id": 3, "Rarity": "Epic", "DamageType": "Slash"}],
    "ArmorConfigs": [{"Id": 1, "Rarity": "Epic"}]})");
  constexpr EquipmentType Weapon = EquipmentType::Weapon, Armor = EquipmentType::Armor;
  const auto item = [](int id, EquipmentType type, const char* name) -> OwnedItem {
    return OwnedEquipmentData{id, type, name};
  };
  const std::vector<OwnedItem> items{
      item(9, Weapon, "unknown"), item(1, Armor, "armour"), item(2, Weapon, "rare strike"), nullptr,
      item(3, Weapon, "slash"),   item(1, Weapon, "magic"), item(3, Weapon, "slash 2")};
  const auto sorted = [&](EquipmentSortMode mode) {
    std::vector<std::string> names;
    // The list holds a null item, which would show up here as "-"; none of the three real orders
    // below expects one.
    for (const OwnedItem& each : EquipmentSortHelper::Sort(items, mode)) names.push_back(each ? each->InstanceID : "-");
    return names;
  };
  // Epic comes before Rare, and weapons before the armour of the same rarity. The two slash
  // weapons are equal and keep their given order; the weapon that has no configuration goes last.
  EXPECT_THAT(sorted(EquipmentSortMode::RarityDescending),
              ElementsAre("magic", "slash", "slash 2", "armour", "rare strike", "unknown"));
  // Only the type counts: weapons stand in exactly the order in which they were given, and the
  // armour moves behind them.
  EXPECT_THAT(sorted(EquipmentSortMode::MergeByType),
              ElementsAre("unknown", "rare strike", "slash", "magic", "slash 2", "armour"));
  // Ids run 1, 1, 2, 3, 3, 9. The armour and the magic weapon share Id 1, and the armour leads
  // because it was given first.
  EXPECT_THAT(sorted(EquipmentSortMode::MergeById),
              ElementsAre("armour", "magic", "rare strike", "slash", "slash 2", "unknown"));
  // Without a mode nothing is dropped: all seven are left, the null one too.
  EXPECT_EQ(sorted(EquipmentSortMode::None).size(), items.size());
}

namespace {

struct RarityBonuses : testing::Test {
  // "CritChance Common, (AttackSpeed Uncommon)": what the item has not got yet stands in brackets.
  static std::string Of(EquipmentType type, int id) {
    std::string text;
    for (const auto& bonus : EquipmentRarityStatBonusPreviewBuilder::Build({id, type, ""})) {
      const std::string line = Format("{0} {1}", NameOf(bonus.StatBonus.StatType), NameOf(bonus.UnlockRarity));
      text += (text.empty() ? "" : ", ") + (bonus.IsUnlocked ? line : "(" + line + ")");
    }
    return text;
  }
  SteppedGame game;
};

}  // namespace

TEST_F(RarityBonuses, TellOnceWhatEachRarityAdds) {
  MakeConfig(R"({
    "WeaponConfigs": [
      {"Id": 1, "Rarity": "Common", "NextRarityWeaponID": 2, "WeaponStat": {"LifeSteal": 0.1},
       "StatBonuses": [{"StatType": "CritChance", "ModifierType": "PercentAdd", "Value": 0.02}]},
      {"Id": 2, "Rarity": "Uncommon", "NextRarityWeaponID": 3, "WeaponStat": {"LifeSteal": 0.1},
       "StatBonuses": [{"StatType": "CritChance", "ModifierType": "PercentAdd", "Value": 0.02}, {"StatType": "AttackSpeed", "ModifierType": "PercentAdd", "Value": 0.05}]},
      {"Id": 3, "Rarity": "Rare",
       "StatBonuses": [{"StatType": "CritChance", "ModifierType": "PercentAdd", "Value": 0.02}, {"StatType": "CritChance", "ModifierType": "PercentAdd", "Value": 0.02},
                       {"StatType": "CritChance", "ModifierType": "PercentAdd", "Value": 0.01}]}],
    "ArmorConfigs": [
      {"Id": 1, "NextRarityArmorID": 2, "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "Flat", "Value": 5}]},
      {"Id": 2, "NextRarityArmorID": 1}]})");
  // Weapon 3 lists CritChance three times and its forerunners once, so one counts as carried over
  // and two as new. LifeSteal comes from the weapon's own stats and is told once, although weapon
  // 2 repeats it.
  EXPECT_EQ(Of(EquipmentType::Weapon, 1),
            "CritChance Common, LifeSteal Common, (AttackSpeed Uncommon), (CritChance Rare), (CritChance Rare)");
  // The list still begins at Common, below the item's own rarity; only the brackets move.
  EXPECT_EQ(Of(EquipmentType::Weapon, 2),
            "CritChance Common, LifeSteal Common, AttackSpeed Uncommon, (CritChance Rare), (CritChance Rare)");
  EXPECT_EQ(EquipmentRarityStatBonusPreviewBuilder::BuildNew({3, EquipmentType::Weapon, ""}).size(), 2u);
  EXPECT_EQ(Of(EquipmentType::Weapon, 7), "");
  EXPECT_EQ(Of(EquipmentType::Accessory, 1), "");
  EXPECT_NE(Of(EquipmentType::Armor, 1), "") << "a circle ends";
}

/*
 * Checks what a hero wears and what it does for him: weapons in hand and afloat, armour, relics
 * and pets. Most changes arrive as game events, as they do when the player equips something, and
 * the loadout controller turns them into weapon instances, models and stat modifiers. The tests
 * then read the list of equipped weapons, the models under the grips and the resulting stats.
 * Calls made directly on a loadout reach that one character, while the events concern the player's
 * own.
 */
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

#include "collection/pets/pet_controller.h"
#include "combat/hits/damage_calculator.h"
#include "combat/records/weapon_runtime_data.h"
#include "core/game_events.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "player/weapons/player_weapon_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/equipment.h"
#include "save/records/player_data.h"
#include "tests/player/hero_fixture.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The bonuses are round numbers, so that expected stats can be worked out by hand. Weapon 3 has no
// attacks, and weapon 4 has no instance to make, which one step below relies on.
constexpr const char* Equipment = R"({
  "WeaponConfigs": [
    {"Id": 1, "WeaponType": "Sword", "WeaponStat": {"BaseDamage": 10, "AttackSpeed": 2, "AttackRange": 2.5}},
    {"Id": 2, "WeaponType": "Hammer", "WeaponStat": {"BaseDamage": 20, "AttackSpeed": 1, "AttackRange": 3}},
    {"Id": 3, "WeaponType": "Gun", "WeaponStat": {"AttackSpeed": 1}}, {"Id": 4}],
  "WeaponDefinitionSO": {"WeaponDefinitions": [
    {"WeaponId": 1, "WeaponInstance": "weapons/sword", "EquippedAttacks": [{"WeaponAttackType": "Melee"}]},
    {"WeaponId": 2, "WeaponInstance": "weapons/hammer", "EquippedAttacks": [{"WeaponAttackType": "Melee"}]},
    {"WeaponId": 3, "WeaponInstance": "weapons/gun"}, {"WeaponId": 4}]},
  "ArmorConfigs": [{"Id": 5, "LevelBonusRatio": 1, "DefenseBonus": {"StatType": "StrikeDefense", "ModifierType": "Flat", "Value": 10},
    "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "PercentAdd", "Value": 0.5}]}],
  "PetMappingSO": {"PetMappings": [{"Id": 1, "PetController": "yard/pet"}]},
  "PetSystemConfig": {"StatScaleConfig": {"LevelBonusRatio": 1, "BalanceParamA": 0},
    "PetConfigs": [{"Id": 1, "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "Flat", "Value": 10}]}]},
  "RelicSystemConfig": {
    "RelicStatScaleConfig": {"LevelBonusRatio": 1, "BalanceParamA": 0},
    "RelicConfigs": [
      {"Id": 1, "RelicSetId": 7, "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "Flat", "Value": 10}]},
      {"Id": 2, "RelicSetId": 7}, {"Id": 3, "RelicSetId": 7},
      {"Id": 4, "StatBonuses": [{"StatType": "MaxHealth", "ModifierType": "Flat", "Value": 1}],
       "LevelStatBonuses": [{"Level": 2, "StatBonus": {"StatType": "MaxHealth", "ModifierType": "Override", "Value": 50}}]}],
    "RelicSetConfigs": [{"Id": 7, "RelicSetBonusConfigs": [
      {"Count": 2, "Level": 1, "StatsBonus": [{"StatType": "MaxHealth", "ModifierType": "Flat", "Value": 5}]},
      {"Count": 3, "Level": 5, "StatsBonus": [{"StatType": "MaxHealth", "ModifierType": "PercentMultiply", "Value": 1}]}]}]}})";

// The configuration is made before the hero, so that it is there for whatever he looks up from his
// first moment. The item name given to Take is the id by which a weapon is later found, upgraded
// or taken off.
class LoadoutTest : public HeroTest {
 protected:
  LoadoutTest() {
    MakeConfig(Equipment);
    hero = Instantiate(Templates::Get("characters/wrenna"))->Get<PlayerInstance>();
    engine.Frame();
  }

  static void Take(int weapon, const char* item, WeaponMountMode mount = WeaponMountMode::MainEquipped) {
    GameEvents::OnWeaponEquiped({item, Config().GetWeaponConfig(weapon), mount, 1});
  }
  // "held a, 0 b": what is in the hands, and what floats at which place.
  static std::string WornBy(const Ref<PlayerInstance>& wearer) {
    // Keeps the order of the loadout's own list, which the expected strings depend on: a weapon
    // that is equipped again moves to the end.
    std::string worn;
    for (const auto& weapon : wearer->Loadout->EquippedWeapons()) {
      const bool isHeld = weapon->MountMode == WeaponMountMode::MainEquipped;
      worn += (worn.empty() ? "" : ", ") + (isHeld ? "held" : Format("{0}", weapon->FloatingSlotIndex)) + " " +
              weapon->InstanceId;
    }
    return worn;
  }
  std::string Worn() const { return WornBy(hero); }
  // Searches the whole hero and names the direct children of each part called grip. The result is
  // empty both when the grip holds nothing and when there is no such part.
  std::vector<std::string> InHand(const char* grip) const {
    std::vector<std::string> models;
    const std::function<void(const SceneObject&)> visit = [&](const SceneObject& part) {
      for (const SceneObject* child : part.Children()) {
        if (part.Name() == grip) models.push_back(child->Name());
        visit(*child);
      }
    };
    visit(hero->Owner());
    return models;
  }

  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_F(LoadoutTest, WeaponsMakeRoomForOneAnother) {
  constexpr auto Floating = WeaponMountMode::FloatingEquipped;
  struct Step {
    int weapon;
    const char* item;
    WeaponMountMode mount;
    const char* worn;
  };
  // Each step starts from what the one before has left, so their order matters. There are five
  // places, 0 to 4. When h comes they are full, so c goes, and h takes its place 0 but stands last
  // in the list. When e is taken in hand, it gives up place 2 and b makes way. Then i is the same
  // weapon as e, so the hand ends up empty.
  const Step steps[] = {
      {1, "a", WeaponMountMode::MainEquipped, "held a"},
      {2, "b", WeaponMountMode::MainEquipped, "held b"},
      {2, "c", Floating, "held b, 0 c"},
      {2, "d", Floating, "held b, 0 c, 1 d"},
      {1, "e", Floating, "held b, 0 c, 1 d, 2 e"},
      {1, "f", Floating, "held b, 0 c, 1 d, 2 e, 3 f"},
      {1, "g", Floating, "held b, 0 c, 1 d, 2 e, 3 f, 4 g"},
      {1, "h", Floating, "held b, 1 d, 2 e, 3 f, 4 g, 0 h"},                  // the oldest goes
      {1, "e", WeaponMountMode::MainEquipped, "1 d, 3 f, 4 g, 0 h, held e"},  // an item is in one place
      {1, "i", WeaponMountMode::MainEquipped, "1 d, 3 f, 4 g, 0 h"},          // its own kind: put away
      {4, "j", WeaponMountMode::MainEquipped, "1 d, 3 f, 4 g, 0 h"},          // nobody knows what it looks like
  };
  for (const Step& step : steps) {
    Take(step.weapon, step.item, step.mount);
    EXPECT_EQ(Worn(), step.worn) << "after " << step.item;
  }
  const float health = hero->Stats->GetStat(StatType::MaxHealth);
  const auto blessing = std::make_shared<StatModifier>();
  // The last argument names f, a weapon that is still floating, as the source. That ties the
  // modifier to it.
  blessing->Init(StatType::MaxHealth, StatModifierType::Flat, 50, -1, "f");
  hero->Stats->AddModifier(blessing);
  GameEvents::OnWeaponUnEquip(1, "f");
  // The others keep their places; nobody moves up to fill a gap.
  EXPECT_EQ(Worn(), "1 d, 4 g, 0 h");
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), health) << "what was given to it goes with it";
}

TEST_F(LoadoutTest, HandsHoldWhatIsWorn) {
  Take(1, "sword");
  EXPECT_THAT(InHand("RightGrip"), ElementsAre("Model"));
  EXPECT_EQ(hero->Loadout->GetCurrentMainWeaponRange(), 2.5f);
  Take(3, "guns");
  // A single model in the right hand shows that the sword's has been cleared away.
  EXPECT_THAT(InHand("RightGrip"), ElementsAre("Model"));
  EXPECT_THAT(InHand("LeftGrip"), ElementsAre("LeftModel"));
  GameEvents::OnWeaponUnEquip(3, "guns");
  EXPECT_THAT(InHand("RightGrip"), ElementsAre());
  EXPECT_THAT(InHand("LeftGrip"), ElementsAre());
  // With nothing in hand the range is 0, not that of the last weapon.
  EXPECT_EQ(hero->Loadout->GetCurrentMainWeaponRange(), 0);
}

TEST_F(LoadoutTest, ABetterSlotMakesABetterWeaponAndArmour) {
  int changes = 0;
  Take(1, "sword");
  GameEvents::OnArmorEquiped({"shirt", Config().GetArmorConfig(5), 1});
  // Added after both items are on, so the count covers the upgrades alone.
  hero->Loadout->LoadoutChanged.Add(&*hero, [&] { ++changes; });
  const auto attack = hero->Loadout->CurrentMainWeapon->ActiveAttackDefinition.front();
  const float damage = hero->Loadout->CurrentMainWeapon->RuntimeData->CurrentDamage;
  const float bare = hero->Stats->GetBaseValue(StatType::StrikeDefense);
  EXPECT_EQ(hero->Stats->GetStat(StatType::StrikeDefense), bare + 10);
  GameEvents::OnUpgradeSlot(SlotEquipment{.EquipmentInsId = "sword", .Level = 9}, 8);
  GameEvents::OnUpgradeSlot(SlotEquipment{.EquipmentInsId = "shirt", .Level = 2}, 1);
  EXPECT_EQ(changes, 1);
  EXPECT_GT(hero->Loadout->CurrentMainWeapon->RuntimeData->CurrentDamage, damage);
  // An upgrade replaces the attack definitions, so whoever has kept one from before holds an
  // outdated object.
  EXPECT_NE(hero->Loadout->CurrentMainWeapon->ActiveAttackDefinition.front(), attack) << "its attacks are made anew";
  EXPECT_EQ(hero->Stats->GetStat(StatType::StrikeDefense), bare + 44);
  // The shirt is at level 2 now, but its share of health is still one half: this bonus doesn't
  // grow with the level as the defence does.
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), 1.5f * hero->Stats->GetBaseValue(StatType::MaxHealth));
  GameEvents::OnArmorUnEquip("shirt");
  EXPECT_EQ(hero->Stats->GetStat(StatType::StrikeDefense), bare);
}

// A relic of 10 at level 1 doubles with each level. Two of its set add 5, and three at level 5 double it all.
TEST_F(LoadoutTest, RelicsGrowAloneAndWithTheirSet) {
  const auto relics = [](std::initializer_list<RelicData> all) {
    RelicList list = Empty;
    for (const RelicData& relic : all) list.push_back(relic);
    return list;
  };
  // At level 5 the first relic gives 10 * 32 = 320. In the third case one relic is at level 4, so
  // the bonus for three at level 5 fails and 325 remain. In the fourth it doubles the bonuses but
  // not the base: 100 + 650, not 2 * 425. At level 2 the fourth relic's override replaces its flat
  // bonus, not the whole stat, so 50 comes on top of 100.
  const std::pair<RelicList, float> cases[] = {
      {relics({{1, 1}}), 10},
      {relics({{1, 1}, {2, 1}}), 15},
      {relics({{1, 5}, {2, 5}, {3, 4}}), 10 * 32 + 5},
      {relics({{1, 5}, {2, 5}, {3, 5}}), (10 * 32 + 5) * 2},
      {relics({{4, 1}}), 1},
      {relics({{4, 2}}), 50},
      {relics({}), 0},
  };
  // The hero comes from a template with a base of his own; a fixed 100 makes the sums predictable.
  hero->Stats->SetBaseValue(StatType::MaxHealth, 100);
  for (const auto& [owned, bonus] : cases) {
    // One hero goes through all cases, so each call has to take away what the last one gave. The
    // empty list at the end shows that nothing is left over.
    hero->Loadout->ApplyAllRelicModifiers(owned);
    EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), 100 + bonus);
  }
}

TEST_F(LoadoutTest, APetIsThereAndHelpsUntilItIsSentAway) {
  // Adds the tests' own content for the pet. The folders are static, so they are set back at the
  // end for the tests that follow.
  ContentFiles::SetFolders({"content", "tests/content"});
  PlayerData player;
  player.PetSaveData->OwnPets = {PetData{.PetID = 1, .Level = 2}};
  DataManager::PlayerData = player;
  const float bare = hero->Stats->GetStat(StatType::MaxHealth);
  GameEvents::OnPetEquiped(1, 3);
  // Sent twice on purpose: the bonus must count once, 40 and not 80.
  GameEvents::OnPetEquiped(1, 3);
  const auto pet = FindFirst<PetController>();
  ASSERT_TRUE(pet);
  EXPECT_LT(Distance(pet->Position(), hero->Position()), 2.1f);
  // The level comes from the saved pet, which is at 2: 10 * 2 * 2 = 40. The upgrade to level 3
  // doubles that to 80.
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), bare + 40);
  GameEvents::OnPetUpgraded(1, 3);
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), bare + 80);
  const auto opponent = Instantiate(Templates::Get("characters/samurai"))->Get<PlayerInstance>();
  const float theirs = opponent->Stats->GetStat(StatType::MaxHealth);
  // At level 1 it gives the plain 10, although the player's own pet of the same kind is at level
  // 3.
  opponent->Loadout->EquipPet(1, 1);
  EXPECT_EQ(opponent->Stats->GetStat(StatType::MaxHealth), theirs + 10) << "theirs hasn't grown with the player's";
  Destroy(Ref<SceneObject>(opponent->Owner()));
  GameEvents::OnPetUnEquiped(3, 1);
  EXPECT_EQ(hero->Stats->GetStat(StatType::MaxHealth), bare);
  // The pet is switched off but can still be asked, so taking it off doesn't destroy it at once.
  EXPECT_FALSE(pet->Owner().IsActiveInScene());
  ContentFiles::SetFolders({"content"});
}

TEST_F(LoadoutTest, OnlyThePlayersOwnCharacterFollowsThePlayer) {
  const auto scene = hero->Owner().GetScene();
  const auto seen = [&] { return std::ranges::count_if(scene->Roots(), &SceneObject::IsActive); };  // pools are not
  // Counted before the opponent exists. A weapon that stayed behind as an object of its own would
  // make the later count higher.
  const auto before = seen();
  const auto opponent = Instantiate(Templates::Get("characters/samurai"))->Get<PlayerInstance>();
  Take(1, "sword");
  EXPECT_EQ(WornBy(opponent), "");
  // Called on the opponent's loadout itself, as the event above passes it by.
  opponent->Loadout->EquipWeapon({"theirs", Config().GetWeaponConfig(2), WeaponMountMode::FloatingEquipped, 1});
  EXPECT_EQ(WornBy(opponent), "0 theirs");
  EXPECT_EQ(Worn(), "held sword");
  engine.Frame();
  Destroy(Ref<SceneObject>(opponent->Owner()));
  EXPECT_EQ(seen(), before) << "nothing of it goes on floating";
  // Compares addresses: the calculator still has to use the hero's own list, although another
  // loadout has come and gone since.
  EXPECT_EQ(DamageCalculator::EquippedWeaponRuntimes(), &hero->Loadout->EquippedWeapons());
}

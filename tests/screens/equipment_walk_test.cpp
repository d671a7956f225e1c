// A player and all that can be done with equipment, from the world and back to it, by touches. After each of them the save,
// the hero in the world and the screens tell the same, also when the app was killed right then.
#include "combat/hits/damage_calculator.h"
#include "combat/stats/character_stats.h"
#include "combat/stats/stat_definition.h"
#include "player/player_instance.h"
#include "player/player_loader.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/screens/screen_game.h"
#include "ui/lists/virtual_grid_scroll.h"

using namespace game;
using enum LayerType;

namespace {

// Numbers small enough to reckon with. Three equal items merge into one of the next rarity: 111 to
// 112 to 113, and 301 to 302. Raising a slot costs 10 stones a level, as the expected results
// show: two levels take 30 stones down to 10. A digging tool needs 5 points in the forge.
constexpr const char* Equipment = R"({
  "MapConfigData": {"Maps": [{"MapId": 1}]}, "CombatGlobalAttribute": {"CombatPowerC": 1}, "ForgeConfigSO": {"pointsPerShovel": 5},
  "SlotUpgradeConfig": {"BaseCostLevel2": 10, "R_Parameter": 1},
  "InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 2}, {"SlotId": 3}],
                            "armorSlotConfigs": [{"SlotId": 201}]},
  "WeaponConfigs": [
    {"Id": 111, "DamageType": "Slash", "WeaponType": "Sword", "NextRarityWeaponID": 112, "WeaponStat": {"BaseDamage": 10, "AttackSpeed": 1}},
    {"Id": 112, "Rarity": "Uncommon", "DamageType": "Slash", "WeaponType": "Sword", "NextRarityWeaponID": 113, "WeaponStat": {"BaseDamage": 20, "AttackSpeed": 1}},
    {"Id": 113, "Rarity": "Rare", "DamageType": "Slash", "WeaponType": "Sword", "WeaponStat": {"BaseDamage": 40, "AttackSpeed": 1}}],
  "WeaponDefinitionSO": {"WeaponDefinitions": [
    {"WeaponId": 111, "WeaponInstance": "weapons/sword", "EquippedAttacks": [{"WeaponAttackType": "Melee"}]},
    {"WeaponId": 112, "WeaponInstance": "weapons/sword", "EquippedAttacks": [{"WeaponAttackType": "Melee"}]},
    {"WeaponId": 113, "WeaponInstance": "weapons/sword", "EquippedAttacks": [{"WeaponAttackType": "Melee"}]}]},
  "ArmorConfigs": [{"Id": 301, "ArmorType": "Helmet", "LevelBonusRatio": 1, "NextRarityArmorID": 302,
                    "DefenseBonus": {"StatType": "SlashDefense", "ModifierType": "Flat", "Value": 5}},
                   {"Id": 302, "ArmorType": "Helmet", "Rarity": "Uncommon", "LevelBonusRatio": 1,
                    "DefenseBonus": {"StatType": "SlashDefense", "ModifierType": "Flat", "Value": 9}}]})";

// The length of the element decides what TouchAll() does: an empty one opens the forge, a single
// character is the index of a list item, and anything longer is a path on the screen. Indexes
// therefore end at 9, and a path cannot be one character long.
struct Place {
  LayerType screen;
  std::string element;  // "2" is an item of its list
};
// A step of one long story: it starts from what the step before has left, so neither its touches
// nor its result can be understood alone.
struct Deed {
  const char* what;
  std::vector<Place> touches;
  // Written as InSave() writes it. "1:112/3" is item 112 in slot 1 at level 3; the bag follows in
  // ascending order, then stones, tools gained and the index of the active set.
  std::string left;  // slots with their levels, the bag, and what else the player has
};

// Nearly all deeds start here, since each begins in the world with the other screens closed.
const Place Bag{HUD, "Area/Main/Inventory"};
// The order must stay, as the results build on each other. An example is the helmets: one of three
// 301 is worn in the first set, all three are merged into a 302 under the second, and so slot 201
// is empty when the first set is put on again. At the end two 111 and the 302 give 1 + 1 + 3 = 5
// points, which is one tool.
const Deed Deeds[] = {
    {"puts a sword beside the one in hand",
     {Bag, {Inventory, "0"}, {InventoryEquipment, "Panel/Actions/Equip"}, {Inventory, "Panel/Slots/Weapon2"}},
     "1:111/1 2:112/1 | 111 111 111 111 301 301 301 | 30 stones, 0 tools, set 0"},
    {"moves on to a better sword in hand",
     {Bag,
      {Inventory, "Panel/Slots/Weapon2"},
      {InventoryEquipment, "Panel/Actions/TakeOff"},
      {Inventory, "0"},
      {InventoryEquipment, "Panel/Actions/Equip"},
      {Inventory, "Panel/Slots/Weapon1"}},
     "1:112/1 | 111 111 111 111 111 301 301 301 | 30 stones, 0 tools, set 0"},
    {"raises its slot",
     {Bag,
      {Inventory, "Panel/Slots/Weapon1"},
      {InventoryEquipment, "Panel/Actions/Upgrade"},
      {InventoryEquipment, "Panel/Actions/Upgrade"}},
     "1:112/3 | 111 111 111 111 111 301 301 301 | 10 stones, 0 tools, set 0"},
    {"wears the best",
     {Bag, {Inventory, "Panel/Best/Slash"}},
     "1:112/3 2:111/1 3:111/1 201:301/1 | 111 111 111 301 301 | 10 stones, 0 tools, set 0"},
    {"merges by hand, one of them worn",
     {Bag,
      {Inventory, "Panel/Ways/Merge"},
      {MergeEquipment, "0"},
      {MergeEquipment, "1"},
      {MergeEquipment, "2"},
      {MergeEquipment, "Panel/Buttons/Merge"},
      {Confirmation, "Panel/Buttons/Yes"},
      {MergeResult, "Panel/Ok"}},
     "1:112/3 2:112/1 201:301/1 | 111 111 301 301 | 10 stones, 0 tools, set 0"},
    {"begins a second set",
     {Bag, {Inventory, "Panel/Ways/Loadouts"}, {LoadoutLayer, "Panel/Second/Wear"}},
     "| 111 111 112 112 301 301 301 | 10 stones, 0 tools, set 1"},
    {"and adds to it",
     {Bag, {Inventory, "2"}, {InventoryEquipment, "Panel/Actions/Equip"}, {Inventory, "Panel/Slots/Weapon3"}},
     "3:111/1 | 111 112 112 301 301 301 | 10 stones, 0 tools, set 1"},
    {"merges all at once",
     {Bag,
      {Inventory, "Panel/Ways/Merge"},
      {MergeEquipment, "Panel/Buttons/MergeAll"},
      {Confirmation, "Panel/Buttons/Yes"},
      {MergeResult, "Panel/Ok"}},
     "3:111/1 | 111 112 112 302 | 10 stones, 0 tools, set 1"},
    {"puts the first set on again, without what was merged",
     {Bag, {Inventory, "Panel/Ways/Loadouts"}, {LoadoutLayer, "Panel/First/Wear"}},
     "1:112/3 2:112/1 | 111 111 302 | 10 stones, 0 tools, set 0"},
    {"melts what is left, one of them from the second set",
     {{Forge, ""},
      {Forge, "0"},
      {Confirmation, "Panel/Buttons/Yes"},
      {Forge, "1"},
      {Forge, "2"},
      {Forge, "Panel/Melt"}},
     "1:112/3 2:112/1 | | 10 stones, 1 tools, set 0"},
};

struct EquipmentWalk : ScreenGame, testing::WithParamInterface<bool> {
  EquipmentWalk() : ScreenGame(Equipment) {
    // Four of sword 111 are added to the one that the player already has in hand, which makes the
    // five that the first deed counts: one in slot 1 and four in the bag.
    for (const int weapon : {112, 111, 111, 111, 111}) DataManager::OnOwnWeapon(weapon, "test");
    for (int i = 0; i < 3; ++i) DataManager::OnOwnArmor(301, "test");
    DataManager::PlayerData->UpgradeStone = 30;
    Begin();
  }
  // Runs again after each restart and therefore builds just the world, the hero and the screens.
  // Anything given to the player here would be given once more each time.
  void Begin() {
    MakeBox("ground", {0, -0.5f, 0}, {200, 1, 200});
    // After a restart the former hero is gone with his world, so the reference is set anew.
    hero = Instantiate(Templates::Get("characters/wrenna"))->Get<PlayerInstance>();
    hero->PlayerLoader->LoadPlayer();
    LoadoutPrefsManager::EnsureInitialized();
    OpenScreens();
    Layers().ShowHUDLayer();
    game.Run(0.5);
  }
  void TouchAll(const std::vector<Place>& places) {
    for (const auto& [screen, element] : places) {
      if (element.empty()) {
        Layers().ShowForgeLayer();  // where relics are dug up, a button leads there
      } else if (element.size() == 1) {
        game.Run(0.6);
        // The digit is turned into an index, "2" into 2. The item is looked up at the moment of
        // the touch, because the list changes as items are put on, merged or melted.
        Tap(Layers().GetLayer(screen)->GetInChildren<VirtualGrid>()->TryGetItemRectByIndex(element[0] - '0')->Owner());
        game.Run(0.4);
      } else {
        Touch(screen, element);
      }
    }
  }

  // Tells the state from the save alone, without asking the hero or a screen. Worn items are
  // recognised by their instance, since several swords share the id 111, and the multiset keeps
  // such duplicates while it sorts them.
  static std::string InSave() {
    const PlayerData& player = *DataManager::PlayerData;
    std::string text;
    std::multiset<int> bag;
    std::set<std::string> worn;
    // Slots are listed in this fixed order, whatever their order in the save.
    for (const int id : {1, 2, 3, 201})
      for (const auto& slot : player.SlotEquipments) {
        // An empty slot is left out even if its level was raised.
        if (slot->SlotID != id || slot->EquipmentInsId.empty()) continue;
        text += Format("{0}:{1}/{2} ", id, slot->EquipmentId, slot->Level);
        worn.insert(slot->EquipmentInsId);
      }
    for (const OwnedItem& item : DataManager::GetOwnedEquipments())
      if (!worn.contains(item->InstanceID)) bag.insert(item->EquipmentId);
    text += "|";
    for (const int id : bag) text += Format(" {0}", id);
    // The player starts with 10 tools; taking them off leaves what the forge has added.
    return text + Format(" | {0} stones, {1} tools, set {2}", player.UpgradeStone,
                         player.RelicSaveData->DiggingShovelRemaining - 10,
                         LoadoutPrefsManager::GetData()->ActiveLoadoutIndex);
  }
  // Compares the save with the weapons on the hero, then with his numbers, then with the inventory
  // screen. It begins with a touch on the HUD, so the other screens must be closed before, by
  // GoBack() or by a fresh Begin().
  void ExpectTheSameEverywhere() {
    const PlayerData& player = *DataManager::PlayerData;
    std::map<std::string, int> inSave, inWorld;
    // Slots from 200 on hold armour, which is not among the hero's weapons. The value says whether
    // the weapon is in slot 1, and on the other side that has to match the one mounted as the main
    // weapon.
    for (const auto& slot : player.SlotEquipments)
      if (!slot->EquipmentInsId.empty() && slot->SlotID < 200) inSave[slot->EquipmentInsId] = slot->SlotID == 1;
    for (const auto& weapon : hero->Loadout->EquippedWeapons())
      inWorld[weapon->InstanceId] = weapon->MountMode == WeaponMountMode::MainEquipped;
    EXPECT_EQ(inSave, inWorld);
    // Worked out from the save, while the hero's number has his base value taken off. Both are 0
    // when no helmet is worn.
    const float inNumbers =
        DamageCalculator::CalculateFinalStat(&player, StatType::SlashDefense, StatDefinitionDatabase::Load("player"));
    EXPECT_EQ(hero->Stats->GetStat(StatType::SlashDefense) - hero->Stats->GetBaseValue(StatType::SlashDefense),
              inNumbers)
        << "what the armour adds";

    Touch(HUD, "Area/Main/Inventory");
    for (const auto& [name, id] :
         std::map<std::string, int>{{"Weapon1", 1}, {"Weapon2", 2}, {"Weapon3", 3}, {"Armor1", 201}}) {
      std::string level;
      // An empty slot at level 1 shows no text. A level above 1 is shown even without an item,
      // since it belongs to the slot.
      for (const auto& slot : player.SlotEquipments)
        if (slot->SlotID == id && (!slot->EquipmentInsId.empty() || slot->Level > 1))
          level = Format("Lv.{0}", slot->Level);
      EXPECT_EQ(TextAt(Inventory, "Panel/Slots/" + name + "/Level"), level) << name;
    }
    // The list leaves out what is worn, so both together must give all that is owned. An item that
    // is shown twice or has vanished would upset the sum.
    const size_t worn =
        std::ranges::count_if(player.SlotEquipments, [](const auto& slot) { return !slot->EquipmentInsId.empty(); });
    EXPECT_EQ(Part(Inventory, "Panel/Items")->Get<VirtualGrid>()->DataCount() + worn,
              DataManager::GetOwnedEquipments().size());
    GoBack();
  }
  // Goes through the screens once, from those that lie on top down to the inventory; in another
  // order a touch could land on a screen above the one meant. The message has no close button and
  // is closed by a touch on its panel.
  void GoBack() {
    game.Run(2);
    for (const LayerType screen :
         {Feedback, Reward, InventoryEquipment, LoadoutLayer, MergeEquipment, Forge, Inventory})
      if (IsOpen(screen)) Touch(screen, screen == Feedback ? "Panel" : "Panel/CloseButton");
  }
  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_P(EquipmentWalk, SaveWorldAndScreensAgree) {
  for (const Deed& deed : Deeds) {
    SCOPED_TRACE(deed.what);
    TouchAll(deed.touches);
    game.Run(0.4);
    EXPECT_EQ(InSave(), deed.left);
    // In one run the app is killed after each deed, so whatever was not saved by then is missing
    // from the second InSave(). In the other run the same game goes on and just closes its
    // screens.
    if (GetParam()) {
      game.Restart(PlayerGame::Ending::Killed);
      Begin();
      EXPECT_EQ(InSave(), deed.left) << "after the app was killed";
    } else {
      GoBack();
    }
    ExpectTheSameEverywhere();
    // The next deed starts from the result of this one, so after a failure the rest would only
    // fail for the same reason.
    if (HasFailure()) return;
  }
}
// Bool() runs the whole walk twice, and the names show in the results which of the two has failed.
INSTANTIATE_TEST_SUITE_P(WithTheApp, EquipmentWalk, testing::Bool(),
                         [](const auto& is) { return is.param ? "Killed" : "Running"; });

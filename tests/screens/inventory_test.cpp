// What the player wears, and what it does.
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/base/time.h"
#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/arena_opponent_data.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "tests/support/test_config.h"
#include "tests/ui/stack_fixture.h"
#include "ui/items/stat_change_data.h"
#include "ui/lists/virtual_grid_scroll.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Drives the inventory, the equipment card, the loadouts and the profile by touches and compares
// what the slots hold afterwards. A test first writes the player's record, gives items with Own
// and often wears some directly, then opens the screen. Item finds an owned item by its place,
// Cell a cell of the bag, Part any element of a layer, and Worn puts all slots into one line.
// Touches that open a card or send an item to its slot need game.Run before the next step, because
// the layers and flights take time.
struct Inventory : Stack {
  // Weapons 1, 2 and 3 strike and rank 1, 3, 2; weapon 4 is the only legendary one and the only
  // one that slashes. Slot 4 is locked until level 2, and slot 201 takes nothing but helmets. With
  // these upgrade numbers each level of a slot costs 10 stones.
  Ref<ConfigHolder> config = MakeConfig(R"({
    "MapConfigData": {"Maps": [{"MapId": 1}]}, "SlotUpgradeConfig": {"BaseCostLevel2": 10, "R_Parameter": 1},
    "CombatGlobalAttribute": {"CombatPowerC": 1}, "PetSystemConfig": {"BossIdUnlock": 7},
    "InventorySlotConfigSO": {
      "weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 2}, {"SlotId": 3}, {"SlotId": 4, "LevelOpen": 2}],
      "armorSlotConfigs": [{"SlotId": 201, "HasArmorTypeRestriction": true, "AllowedArmorType": "Helmet"}, {"SlotId": 202}]},
    "WeaponConfigs": [
      {"Id": 1, "Rarity": "Epic", "DamageType": "Strike", "WeaponStat": {"BaseDamage": 40, "AttackSpeed": 1}}, {"Id": 2, "Rarity": "Rare", "DamageType": "Strike"},
      {"Id": 3, "Rarity": "Epic", "DamageType": "Strike"}, {"Id": 4, "Rarity": "Legendary", "DamageType": "Slash", "LevelBonusRatio": 0.1, "WeaponStat": {"BaseDamage": 50, "AttackSpeed": 1}}],
    "ArmorConfigs": [
      {"Id": 1, "ArmorType": "Helmet", "DefenseBonus": {"StatType": "StrikeDefense", "ModifierType": "Flat", "Value": 5}},
      {"Id": 2, "ArmorType": "Chestplate", "Rarity": "Epic", "DefenseBonus": {"StatType": "StrikeDefense", "ModifierType": "Flat", "Value": 5}}]})");
  void OpenInventory() {
    Open();
    Layers().ShowInventoryLayer({});
    game.Run(0.5);
  }
  // What each slot holds: "4 - 2".
  static std::string Worn() {
    std::string text;
    // Four places for weapons, then two for armour: "- 2 - - 1 -" is weapon 2 in slot 2 and armour
    // 1 in slot 201.
    for (const int id : {1, 2, 3, 4, 201, 202}) {
      int held = 0;
      // A slot keeps its entry, and with it its level, when nothing is worn there. An empty
      // instance id therefore counts as an empty slot.
      for (const auto& slot : DataManager::PlayerData->SlotEquipments)
        if (slot->SlotID == id && !slot->EquipmentInsId.empty()) held = slot->EquipmentId;
      text += (text.empty() ? "" : " ") + (held ? std::to_string(held) : "-");
    }
    return text;
  }
  // Weapons are added before armour, each in the order given, and Item counts in that order: after
  // Own({4, 2, 1}, {1}) the helmet is Item(3).
  static void Own(std::initializer_list<int> weapons, std::initializer_list<int> armors = {}) {
    for (const int id : weapons) DataManager::TryOwnWeapon(id, "test");
    for (const int id : armors) DataManager::TryOwnArmor(id, "test");
  }
  // Worn items keep their place here although they leave the bag, so these places are not those of
  // Cell. Removing an item moves the later ones up.
  static std::string Item(size_t place) { return DataManager::GetOwnedEquipments()[place]->InstanceID; }
  // Needs an open inventory, and counts only what the bag shows at that moment.
  static Ref<SceneObject> Cell(int place) {
    return Part(LayerType::Inventory, "Panel/Items")->Get<VirtualGrid>()->TryGetItemRectByIndex(place)->Owner();
  }
  static bool IsOpen(LayerType type) { return Layers().IsLayerActive(type); }
  static Ref<SceneObject> Part(LayerType type, std::string_view path) {
    return Layers().GetLayer(type)->Owner().FindChild(path);
  }
  // The texts of all elements of that name that can be seen below one.
  static std::vector<std::string> Texts(const SceneObject& below, std::string_view name) {
    std::vector<std::string> texts;
    for (const Ref<Text>& text : below.GetAllInChildren<Text>())
      if (text->Owner().Name() == name && text->Owner().IsActiveInScene()) texts.push_back(text->GetText());
    return texts;
  }
};

}  // namespace

// ---- what a deed changed ----

TEST_F(Inventory, ChangedStatsAreToldInPassing) {
  DataManager::PlayerData = PlayerData{};
  Open();
  // Taken before the changes, because the layer shows the difference between this and the stats of
  // the moment at which it is asked for.
  const auto before = Layers().CapturePlayerStatSnapshot();
  Layers().ShowPlayerStatChangeLayer(before);
  EXPECT_FALSE(IsOpen(LayerType::StatChange)) << "nothing has changed";

  DataManager::ModifyPlayerStat(StatType::SlashAttack, 10500);
  // Changed after the attack but listed before it: the screen has an order of its own. The
  // critical chance below does not appear among the values at all.
  DataManager::ModifyPlayerStat(StatType::MaxHealth, 20);
  DataManager::ModifyPlayerStat(StatType::CritChance, 1);
  Layers().ShowPlayerStatChangeLayer(before);
  ASSERT_TRUE(IsOpen(LayerType::StatChange));
  const SceneObject& screen = Layers().GetLayer(LayerType::StatChange)->Owner();
  EXPECT_THAT(Texts(screen, "Now"), ElementsAre("20", "10.5k"));
  Time::SetScale(0);
  // The layer stays for about 1.5 seconds of real time: still there after 1.4, gone after another
  // 0.1.
  game.Run(1.4);
  EXPECT_TRUE(IsOpen(LayerType::StatChange));
  game.Run(0.1);
  EXPECT_FALSE(IsOpen(LayerType::StatChange)) << "also while the game stands still";
}

TEST_F(Inventory, TellsWhatChangedOnAPageAboveIt) {
  DataManager::PlayerData = PlayerData{};
  OpenInventory();
  Layers().ShowStatInfoLayer();
  // The change happens while the inventory is covered. Its label has to be right as soon as the
  // upper layer closes, without any time passing.
  DataManager::ModifyPlayerStat(StatType::MaxHealth, 20);
  Layers().HideLayer(LayerType::PlayerStatInfo);
  EXPECT_EQ(Part(LayerType::Inventory, "Panel/Hero/Health/Label")->Get<Text>()->GetText(), "20");
}

TEST_F(Inventory, OpensInADevelopersYardWhereNobodyPlays) {
  // No player record is made in this test. Opening, being covered and being uncovered must not
  // report a problem.
  OpenInventory();
  Layers().ShowFeedbackLayer("one");
  Layers().HideLayer(LayerType::Feedback);
  EXPECT_TRUE(game.Problems().empty());
}

TEST_F(Inventory, TellsWhatItsHeroGainsMeanwhile) {
  DataManager::PlayerData = PlayerData{};
  OpenInventory();
  DataManager::ClaimReward({.RewardType = RewardType::MaxHealth, .Quantity = 20}, "kill");
  EXPECT_EQ(Part(LayerType::Inventory, "Panel/Hero/Health/Label")->Get<Text>()->GetText(), "20");
  const Ref<SceneObject> petsAreNew = Part(LayerType::Inventory, "Panel/Ways/Pets/Badge");
  EXPECT_FALSE(petsAreNew->IsActive());
  DataManager::RegisterBossKilled(7);
  // The badge is checked after the event, with the boss already registered. Boss 7 is the one that
  // the configuration asks for.
  GameEvents::OnBossKilled();
  EXPECT_TRUE(petsAreNew->IsActive());
}

// ---- wearing ----

TEST_F(Inventory, AnItemIsWornByTouchingItAndThenASlot) {
  DataManager::PlayerData = PlayerData{};
  DataManager::ModifyPlayerStat(StatType::MaxHealth, 100);
  Own({4, 2}, {1});
  OpenInventory();
  Tap(Cell(0));
  game.Run(0.5);
  // This wears nothing yet. It closes the card and makes the screen wait for a touch on a slot.
  Tap(Part(LayerType::InventoryEquipment, "Panel/Actions/Equip"));
  EXPECT_FALSE(IsOpen(LayerType::InventoryEquipment));
  game.Run(0.1);
  // Weapon4 opens only at level 2, and Armor1 takes a helmet. Neither refused touch ends the
  // choice, so Weapon2 can still be touched below.
  Tap(Part(LayerType::Inventory, "Panel/Slots/Weapon4"));
  Tap(Part(LayerType::Inventory, "Panel/Slots/Armor1"));
  game.Run(0.5);
  EXPECT_EQ(Worn(), "- - - - - -") << "one is locked, the other for armour";
  Tap(Part(LayerType::Inventory, "Panel/Slots/Weapon2"));
  // The item is put on when its flight ends: not after 0.1 seconds, but within 0.4.
  game.Run(0.1);
  EXPECT_EQ(Worn(), "- - - - - -") << "it still flies";
  game.Run(0.3);
  EXPECT_EQ(Worn(), "- 4 - - - -");
  EXPECT_TRUE(IsOpen(LayerType::StatChange));
  // Three items are owned and one of them is worn.
  EXPECT_EQ(Part(LayerType::Inventory, "Panel/Items")->Get<VirtualGrid>()->DataCount(), 2)
      << "it is no more in the bag";

  // With weapon 4 out of the bag, the first cell now holds weapon 2.
  Tap(Cell(0));
  game.Run(0.5);
  Tap(Part(LayerType::InventoryEquipment, "Panel/Actions/Equip"));
  game.Run(0.1);
  // The first touch wears the item. The second falls on a slot that is about to be filled and must
  // not open its card.
  for (int touch = 0; touch < 2; ++touch) Tap(Part(LayerType::Inventory, "Panel/Slots/Weapon2"));
  game.Run(0.5);
  EXPECT_EQ(Worn(), "- 2 - - - -");
  EXPECT_FALSE(IsOpen(LayerType::InventoryEquipment)) << "he only touched it twice";

  Tap(Part(LayerType::Inventory, "Panel/Slots/Weapon2"));
  game.Run(0.5);
  Tap(Part(LayerType::InventoryEquipment, "Panel/Actions/TakeOff"));
  EXPECT_EQ(Worn(), "- - - - - -");
  EXPECT_FALSE(IsOpen(LayerType::InventoryEquipment));
  // The stage is written before the event, so that it is already 2 when the event's listeners run.
  DataManager::PlayerData->MapStage = 2, GameEvents::OnMapDataChanged(2);
  EXPECT_FALSE(Part(LayerType::Inventory, "Panel/Slots/Weapon4/Lock")->IsActive());
  // Closing the screen leaves no item marked as new.
  Layers().HideLayer(LayerType::Inventory);
  EXPECT_FALSE(DataManager::HasAnyNewOwnedEquipment());
}

TEST_F(Inventory, ATouchBesideTheSlotsEndsTheChoice) {
  DataManager::PlayerData = PlayerData{};
  Own({4});
  OpenInventory();
  Tap(Cell(0));
  game.Run(0.5);
  Tap(Part(LayerType::InventoryEquipment, "Panel/Actions/Equip"));
  game.Run(0.5);
  // This touch ends the choice, so the one on Weapon1 that follows must not wear anything.
  Tap(Part(LayerType::Inventory, "Panel/Selection"));
  Tap(Part(LayerType::Inventory, "Panel/Slots/Weapon1"));
  game.Run(0.5);
  EXPECT_EQ(Worn(), "- - - - - -");
}

TEST_F(Inventory, TheBestForOneKindOfDamageIsPutOnAtATouch) {
  DataManager::PlayerData = PlayerData{};
  Own({3, 2, 1, 4}, {1, 2});
  // Item(2) is weapon 1 and Item(3) is weapon 4, by the order given to Own.
  DataManager::OnEquip(Item(2), 3);  // the best one, but in another slot
  DataManager::OnEquip(Item(3), 1);
  OpenInventory();
  LoadoutPrefsManager::EnsureInitialized();
  // Loadouts are set up and a moment passes before the counting starts, so that the count belongs
  // to the touch alone.
  game.Run(0.1);
  int writes = 0;
  game.Disk().onChange = [&](std::string_view change, const std::string&) { writes += change == "replace"; };
  // Weapon 1 moves from slot 3 to slot 1, weapons 3 and 2 follow by rarity, and the slashing one
  // is taken off. Slot 4 stays empty because it is locked. The armour goes on as well, since both
  // pieces guard against strikes.
  Tap(Part(LayerType::Inventory, "Panel/Best/Strike"));
  EXPECT_EQ(Worn(), "1 3 2 - 1 2") << "the legendary one deals another kind";
  EXPECT_EQ(writes, 0) << "the screen answers before anything is stored";
  // Reads the message and closes it, so that the next touch reaches the inventory and the next
  // message is not mixed up with this one.
  const auto told = [] {
    const auto words = Texts(Layers().GetLayer(LayerType::Feedback)->Owner(), "Content");
    Layers().HideLayer(LayerType::Feedback);
    return words;
  };
  Tap(Part(LayerType::Inventory, "Panel/Best/Strike"));
  EXPECT_THAT(told(), ElementsAre("You already wear your best of this kind."));
  // A kind without any item changes nothing and gets a message different from the one for an
  // unchanged best set.
  Tap(Part(LayerType::Inventory, "Panel/Best/Magic"));
  EXPECT_EQ(Worn(), "1 3 2 - 1 2") << "no weapon deals it, no armour stops it";
  EXPECT_THAT(told(), ElementsAre("You own nothing of this kind yet."));
}

TEST_F(Inventory, WhoWearsTheBestOfOneKindWearsNoOther) {
  struct Case {
    const char* what;
    std::vector<std::pair<int, int>> worn;  // slot, place in the bag
    const char* button;
    const char* expected;
  };
  // In the bag: two epic and a rare weapon that strike, a legendary one that slashes; a helmet and a chestplate.
  const Case cases[] = {
      {"all slots are taken by those that strike", {{1, 3}}, "Strike", "1 3 2 - 1 2"},
      {"only one slashes", {{1, 0}, {2, 1}, {3, 2}}, "Slash", "4 - - - - -"},
      {"none of them is magic, and nobody is left with bare hands", {{2, 2}, {201, 4}}, "Magic", "- 2 - - 1 -"}};
  DataManager::PlayerData = PlayerData{};
  Own({1, 3, 2, 4}, {1, 2});
  OpenInventory();
  // By the order given to Own, places 0 to 3 are weapons 1, 3, 2 and 4, and places 4 and 5 the two
  // pieces of armour. The first case thus starts with weapon 4 alone, the third with weapon 2 and
  // the helmet.
  for (const Case& one : cases) {
    // Clears what the case before left on. Slot 4 is locked throughout and needs no clearing.
    for (const int slot : {1, 2, 3, 201, 202}) DataManager::UnEquip(slot);
    for (const auto& [slot, item] : one.worn) DataManager::OnEquip(Item(static_cast<size_t>(item)), slot);
    game.Run(2);
    Tap(Part(LayerType::Inventory, "Panel/Best/" + std::string(one.button)));
    EXPECT_EQ(Worn(), one.expected) << one.what;
    // A message may be left open, and it would lie over the buttons in the next round.
    if (IsOpen(LayerType::Feedback)) Layers().HideLayer(LayerType::Feedback);
  }
}

TEST_F(Inventory, ASlotsLevelCountsForWhatItHolds) {
  DataManager::PlayerData = PlayerData{};
  // Two weapons of the same kind, to compare one in a raised slot with one in the bag, and an item
  // that the configuration does not have.
  Own({4, 4, 99});
  DataManager::OnEquip(Item(0), 1);
  DataManager::FindSlot(1)->Level = 40;
  OpenInventory();
  // Opens the item's card, reads level and strength as one text, and closes the card again. An
  // item in the bag has no level, so its text begins with the space: " 50" is its bare base
  // damage.
  const auto strengthOf = [&](const Ref<SceneObject>& item) {
    Tap(item);
    game.Run(0.5);
    const Ref<SceneObject> card = Part(LayerType::InventoryEquipment, "Panel/Card/Head");
    const std::string text = card->FindChild("Photo/Count")->Get<Text>()->GetText() + " " +
                             card->FindChild("Strength/Value")->Get<Text>()->GetText();
    Layers().HideLayer(LayerType::InventoryEquipment);
    game.Run(0.5);
    return text;
  };
  EXPECT_THAT(strengthOf(Part(LayerType::Inventory, "Panel/Slots/Weapon1")),
              testing::AllOf(testing::StartsWith("Lv.40 "), testing::Ne("Lv.40 50")));
  EXPECT_EQ(strengthOf(Cell(0)), " 50") << "the other one, in the bag";
  // The first weapon 4 is worn, so the bag holds the second one and then item 99. Its card opens
  // but hides the strength.
  Tap(Cell(1));
  EXPECT_FALSE(Part(LayerType::InventoryEquipment, "Panel/Card/Head/Strength")->IsActive()) << "nobody knows that one";
}

// ---- levels of slots ----

TEST_F(Inventory, ASlotIsRaisedByOneAndThenToTheNextTen) {
  DataManager::PlayerData = PlayerData{.UpgradeStone = 55};
  Own({1});
  DataManager::OnEquip(Item(0), 1);
  // The price of the first step is 10, which the 55 stones can pay five times.
  DataManager::PlayerData->SlotEquipments[0]->Level = 6;
  OpenInventory();
  Tap(Part(LayerType::Inventory, "Panel/Slots/Weapon1"));
  game.Run(0.5);
  const auto part = [](std::string_view name) {
    return Part(LayerType::InventoryEquipment, "Panel/Actions/" + std::string(name));
  };
  // The larger step is hidden although the stones would reach to level 10. It is offered after a
  // single step was made.
  EXPECT_FALSE(part("UpgradeMore")->IsActive());
  Tap(part("Upgrade"));
  EXPECT_EQ(DataManager::PlayerData->SlotEquipments[0]->Level, 7);
  // From 7 to 10 are three levels for 30 stones: 55 - 10 - 30 = 15.
  Tap(part("UpgradeMore"));
  EXPECT_EQ(DataManager::PlayerData->SlotEquipments[0]->Level, 10);
  EXPECT_EQ(DataManager::PlayerData->UpgradeStone, 15);
  // From 10 to 11, which leaves 5 stones.
  Tap(part("Upgrade"));
  EXPECT_FALSE(IsOpen(LayerType::ResourceSource));
  // The next level costs 10 and only 5 are left, so the level stays 11 and the layer that tells
  // where stones come from opens.
  Tap(part("Upgrade"));
  EXPECT_TRUE(IsOpen(LayerType::ResourceSource)) << "five stones are missing";
  EXPECT_EQ(DataManager::PlayerData->SlotEquipments[0]->Level, 11);
  // Takes off the item but leaves the slot's entry, whose level the label goes on showing.
  DataManager::UnEquip(1);
  game.Run(0.1);
  EXPECT_EQ(Part(LayerType::Inventory, "Panel/Slots/Weapon1/Level")->Get<Text>()->GetText(), "Lv.11")
      << "it stays when nothing is worn there";
}

// ---- loadouts ----

TEST_F(Inventory, TheActiveLoadoutIsWhatIsWorn) {
  DataManager::PlayerData = PlayerData{.DeviceId = "phone"};
  Own({4, 2, 1}, {1});
  DataManager::OnEquip(Item(0), 1);
  LoadoutPrefsManager::EnsureInitialized();
  // The device's id ends the key. The first of the five loadouts is filled from what is worn at
  // that moment, the others start empty.
  EXPECT_EQ(Preferences::GetText("rpg_loadouts_v1_phone"),
            R"({"Version":1,"ActiveLoadoutIndex":0,"Loadouts":[{"Name":"Loadout_1","Equipment":)"
            R"([{"SlotID":1,"EquipmentId":4,"InstanceID":")" +
                Item(0) +
                R"("}]},{"Name":"Loadout_2","Equipment":[]},{"Name":"Loadout_3","Equipment":[]},)"
                R"({"Name":"Loadout_4","Equipment":[]},{"Name":"Loadout_5","Equipment":[]}]})");
  Open();
  Layers().ShowLoadoutLayer();
  game.Run(0.5);
  EXPECT_EQ(Part(LayerType::LoadoutLayer, "Panel/Third/Wear/Label")->Get<Text>()->GetText(), "Unequip")
      << "it is empty";
  // Loadout 2, counted from 0, becomes the active one. Being empty, it takes everything off.
  Tap(Part(LayerType::LoadoutLayer, "Panel/Third/Wear"));
  EXPECT_EQ(Worn(), "- - - - - -");
  EXPECT_FALSE(IsOpen(LayerType::LoadoutLayer));
  // Both items now belong to the active loadout 2. Going to loadout 0 must keep them there and
  // wear weapon 4 alone.
  DataManager::OnEquip(Item(1), 2);
  DataManager::OnEquip(Item(3), 201);
  EXPECT_TRUE(LoadoutPrefsManager::ApplyLoadout(0));
  EXPECT_EQ(Worn(), "4 - - - - -");

  // Weapon 2 is removed while its loadout is not active. When that loadout is worn again, the
  // missing item is skipped and dropped from the list, which leaves the helmet.
  DataManager::RemoveOwnedEquipments(std::vector<std::string>{Item(1)});
  EXPECT_TRUE(LoadoutPrefsManager::ApplyLoadout(2));
  EXPECT_EQ(Worn(), "- - - - 1 -") << "what is gone stays off";
  EXPECT_EQ(LoadoutPrefsManager::GetLoadout(2)->Equipment.size(), 1u);
  // Places run from 0 to 4, so 5 is refused.
  EXPECT_FALSE(LoadoutPrefsManager::ApplyLoadout(5));
}

TEST_F(Inventory, StoredLoadoutsAreMended) {
  DataManager::PlayerData = PlayerData{.DeviceId = "phone"};
  // The runtime state is reset first, or the manager would answer from memory instead of reading
  // the new text. The result is a reference into the manager's data, so it should be read before
  // the next load.
  const auto load = [](std::string_view text) -> const LoadoutCollectionData& {
    LoadoutPrefsManager::ResetRuntimeState();
    Preferences::SetText("rpg_loadouts_v1_phone", text);
    return *LoadoutPrefsManager::GetData();
  };
  // Seven loadouts are cut to five and the active place 9 becomes 4, the last. Of two entries for
  // slot 1 the first stays, and an entry with a blank instance id goes. A missing name is made
  // from the place: the third becomes Loadout_3.
  const LoadoutCollectionData& many = load(R"({"ActiveLoadoutIndex": 9, "Loadouts": [
    {"Name": "Mine", "Equipment": [{"SlotID": 1, "InstanceID": "a"}, {"SlotID": 1, "InstanceID": "b"}, {"SlotID": 2, "InstanceID": " "}]},
    {"Name": null, "Equipment": null}, {}, {}, {}, {}, {}]})");
  EXPECT_EQ(many.Loadouts.size(), 5u);
  EXPECT_EQ(many.ActiveLoadoutIndex, 4);
  ASSERT_EQ(many.Loadouts[0].Equipment.size(), 1u);
  EXPECT_EQ(many.Loadouts[0].Equipment[0].InstanceID, "a");
  EXPECT_EQ(many.Loadouts[2].Name, "Loadout_3");
  // Text that cannot be parsed still gives five loadouts, and one problem is reported.
  EXPECT_EQ(load("{broken").Loadouts.size(), 5u);
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

// The loadouts and the player's record are stored one after the other.
TEST_F(Inventory, NoLoadoutIsLostWhenTheAppEndsBetweenTwoWrites) {
  DataManager::PlayerData = PlayerData{.DeviceId = "phone"};
  Own({4, 2});
  DataManager::OnEquip(Item(0), 1);
  LoadoutPrefsManager::ApplyLoadout(1);
  // Loadout 1 is active here and gets weapon 2, while loadout 0 keeps weapon 4.
  DataManager::OnEquip(Item(1), 1);
  LoadoutPrefsManager::ApplyLoadout(0);
  // Forgets what is in memory, as a new start would. The stored loadouts say that 0 is active.
  LoadoutPrefsManager::ResetRuntimeState();
  DataManager::OnEquip(Item(1), 1);  // as the older record says
  // Weapon 2 is worn, which fits loadout 1 and not the stored active one. The snapshot has to go
  // back to loadout 1; writing into loadout 0 instead would replace its weapon 4.
  LoadoutPrefsManager::SnapshotActiveLoadout();
  EXPECT_EQ(LoadoutPrefsManager::GetData()->ActiveLoadoutIndex, 1);
  EXPECT_EQ(LoadoutPrefsManager::GetLoadout(0)->Equipment[0].EquipmentId, 4);
}

TEST_F(Inventory, LoadoutsHaveNamesOfTheirOwn) {
  DataManager::PlayerData = PlayerData{};
  // Outer spaces are cut before the check: " ab " is too short with two letters, and fifteen
  // characters are too many. The map is sorted, so the good name comes first, and the refused ones
  // after it must leave it in place.
  for (const auto& [name, isAccepted] : std::map<std::string, bool>{{" ab ", false},
                                                                    {"two words", false},
                                                                    {"M\u00e4rz", false},
                                                                    {"fifteen_letters", false},
                                                                    {" Boss-1.5_x ", true}})
    EXPECT_EQ(LoadoutPrefsManager::RenameLoadout(1, name), isAccepted) << name;
  EXPECT_EQ(LoadoutPrefsManager::GetLoadout(1)->Name, "Boss-1.5_x");
}

// ---- profiles ----

TEST_F(Inventory, AnOpponentIsShownWithAllSlotsOpenAndNothingToChange) {
  DataManager::PlayerData = PlayerData{.AccountId = "me"};
  Open();
  // Slot 4 would be locked for a new player, but an opponent's slots are shown open. Item 99 is
  // not in the configuration.
  const ArenaOpponentData opponent{
      .Name = "<b>Bo</b>",
      .SlotEquipments = {SlotEquipment{.EquipmentInsId = "x", .EquipmentId = 4, .SlotID = 4, .Level = 9},
                         SlotEquipment{.EquipmentInsId = "y", .EquipmentId = 99, .SlotID = 1}}};
  Layers().ShowProfileLayer(&opponent);
  game.Run(0.5);
  const auto part = [](std::string_view path) { return Part(LayerType::ProfileLayer, path); };
  // The name is kept as it was typed, brackets included.
  EXPECT_EQ(part("Panel/Who/Name")->Get<Text>()->GetText(), "<b>Bo</b>");
  EXPECT_FALSE(part("Panel/Who/Rename")->IsActive());
  EXPECT_FALSE(part("Panel/Who/Copy")->IsActive());
  const Ref<SceneObject> last = part("Panel/Page/Equipment/Slots/Weapon4");
  EXPECT_EQ(last->FindChild("Level")->Get<Text>()->GetText(), "Lv.9");
  Tap(last);
  ASSERT_TRUE(IsOpen(LayerType::EquipmentInfo));
  EXPECT_EQ(Part(LayerType::EquipmentInfo, "Panel/Card/Head/Photo/Count")->Get<Text>()->GetText(), "Lv.9");
  Layers().HideLayer(LayerType::EquipmentInfo);
  // The touch on a slot with an unknown item opens no card.
  Tap(part("Panel/Page/Equipment/Slots/Weapon1"));
  EXPECT_FALSE(IsOpen(LayerType::EquipmentInfo)) << "nobody here knows that item";

  // The same layer switches to the player's own record without being closed. The slot found
  // before, which was open for the opponent, now shows its lock.
  Layers().ShowProfileLayer(DataManager::PlayerData.get());
  EXPECT_TRUE(last->FindChild("Lock")->IsActive());
  game.Run(0.5);
  // The player's own profile can be copied from, and what lands in the clipboard is the account's
  // id.
  Tap(part("Panel/Who/Copy"));
  EXPECT_EQ(Device::Clipboard(), "me");
}

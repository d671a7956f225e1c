// Three items of one kind become one.
#include "core/game_events.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "screens/merge/merge_list.h"
#include "screens/merge/merge_selection_state.h"
#include "screens/merge/merge_stat_changes.h"
#include "tests/screens/screen_game.h"
#include "ui/lists/virtual_grid_scroll.h"
#include "ui/text_utility.h"

using namespace game;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr const char* Equipment = R"({
  "MapConfigData": {"Maps": [{"MapId": 1}]},
  "InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 2}], "armorSlotConfigs": [{"SlotId": 201}]},
  "WeaponConfigs": [
    {"Id": 1, "Rarity": "Rare", "DamageType": "Slash", "NextRarityWeaponID": 2, "WeaponStat": {"BaseDamage": 10, "AttackSpeed": 1.5}},
    {"Id": 2, "Rarity": "Epic", "DamageType": "Slash", "NextRarityWeaponID": 3, "WeaponStat": {"BaseDamage": 22.5, "AttackSpeed": 1.5}},
    {"Id": 3, "Rarity": "Prismatic", "DamageType": "Slash", "NextRarityWeaponID": 1},
    {"Id": 4, "Rarity": "Common", "DamageType": "Magic", "NextRarityWeaponID": 1},
    {"Id": 5, "Rarity": "Legendary", "DamageType": "Strike", "NextRarityWeaponID": 99}],
  "ArmorConfigs": [
    {"Id": 1, "ArmorType": "Helmet", "NextRarityArmorID": 2, "DefenseBonus": {"StatType": "MagicDefense", "ModifierType": "PercentAdd", "Value": 0.05}},
    {"Id": 2, "ArmorType": "Helmet", "Rarity": "Prismatic", "NextRarityArmorID": 3, "DefenseBonus": {"StatType": "MagicDefense", "ModifierType": "PercentAdd", "Value": 0.08}},
    {"Id": 3, "ArmorType": "Boots", "NextRarityArmorID": 2}]})";

struct Merging : ScreenGame {
  Merging() : ScreenGame(Equipment) {
    DataManager::PlayerData = PlayerData{};
    DataManager::InvalidateOwnedEquipmentCache();
  }

  void Open(std::initializer_list<int> weapons, std::initializer_list<int> armors = {}) {
    for (const int id : weapons) DataManager::TryOwnWeapon(id, "test");
    for (const int id : armors) DataManager::TryOwnArmor(id, "test");
    OpenScreens();
    Layers().ShowMergeEquipmentLayer();
    game.Run(0.6);
    game.TakeTracked();
  }
  static Ref<SceneObject> Merge(std::string_view path) { return Part(LayerType::MergeEquipment, path); }
  void TouchItem(int place, Finger::Place from = Finger::Place::current()) {
    Tap(Merge("Panel/Items")->Get<VirtualGrid>()->TryGetItemRectByIndex(place)->Owner(), from);
    game.Run(0.4);
  }
  static std::string Item(size_t place) { return DataManager::GetOwnedEquipments()[place]->InstanceID; }
  // Each as its type and kind: "w1 w1 a2".
  static std::string Owned() { return Names(DataManager::GetOwnedEquipments()); }
  static std::string Names(const std::vector<OwnedItem>& items) {
    std::string names;
    for (const OwnedItem& item : items)
      names += (names.empty() ? "" : " ") + std::string(item->EquipmentType == EquipmentType::Weapon ? "w" : "a") +
               std::to_string(item->EquipmentId);
    return names;
  }
  static int Shown() { return Merge("Panel/Items")->Get<VirtualGrid>()->DataCount(); }
};

}  // namespace

// ---- by hand ----

TEST_F(Merging, ThreePickedItemsBecomeOne) {
  Open({1, 4, 1, 1, 5}, {1});
  game.Hear(GameEvents::OnMergeEquipmentSelectionChanged, "can merge");
  EXPECT_EQ(Shown(), 5) << "nobody knows what the fifth weapon would become";
  EXPECT_TRUE(Merge("Panel/Anvil/Nothing")->IsActive());
  TouchItem(0);
  EXPECT_FALSE(Merge("Panel/Buttons/MergeAll")->IsActive());
  TouchItem(3);  // of another kind
  TouchItem(1);
  EXPECT_TRUE(Merge("Panel/Anvil/Picks/More")->IsActive());
  TouchItem(2);
  EXPECT_TRUE(Merge("Panel/Anvil/Picks/Ready")->IsActive());
  EXPECT_EQ(TextAt(LayerType::MergeEquipment, "Panel/Anvil/Picks/Gains/Changes/Change/After"), "22.5");
  Tap(Merge("Panel/Anvil/Picks/Row/Second"));  // and back again
  game.Run(0.1);
  TouchItem(1);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("can merge True", "can merge False", "can merge True"));

  Tap(Merge("Panel/Buttons/Merge"));
  EXPECT_EQ(Owned(), "w4 w5 w2 a1");
  EXPECT_THAT(game.TakeTracked(), ElementsAre("merge by hand Weapon, Rare 0:strike, 0:pierce, 3:slash, 0:magic > "
                                              "Epic 0:strike, 0:pierce, 1:slash, 0:magic"));
  EXPECT_TRUE(IsOpen(LayerType::MergeResult));
  game.Run(2.5);
  Touch(LayerType::MergeResult, "Panel/Ok");
  EXPECT_FALSE(IsOpen(LayerType::MergeResult));
  EXPECT_TRUE(Merge("Panel/Anvil/Nothing")->IsActive());
}

TEST_F(Merging, WhoLacksThreeAlikeReadsWhereToFindMore) {
  const auto hint = [] { return Merge("Panel/Anvil/Nothing/Hint")->Get<Text>()->GetText(); };
  Open({1, 4, 1});
  EXPECT_EQ(hint(), TextUtility::GetI2("ui_merge_find"));
  DataManager::TryOwnWeapon(1, "chest");
  Layers().ShowMergeEquipmentLayer();
  EXPECT_EQ(hint(), TextUtility::GetI2("ui_merge_pick"));
}

TEST_F(Merging, WhatIsWornIsMergedOnlyAfterAQuestion) {
  Open({1, 1, 1});
  DataManager::OnEquip(Item(1), 2);
  game.Run(0.1);
  for (const int place : {0, 1, 2}) TouchItem(place);
  Tap(Merge("Panel/Buttons/Merge"));
  Touch(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_EQ(Owned(), "w1 w1 w1");
  Tap(Merge("Panel/Buttons/Merge"));
  Touch(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_EQ(Owned(), "w2");
  EXPECT_EQ(DataManager::PlayerData->SlotEquipments[0]->SlotID, 2);
  EXPECT_EQ(DataManager::PlayerData->SlotEquipments[0]->EquipmentId, 2) << "the new one is worn in its place";
}

TEST_F(Merging, WhatAnotherLoadoutNeedsIsMergedOnlyAfterAQuestion) {
  Open({1, 1, 1, 4});
  DataManager::OnEquip(Item(1), 2);
  LoadoutPrefsManager::ApplyLoadout(1);
  DataManager::OnEquip(Item(3), 2);
  game.Run(0.9);
  Tap(Merge("Panel/Buttons/MergeAll"));
  game.Run(0.1);
  EXPECT_THAT(TextAt(LayerType::Confirmation, "Panel/Content"), HasSubstr(LoadoutPrefsManager::GetLoadout(0)->Name));
  Touch(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_EQ(Owned(), "w1 w1 w1 w4");
}

TEST_F(Merging, EachPickFliesUpIntoItsSlot) {
  Open({1, 1, 1});
  for (const char* const time : {"first", "second"}) {
    const Ref<SceneObject> item = Merge("Panel/Items")->Get<VirtualGrid>()->TryGetItemRectByIndex(0)->Owner();
    const float from = item->Position().y;
    Tap(item);
    game.Run(0.2);
    EXPECT_GT(Merge("Panel/Chosen")->Position().y, from) << time;
    game.Run(0.4);
    TouchItem(0);  // and back again
  }
}

// ---- all at once ----

TEST_F(Merging, AllThatGoesTogetherIsMergedAtATouch) {
  Open({4, 4, 4, 4}, {1, 1, 1, 1, 1, 1, 1});
  game.Run(0.9);
  Tap(Merge("Panel/Buttons/MergeAll"));
  EXPECT_EQ(Owned(), "w4 w1 a1 a2 a2");
  EXPECT_THAT(game.TakeTracked(),
              ElementsAre(HasSubstr("merge all Weapon"), AllOf(HasSubstr("merge all Armor"), HasSubstr("6:magic"))));
  EXPECT_TRUE(IsOpen(LayerType::Reward)) << "three new items";
  EXPECT_FALSE(Merge("Panel/Buttons/MergeAll")->IsActive());
}

TEST_F(Merging, ASingleNewItemIsPresentedByItself) {
  Open({4, 4, 4});
  game.Run(0.9);
  Tap(Merge("Panel/Buttons/MergeAll"));
  EXPECT_TRUE(IsOpen(LayerType::MergeResult));
  EXPECT_FALSE(IsOpen(LayerType::Reward));
}

// ---- what is shown ----

TEST_F(Merging, TheFilterNarrowsTheItemsAndKeepsThePickedOnes) {
  Open({1, 1, 4}, {1, 3});
  const auto touch = [&](std::string_view path) {
    Tap(Merge(path));
    game.Run(0.1);
  };
  TouchItem(0);
  touch("Panel/Filters/Toggle");
  touch("Panel/Filters/Options/Magic");
  EXPECT_EQ(Shown(), 3) << "the staff is hidden, and the boots, for which there is no choice";
  touch("Panel/Filters/Options/All");
  EXPECT_EQ(Shown(), 5);
  touch("Panel/Filters/Options/All");
  EXPECT_EQ(Shown(), 5) << "with nothing chosen all can be seen";
  touch("Panel/Filters/Options/Magic");
  EXPECT_EQ(Shown(), 1);
  touch("Panel/Anvil/Picks/Row/Next");  // beside the choices
  EXPECT_FALSE(Merge("Panel/Filters/Options")->IsActive());
  EXPECT_TRUE(IsOpen(LayerType::EquipmentInfo));
  Layers().HideLayer(LayerType::EquipmentInfo);
  touch("Panel/Filters/Toggle");
  EXPECT_TRUE(Merge("Panel/Filters/Options")->IsActive());
  touch("Panel/Filters/Toggle");
  EXPECT_FALSE(Merge("Panel/Filters/Options")->IsActive());
  EXPECT_TRUE(Merge("Panel/Anvil/Picks/More")->IsActive());
}

TEST_F(Merging, WhatCanBeMergedComesFirstThenTheRarest) {
  for (const int id : {4, 4, 2, 1, 1, 1}) DataManager::TryOwnWeapon(id, "test");
  const std::vector<OwnedItem> items = DataManager::GetOwnedEquipments();
  const auto order = [&](const MergeEquipmentSelectionState& selection) {
    std::vector<OwnedItem> ordered;
    for (const MergeList::Entry& entry : MergeList::Order(items, selection)) ordered.push_back(entry.Item);
    return ordered;
  };
  MergeEquipmentSelectionState selection;
  EXPECT_EQ(Names(order(selection)), "w1 w1 w1 w2 w4 w4");
  selection.Add(*items[1]);
  EXPECT_EQ(Names(order(selection)), "w4 w4 w1 w1 w1 w2");
  EXPECT_EQ(order(selection)[0], items[1]) << "the picked one leads";
}

TEST_F(Merging, GivenBackItemsLeaveAHoleForTheNext) {
  for (int i = 0; i < 4; ++i) DataManager::TryOwnWeapon(1, "test");
  DataManager::TryOwnArmor(1, "test");
  const std::vector<OwnedItem> items = DataManager::GetOwnedEquipments();
  MergeEquipmentSelectionState picks;
  EXPECT_EQ(picks.GetTargetSelectedSlotIndex(0), -1);
  for (const int i : {0, 1, 2}) picks.Add(*items[static_cast<size_t>(i)]);
  EXPECT_FALSE(picks.CanInteractWith(*items[3])) << "three are enough";
  picks.Deselect(Item(1));
  EXPECT_TRUE(picks.CanInteractWith(*items[3]));
  EXPECT_FALSE(picks.CanInteractWith(*items[4])) << "an armour of the same number";
  EXPECT_EQ(picks.GetTargetSelectedSlotIndex(3), 1);
  picks.Add(*items[3]);
  EXPECT_THAT(picks.GetSelectedEquipmentInstanceIdsInOrder(), ElementsAre(Item(0), Item(3), Item(2)));

  picks.Sync({items[0], items[3]});
  EXPECT_EQ(picks.SelectedCount(), 2);
  picks.Sync({items[3]});
  EXPECT_EQ(picks.SelectedCount(), 0) << "without the first one there is nothing to go with";
  EXPECT_EQ(picks.SelectedEquipmentId(), -1);
}

TEST_F(Merging, OnlyWhatChangesIsToldOfAnItem) {
  struct Case {
    EquipmentType type;
    int from, to;
    std::vector<std::pair<std::string, std::string>> expected;
  };
  const Case cases[] = {{EquipmentType::Weapon, 1, 2, {{"10", "22.5"}}},
                        {EquipmentType::Armor, 1, 2, {{"5%", "8%"}}},
                        {EquipmentType::Weapon, 1, 1, {}},
                        {EquipmentType::Weapon, 1, -1, {}}};
  for (const Case& one : cases) {
    std::vector<std::pair<std::string, std::string>> changes;
    for (const auto& row : MergeEquipmentStatChangeBuilder::Build(one.type, one.from, one.type, one.to, 0))
      changes.emplace_back(row.OldValueText, row.NewValueText);
    EXPECT_EQ(changes, one.expected) << one.from << " > " << one.to;
  }
}

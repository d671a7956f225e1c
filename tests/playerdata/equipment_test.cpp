// Items that the player owns, wears, merges and changes as a set.
#include <gmock/gmock.h>

#include <set>

#include "combat/records/equip_data.h"
#include "core/game_events.h"
#include "engine/base/random.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_merge.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "save/records/loadout_equipment_data.h"
#include "tests/support/player_game.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Weapon 111 and armour 201 have a next rarity, while 112 and 202 are the ends of their chains.
// Slot 3 opens at level 4 and slot 202 at level 5, so both are closed at the start. Slot 201 takes
// armour of type 3 alone, which 301 isn't.
constexpr const char* Balance = R"({
  "WeaponConfigs": [{"Id": 111, "NextRarityWeaponID": 112}, {"Id": 112, "Rarity": 1}],
  "ArmorConfigs": [{"Id": 201, "ArmorType": 3, "NextRarityArmorID": 202}, {"Id": 202, "ArmorType": 3},
                   {"Id": 301, "ArmorType": 0}],
  "SlotUpgradeConfig": {"BaseCostLevel2": 10, "R_Parameter": 2},
  "InventorySlotConfigSO": {
    "weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 2}, {"SlotId": 3, "LevelOpen": 4}],
    "armorSlotConfigs": [{"SlotId": 201, "HasArmorTypeRestriction": true, "AllowedArmorType": 3},
                         {"SlotId": 202, "LevelOpen": 5}]}})";

// A player with a weapon 111 in hand, and more of them and some armours in the bag. Items are named by their place
// among their kind: "w0" is the weapon in hand, "a1" the second armour.
class Equipment : public testing::Test {
 public:
  // With the weapon the player starts with, this makes three weapons and three armours, six items
  // in all. Their marks as new are cleared so that tests about marks start from none.
  Equipment() {
    for (int i = 0; i < 2; ++i) DataManager::TryOwnWeapon(111, "test");
    for (int i = 0; i < 3; ++i) DataManager::TryOwnArmor(201, "test");
    DataManager::MarkAllOwnedEquipmentsAsSeen();
    Forget();
    // Each change is noted as "-" or "+" and a name, in one list for weapons and armours together,
    // so that tests can check the order across both kinds.
    const auto noteOff = [this](int, const std::string& id) { changes.push_back("-" + NameOf(id)); };
    const auto noteArmorOff = [this](const std::string& id) { changes.push_back("-" + NameOf(id)); };
    const auto noteOn = [this](const WeaponEquipData& data) {
      const char* mount = data.MountMode == WeaponMountMode::MainEquipped ? " in hand" : " floating";
      changes.push_back("+" + NameOf(data.WeaponInstanceId) + mount);
    };
    const auto noteArmorOn = [this](const ArmorEquipData& data) {
      changes.push_back("+" + NameOf(data.ArmorInstanceId));
    };
    Object* const nobody = nullptr;
    GameEvents::OnWeaponUnEquip.Add(nobody, noteOff);
    GameEvents::OnArmorUnEquip.Add(nobody, noteArmorOff);
    GameEvents::OnWeaponEquiped.Add(nobody, noteOn);
    GameEvents::OnArmorEquiped.Add(nobody, noteArmorOn);
  }

 protected:
  // Names stay those of the items at the start of the test, or at the last call of this.
  void Forget() {
    // The owned list puts weapons first and keeps the order within a kind, so counting each kind
    // on its own gives the names.
    ids_.clear();
    int weapons = 0, armors = 0;
    for (const OwnedItem& item : DataManager::GetOwnedEquipments()) {
      const bool isArmor = item->EquipmentType == EquipmentType::Armor;
      ids_[isArmor ? Format("a{0}", armors++) : Format("w{0}", weapons++)] = item->InstanceID;
    }
    changes.clear();
  }
  // An unknown name is passed on unchanged. That is how "gone" serves as the id of an item that
  // nobody owns.
  std::string Id(const std::string& name) const { return ids_.contains(name) ? ids_.at(name) : name; }
  std::vector<std::string> Ids(std::initializer_list<const char*> names) const {
    std::vector<std::string> ids;
    for (const char* name : names) ids.push_back(Id(name));
    return ids;
  }
  // Anything that came after the names were given is "new", and so is an id that belongs to no
  // item.
  std::string NameOf(const std::string& id) const {
    for (const auto& [name, known] : ids_)
      if (known == id) return name;
    return "new";
  }
  // "1:w0 201:a2"
  std::string Worn() {
    // Slots appear in the order of the player's record, not sorted by id, and empty ones are left
    // out.
    std::string worn;
    for (const auto& slot : game_.Player().SlotEquipments)
      if (!slot->EquipmentInsId.empty())
        worn += Format("{0}{1}:{2}", worn.empty() ? "" : " ", slot->SlotID, NameOf(slot->EquipmentInsId));
    return worn;
  }
  // The list is emptied as it is read, so the next check sees later changes alone.
  std::vector<std::string> TakeChanges() { return std::exchange(changes, {}); }

  PlayerGame game_{Balance};
  std::vector<std::string> changes;

 private:
  std::map<std::string, std::string> ids_;
};

}  // namespace

// ---- owning ----

TEST_F(Equipment, WeaponsComeBeforeArmors) {
  // Reading the list once builds it before anything is bought, so the new weapon shows up below
  // only if buying refreshes it.
  DataManager::GetOwnedEquipments();
  game_.Hear(GameEvents::OnOwnedEquipmentChanged, "changed");
  EXPECT_TRUE(DataManager::TryOwnWeapon(112, "quest"));
  // An id of 0 and an empty source are both refused, without an event.
  EXPECT_FALSE(DataManager::TryOwnWeapon(0, "quest") || DataManager::TryOwnArmor(201, ""));
  // Places 0 to 2 hold the three weapons 111. The new weapon comes next, ahead of the armours that
  // were owned before it.
  EXPECT_EQ(DataManager::GetOwnedEquipments()[3]->EquipmentId, 112);
  EXPECT_EQ(DataManager::GetOwnedEquipments().size(), 7u);
  // Three of a kind give one id, in the order of the list.
  EXPECT_THAT(DataManager::GetOwnedEquipmentIds(), ElementsAre(111, 112, 201));
  EXPECT_THAT(game_.heard, ElementsAre("changed"));
  EXPECT_EQ(game_.tracked.back(), "earn weapon 112 by quest");
  EXPECT_EQ(DataManager::GetEquipmentIdByInsID("nobody's"), -1);

  // This armour is written into the record directly and borrows the instance of a weapon.
  // DataManager can't notice such a write, so the cached list has to be dropped by hand.
  game_.Player().OwnedArmors.push_back(OwnedArmor{.EquipmentId = 9, .InstanceID = Id("w1")});
  DataManager::InvalidateOwnedEquipmentCache();
  EXPECT_EQ(DataManager::GetOwnedEquipments().size(), 7u) << "the first one of an instance counts";
  EXPECT_EQ(DataManager::GetOwnedEquipment(Id("w1"))->EquipmentId, 111);

  DataManager::PlayerData = PlayerData{};  // another record: nothing of the old one is left
  EXPECT_THAT(DataManager::GetOwnedEquipments(), IsEmpty());
}

TEST_F(Equipment, NoTwoItemsShareAnInstance) {
  for (const bool isMerged : {false, true}) {
    Random::Seed(7);  // chance repeats itself
    // The first round makes a weapon and an armour from the same seed, and the second merges from
    // that seed again. Ids drawn from chance alone would collide within a kind, between kinds or
    // with the merged item.
    EXPECT_TRUE(isMerged ? DataManager::MergeEquipments(Ids({"a0", "a1", "a2"}), 3) != nullptr
                         : DataManager::TryOwnWeapon(112, "test") &&
                               (Random::Seed(7), DataManager::TryOwnArmor(301, "test")));
  }
  std::set<std::string> instances;
  for (const auto& weapon : game_.Player().OwnedWeapons) instances.insert(weapon->InstanceID);
  for (const auto& armor : game_.Player().OwnedArmors) instances.insert(armor->InstanceID);
  // A repeated id would make the set smaller than the number of items.
  EXPECT_EQ(instances.size(), game_.Player().OwnedWeapons.size() + game_.Player().OwnedArmors.size());
}

TEST_F(Equipment, NewItemsAreMarkedUntilTheyAreSeen) {
  game_.Hear(GameEvents::OnOwnedEquipmentNotifyChanged, "mark");
  DataManager::OnOwnArmor(301);
  // Armours come last in the list, so the last item is the one just made.
  const std::string made = DataManager::GetOwnedEquipments().back()->InstanceID;
  // The item itself has to be saved as well as its mark, since marks of items that aren't owned
  // are dropped on loading.
  game_.Run(0.1);
  Preferences::Flush();
  game_.Restart(PlayerGame::Ending::Killed);
  EXPECT_TRUE(DataManager::IsOwnedEquipmentNew(made));
  EXPECT_TRUE(DataManager::MarkOwnedEquipmentAsSeen(made));
  // The second call answers false because there is no mark left to take away.
  EXPECT_FALSE(DataManager::MarkOwnedEquipmentAsSeen(made));
  EXPECT_FALSE(DataManager::HasAnyNewOwnedEquipment());
  // With the last mark gone the key is removed, rather than left behind with an empty list.
  EXPECT_FALSE(Preferences::Has("owned_equipment_notify_list"));
  EXPECT_THAT(game_.heard, ElementsAre("mark " + made + " True"));
}

TEST_F(Equipment, MarksAreReadInTheirFormerFormsAndWithoutLostItems) {
  const std::string known = Id("a1"), key = "owned_equipment_notify_" + known;
  const std::string list = "{\"InstanceIds\":[\"" + known + "\"]}";
  // The older form has one number per item, under a key that ends in the instance id. Loading
  // moves it into the common list and deletes the old key.
  Preferences::SetInt(key, 1);
  DataManager::LoadNewOwnedEquipmentStateFromPrefs();
  EXPECT_EQ(Preferences::GetText("owned_equipment_notify_list"), list);
  EXPECT_FALSE(Preferences::Has(key));

  // Of the two ids only the owned one is kept, and the shortened list is written back.
  Preferences::SetText("owned_equipment_notify_list", "{\"InstanceIds\":[\"gone\",\"" + known + "\"]}");
  DataManager::LoadNewOwnedEquipmentStateFromPrefs();
  EXPECT_EQ(Preferences::GetText("owned_equipment_notify_list"), list);
  // A list that can't be parsed is reported once and counts as no marks, instead of stopping the
  // load.
  Preferences::SetText("owned_equipment_notify_list", "[rubbish");
  DataManager::LoadNewOwnedEquipmentStateFromPrefs();
  EXPECT_EQ(game_.TakeProblems().size(), 1u);
  EXPECT_FALSE(DataManager::HasAnyNewOwnedEquipment());
}

TEST_F(Equipment, RemovedItemsLeaveTheirSlots) {
  DataManager::OnEquip(Id("a0"), 201);
  TakeChanges();
  // One owned item is enough for success, and the unknown id is passed over. Only a0 was worn, so
  // a1 leaves without a change of slots.
  EXPECT_TRUE(DataManager::RemoveOwnedEquipments(Ids({"a0", "a1", "gone"})));
  EXPECT_EQ(Worn(), "1:w0");
  EXPECT_THAT(TakeChanges(), ElementsAre("-a0"));
  // Let the save for the removal go out first, or it would be counted against the refused call
  // below.
  game_.Run(1);
  const int writes = game_.Writes();
  // Place 1 is the record of slot 201, made when a0 was put on. It now points to an item that is
  // no longer owned, which must not let the removal pass as a success.
  game_.Player().SlotEquipments[1]->EquipmentInsId = Id("a0");  // as older saves have it
  EXPECT_FALSE(DataManager::RemoveOwnedEquipments(Ids({"a0", "gone"})));
  game_.Run(1);
  EXPECT_EQ(game_.Writes(), writes);
  EXPECT_EQ(Worn(), "1:w0 201:a0") << "a refusal changes nothing";
}

// ---- wearing ----

TEST_F(Equipment, AnItemIsWornInOneSlotThatItFits) {
  // The steps build on each other: each starts with what the former one left on. An empty list of
  // changes means that the call was refused or had nothing to do.
  struct Step {
    const char* item;
    int slot;
    const char* worn;
    std::vector<std::string> changes;
  };
  for (const Step& step :
       {Step{"w1", 2, "1:w0 2:w1", {"+w1 floating"}}, Step{"w1", 2, "1:w0 2:w1", {}},
        Step{"w1", 1, "1:w1", {"-w0", "-w1", "+w1 in hand"}}, Step{"a0", 2, "1:w1", {}},  // no weapon
        Step{"w0", 3, "1:w1", {}},                                                        // opens later
        Step{"a0", 201, "1:w1 201:a0", {"+a0"}}, Step{"a1", 201, "1:w1 201:a1", {"-a0", "+a1"}},
        Step{"gone", 1, "1:w1 201:a1", {}}}) {
    // In the third step w1 goes from slot 2 to slot 1. The weapon in the way comes off first, then
    // w1 leaves its old slot, and it is put on last, with its mount changed from floating to in
    // hand.
    DataManager::OnEquip(Id(step.item), step.slot);
    EXPECT_EQ(Worn(), step.worn) << step.item;
    EXPECT_EQ(TakeChanges(), step.changes) << step.item;
  }
  DataManager::OnOwnArmor(301);
  DataManager::OnEquip(DataManager::GetOwnedEquipments().back()->InstanceID, 201);
  EXPECT_EQ(Worn(), "1:w1 201:a1") << "a helmet is no boot";
  DataManager::UnEquip(201);
  // Emptying an empty slot sends no second event.
  DataManager::UnEquip(201);
  EXPECT_EQ(Worn(), "1:w1");
  EXPECT_THAT(TakeChanges(), ElementsAre("-a1"));
}

TEST_F(Equipment, ASetReplacesWhatIsWornAndKeepsTheLevelsOfSlots) {
  DataManager::OnEquip(Id("a0"), 201);
  // The levels belong to the slots, not to the items. 7 must outlive the change of weapon, and 0
  // has to come out as 1, the lowest level.
  game_.Player().SlotEquipments[0]->Level = 7;
  game_.Player().SlotEquipments[1]->Level = 0;
  // Slot 300 isn't in the configuration, and nobody owns "ring", so it shows up as "new". A set
  // must leave such a slot alone.
  game_.Player().SlotEquipments.push_back(SlotEquipment{.EquipmentInsId = "ring", .EquipmentId = 9, .SlotID = 300});
  TakeChanges();
  const auto wish = [this](int slot, const char* name) { return LoadoutEquipmentData{slot, 0, Id(name)}; };
  // The first wish for a slot or an item wins: w2 finds slot 1 taken, and w1 can't go into slot 2
  // as well. Slot 3 is still closed and "gone" isn't owned, which leaves w1 and a0.
  const std::vector set{wish(1, "w1"), wish(1, "w2"), wish(2, "w1"), wish(3, "w0"), wish(201, "a0"), wish(2, "gone")};
  EXPECT_TRUE(DataManager::ApplyLoadoutEquipment(set));
  EXPECT_EQ(Worn(), "1:w1 201:a0 300:new");
  // All slots are cleared before anything is put on, so even a0, which stays where it was, goes
  // off and on again.
  EXPECT_THAT(TakeChanges(), ElementsAre("-w0", "-a0", "+w1 in hand", "+a0"));
  EXPECT_EQ(game_.Player().SlotEquipments[0]->Level, 7);
  EXPECT_EQ(game_.Player().SlotEquipments[1]->Level, 1);
  // An empty set is a valid one and takes everything off the configured slots.
  EXPECT_TRUE(DataManager::ApplyLoadoutEquipment({}));
  EXPECT_EQ(Worn(), "300:new");
}

// ---- slots ----

TEST_F(Equipment, ASlotRisesAsFarAsTheStonesGo) {
  game_.Hear(GameEvents::OnUpgradeSlot, "slot");
  game_.Player().UpgradeStone = 30;  // 10 + 20; then 40
  // Level 0 counts as level 1, so the first step costs 10 and leads to level 2.
  game_.Player().SlotEquipments[0]->Level = 0;
  EXPECT_TRUE(DataManager::HasAnyUpgradableInventorySlot());
  game_.TakeTracked();
  // Five levels are asked for, and two can be paid: 30 - 10 - 20 leaves 0. The rest of the request
  // is dropped without failing the whole.
  DataManager::UpgradeSlot(1, 5);
  EXPECT_EQ(game_.Player().SlotEquipments[0]->Level, 3);
  EXPECT_EQ(game_.Player().UpgradeStone, 0);
  EXPECT_THAT(game_.heard, ElementsAre("slot 2"));
  // Both levels are paid and reported as one spending of 30.
  EXPECT_THAT(game_.tracked, ElementsAre("spend upgrade_stone 30: 30 > 0 by upgrade_slot", "slot 1 is 3"));
  // One stone less than the 40 that level 4 costs. Neither this, nor a negative number of levels,
  // nor an unknown slot may take any stones.
  game_.Player().UpgradeStone = 39;
  EXPECT_FALSE(DataManager::HasAnyUpgradableInventorySlot());
  DataManager::UpgradeSlot(1);
  DataManager::UpgradeSlot(1, -1);
  DataManager::UpgradeSlot(77);
  EXPECT_EQ(game_.Player().UpgradeStone, 39);
}

TEST_F(Equipment, ANewSlotIsNoticedUntilItWasSeen) {
  // Filled in by the TryGet call, and read only after that has answered true.
  int slot;
  DataManager::UnlockMap(3);
  EXPECT_FALSE(DataManager::HasPendingInventorySlotUnlockNotify());
  // The step from 3 to 5 passes the opening levels of slot 3 and slot 202. The one notice that
  // remains is for slot 202.
  DataManager::UnlockMap(5);
  // Unlocking an earlier map must not take the player back.
  DataManager::UnlockMap(2);
  EXPECT_EQ(DataManager::GetCurrentLevel(), 5);
  // A short run is enough for the notice to be stored, so that it outlives the kill.
  game_.Run(0.1);
  game_.Restart(PlayerGame::Ending::Killed);
  EXPECT_TRUE(DataManager::TryGetPendingInventorySlotUnlockNotifySlotId(slot));
  EXPECT_EQ(slot, 202);
  EXPECT_TRUE(DataManager::TryMarkInventorySlotUnlockNotifyViewed());
  EXPECT_FALSE(DataManager::TryMarkInventorySlotUnlockNotifyViewed());
  EXPECT_FALSE(DataManager::TryGetPendingInventorySlotUnlockNotifySlotId(slot));
}

// ---- merging ----

TEST_F(Equipment, ThreeOfAKindBecomeOneOfTheNextRarity) {
  game_.Hear(GameEvents::OnMergeEquipment, "merged");
  // The worn weapon is neither first nor last in the group, so its slot has to be found by looking
  // at each member.
  const OwnedItem made = DataManager::MergeEquipments(Ids({"w1", "w0", "w2"}), 3);
  ASSERT_TRUE(made);
  EXPECT_EQ(made->EquipmentId, 112);
  EXPECT_EQ(Worn(), "1:new") << "it takes over the slot";
  // Only w0 was worn, so it alone is reported as taken off before the merged weapon takes its
  // place.
  EXPECT_THAT(TakeChanges(), ElementsAre("-w0", "+new in hand"));
  EXPECT_EQ(DataManager::GetOwnedEquipments().size(), 4u);
  EXPECT_THAT(game_.heard, ElementsAre("merged"));
}

TEST_F(Equipment, ManyAreMergedInOneGo) {
  for (int i = 0; i < 3; ++i) DataManager::TryOwnWeapon(111, "test");
  // Gives names to the three weapons just added, which makes w3 and w4 usable below.
  Forget();
  game_.Hear(GameEvents::OnMergeEquipment, "merged");
  const std::vector<std::vector<std::string>> groups{Ids({"w0", "w1", "w2"}), Ids({"w2", "w3", "w4"}),
                                                     Ids({"a0", "a1", "a2"})};
  const std::vector<OwnedItem> made = DataManager::MergeGroups(groups, 3);
  // The result has one entry for each group in the same order, with null where a merge was
  // refused.
  ASSERT_EQ(made.size(), 3u);
  EXPECT_TRUE(made[0] && !made[1] && made[2]) << "the second wants what the first has used";
  EXPECT_EQ(Worn(), "1:new");
  // Nine items, less two groups of three, plus two merged ones. The refused group loses nothing,
  // so w3 and w4 are still there.
  EXPECT_EQ(DataManager::GetOwnedEquipments().size(), 5u);
  EXPECT_TRUE(DataManager::IsOwnedEquipmentNew(made[2]->InstanceID));
  EXPECT_THAT(game_.heard, ElementsAre("merged", "merged")) << "quests count each";
}

TEST_F(Equipment, WhatCannotBeMergedStaysAsItIs) {
  // These become a3 to a5, three equal items at the end of their chain.
  for (int i = 0; i < 3; ++i) DataManager::TryOwnArmor(202, "test");
  Forget();
  EXPECT_FALSE(DataManager::MergeEquipments(Ids({"w0", "w1"}), 3)) << "too few";
  EXPECT_FALSE(DataManager::MergeEquipments(Ids({"w0", "w1", "w1"}), 3)) << "one twice";
  EXPECT_FALSE(DataManager::MergeEquipments(Ids({"w0", "w1", "a0"}), 3)) << "of two kinds";
  EXPECT_FALSE(DataManager::MergeEquipments(Ids({"w0", "w1", "gone"}), 3)) << "not owned";
  EXPECT_FALSE(DataManager::MergeEquipments(Ids({"a3", "a4", "a5"}), 3)) << "nothing comes next";
  // The same three weapons would pass in MergeEquipments. It is the call for armours that turns
  // them down.
  EXPECT_FALSE(DataManager::MergeArmors(Ids({"w0", "w1", "w2"}), 3)) << "no armours";
  // Weapon 111 has a next rarity, yet a merge that needs a single item is refused: it would be an
  // upgrade for nothing.
  EXPECT_FALSE(DataManager::MergeEquipments(Ids({"w0"}), 1));
  EXPECT_EQ(DataManager::GetOwnedEquipments().size(), 9u);
  EXPECT_EQ(Worn(), "1:w0");
}

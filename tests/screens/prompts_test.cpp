// What the game tells in passing while the player fights: better equipment, and new places for it.
#include "core/game_events.h"
#include "engine/base/time.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_merge.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "save/records/player_data.h"
#include "screens/hud/slot_unlock_prompts.h"
#include "tests/screens/screen_game.h"

using namespace game;

namespace {

// Rarity decides what is better: weapons 1 to 4 go from Common to Epic. Slots 1 to 3 name no level
// to open at, the fourth does.
constexpr const char* Equipment = R"({
  "MapConfigData": {"Maps": [{"MapId": 1}]},
  "InventorySlotConfigSO": {
    "weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 2}, {"SlotId": 3}, {"SlotId": 4, "LevelOpen": 9}],
    "armorSlotConfigs": [{"SlotId": 201, "HasArmorTypeRestriction": true, "AllowedArmorType": "Helmet"},
                         {"SlotId": 202, "HasArmorTypeRestriction": true, "AllowedArmorType": "Boots"}]},
  "WeaponConfigs": [{"Id": 1, "Rarity": "Common", "NextRarityWeaponID": 2}, {"Id": 2, "Rarity": "Uncommon"}, {"Id": 3, "Rarity": "Rare"}, {"Id": 4, "Rarity": "Epic"}],
  "ArmorConfigs": [{"Id": 1, "ArmorType": "Helmet"}]})";

struct Prompts : ScreenGame {
  Prompts() : ScreenGame(Equipment) {
    // The cache of owned equipment is dropped together with the data it was drawn from, or it
    // could still hold items of the replaced player.
    DataManager::PlayerData = PlayerData{};
    DataManager::InvalidateOwnedEquipmentCache();
  }
  void OpenHud() {
    OpenScreens();
    Layers().ShowHUDLayer();
    game.Run(0.5);
  }
  // Gives the id of the copy just added, which stands last in the list. The tests need it because
  // prompts and slots go by the single item and not by its kind.
  static std::string GetWeapon(int id) {
    DataManager::TryOwnWeapon(id, "test");
    return DataManager::PlayerData->OwnedWeapons.back()->InstanceID;
  }
  static std::string GetArmor(int id) {
    DataManager::TryOwnArmor(id, "test");
    return DataManager::PlayerData->OwnedArmors.back()->InstanceID;
  }
  static Ref<SceneObject> Prompt(std::string_view path) {
    return Part(LayerType::HUD, "Area/Prompts/" + std::string(path));
  }
  // The kind of item in a slot, or "-" for an empty one, so that several slots can be joined and
  // compared as one text.
  static std::string Held(int slotId) {
    for (const auto& slot : DataManager::PlayerData->SlotEquipments)
      if (slot->SlotID == slotId) return std::to_string(slot->EquipmentId);
    return "-";
  }
  // What can be seen of them: "offer", "item", "slot".
  static std::string Seen() {
    std::string seen;
    for (const auto& [path, name] :
         {std::pair{"Equipment/Offer", "offer "}, {"Equipment/Received", "item "}, {"Slot/Sign", "slot "}})
      if (Prompt(path)->IsActive()) seen += name;
    return seen;
  }
};

}  // namespace

TEST_F(Prompts, ATouchPutsOnTheBetterItem) {
  // Slot 1 holds a Rare weapon, slots 2 and 3 an Uncommon one each. Another Uncommon is no gain,
  // but an Epic one is.
  for (const auto& [weapon, slot] : {std::pair{3, 1}, {2, 2}, {2, 3}}) DataManager::OnEquip(GetWeapon(weapon), slot);
  OpenHud();
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(2));
  game.Run(0.5);
  EXPECT_EQ(Seen(), "item ") << "nothing weaker is worn";
  game.Run(3);
  EXPECT_EQ(Seen(), "");
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(4));
  game.Run(0.6);
  EXPECT_EQ(Seen(), "offer item ");
  EXPECT_EQ(TextAt(LayerType::HUD, "Area/Prompts/Equipment/Offer/Card/Where"), "Slot 2") << "the first of the weakest";
  Tap(Prompt("Equipment/Offer/Card"));
  // Slot 2 has changed from 2 to 4 and its neighbours have kept theirs, hence "3", "4" and "2".
  EXPECT_EQ(Held(1) + Held(2) + Held(3), "342");
  EXPECT_EQ(Seen(), "item ");
}

TEST_F(Prompts, AnOfferGoesByItself) {
  OpenHud();
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(1));
  // By now the item has gone into the bag and the offer stands alone. It goes too when its five
  // seconds are over, and puts nothing on.
  game.Run(4.5);
  EXPECT_EQ(Seen(), "offer ");
  game.Run(1);
  EXPECT_EQ(Seen(), "");
  EXPECT_EQ(Held(1), "-");

  const std::string weapon = GetWeapon(2);
  GameEvents::OnEnemyWeaponRewardReceived(weapon);
  game.Run(0.6);
  EXPECT_EQ(Seen(), "offer item ");
  // No frame runs between this and the check, so the offer has to go with the change of equipment
  // itself.
  DataManager::OnEquip(weapon, 2);
  EXPECT_EQ(Seen(), "item ") << "he has put it on elsewhere";
  // The same weapon is told again while it is worn. A single item is gone after 3.5 seconds, so
  // the one seen 3.6 seconds after the first news belongs to the second, and it comes without an
  // offer.
  GameEvents::OnEnemyWeaponRewardReceived(weapon);
  game.Run(3);
  EXPECT_EQ(Seen(), "item ") << "it wasn't told before he wore it";
}

TEST_F(Prompts, AnOfferGoesWithWhatItIsAbout) {
  OpenHud();
  const std::vector<std::string> alike{GetWeapon(1), GetWeapon(1)};
  GameEvents::OnEnemyWeaponRewardReceived(alike[0]);
  game.Run(0.6);
  EXPECT_EQ(Seen(), "offer item ");
  // The merge uses up the very copy that was on offer, so there is nothing left to put on.
  DataManager::MergeEquipments(alike, 2);
  EXPECT_EQ(Seen(), "item ");

  // With a Common weapon in all three slots the offer is for slot 1, the first of equals. Emptying
  // that slot makes the offer untrue, though the new weapon is still owned.
  for (const int slot : {1, 2, 3}) DataManager::OnEquip(GetWeapon(1), slot);
  game.Run(5);
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(2));
  game.Run(0.6);
  EXPECT_EQ(Seen(), "offer item ");
  DataManager::UnEquip(1);
  EXPECT_EQ(Seen(), "item ") << "it said what it would replace";
}

TEST_F(Prompts, ANewSlotIsNamedForFiveSecondsAlsoWhileTheGameStandsStill) {
  OpenHud();
  for (const float pace : {1.0f, 0.0f}) {
    Part(LayerType::HUD, "Area/Prompts")->GetInChildren<ISlotUnlockPrompts>()->QueueInventorySlotUnlockPrompt(201);
    // At pace 0 the game's own time stands still, so the prompt must count by a clock that the
    // scale doesn't touch. It is there after 4.8 seconds and gone after 5.2.
    Time::SetScale(pace);
    game.Run(4.8);
    EXPECT_EQ(Seen(), "slot ");
    game.Run(0.4);
    EXPECT_EQ(Seen(), "");
  }
}

// Its five seconds ran out behind an advert, in the middle of its way into the bag.
TEST_F(Prompts, AnItemThatWasCutShortLeavesTheNextOneAlone) {
  OpenHud();
  for (int i = 0; i < 2; ++i) GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(1));
  game.Run(1);
  // The first news has run for 1 second and stands still for 4.5 more, 5.5 in all, so its five
  // seconds end while its item is halted halfway.
  Time::SetScale(0);
  game.Run(4.5);
  Time::SetScale(1);
  // The second item must still be on its way here and be gone 0.8 seconds later. Had the first
  // one's movement gone on, it would have disturbed this one.
  game.Run(2.2);
  EXPECT_EQ(Seen(), "offer item ");
  game.Run(0.8);
  EXPECT_EQ(Seen(), "offer ");
}

TEST_F(Prompts, TheBagKeepsItsSizeWhenAGameModeBeginsMeanwhile) {
  OpenHud();
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(1));
  game.Run(2.75);
  EXPECT_GT(Part(LayerType::HUD, "Area/Main/Inventory")->LocalScale().x, 1) << "the item lands in it";
  // The area holds both the prompts and the bag. Switching it off in mid-bounce must not leave the
  // bag enlarged for the next time it is seen.
  Part(LayerType::HUD, "Area")->SetActive(false);
  game.Run(1);
  EXPECT_EQ(Part(LayerType::HUD, "Area/Main/Inventory")->LocalScale(), Vector3::One());
}

TEST_F(Prompts, NewsComeOneAfterTheOtherTheWeightiestFirst) {
  OpenHud();
  const auto slots = Part(LayerType::HUD, "Area/Prompts")->GetInChildren<ISlotUnlockPrompts>();
  // Queued from the least to the most important, so the order of arrival can't pass for the right
  // one.
  slots->QueueInventorySlotUnlockPrompt(202);  // there is no sign for boots
  slots->QueueInventorySlotUnlockPrompt(201);
  GameEvents::OnEnemyArmorRewardReceived(GetArmor(1));
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(1));
  // No owned weapon has this id, and such news must neither be shown nor hold up the rest.
  GameEvents::OnEnemyWeaponRewardReceived("melted");
  std::vector<std::string> order;
  // 14 seconds are enough: at about five seconds each, weapon and armour are over after ten, and
  // the slot follows.
  for (int step = 0; step < 140; ++step) {
    game.Run(0.1);
    const std::string seen = Seen();
    // The card's text is read only while an item or more is to be seen. An offer standing alone
    // counts as a gap, and a repeated name is entered once.
    const std::string now = seen.empty() || seen == "offer " ? ""
                            : seen == "slot "                ? "slot"
                                              : TextAt(LayerType::HUD, "Area/Prompts/Equipment/Offer/Card/Where");
    if (!now.empty() && (order.empty() || order.back() != now)) order.push_back(now);
  }
  EXPECT_THAT(order, testing::ElementsAre("Main weapon", "Armour", "slot"));
}

// Whoever plays with a full phone would lose it all.
TEST_F(Prompts, AFullPhoneIsToldAndToldAgain) {
  OpenScreens();
  // Done before the disk begins to fail, or a save still waiting from the start might be counted
  // as the first failure.
  game.Run(40);  // what waits to be saved
  game.Disk().onChange = [](std::string_view, const std::string&) { throw std::runtime_error("disk full"); };
  const auto save = [this] {
    DataManager::SaveData();
    game.Run(1);
    return TakeMessage();
  };
  EXPECT_EQ(save(), "") << "once may be chance";
  EXPECT_THAT(save(), testing::HasSubstr("can't be saved"));
  EXPECT_EQ(save(), "");
  // The third failure was kept quiet because the second had just been told. Ten minutes later it
  // is worth telling again.
  game.Run(600);
  EXPECT_NE(save(), "");
  game.Disk().onChange = {};
  // The same ten minutes pass once the disk works, so the silence comes from a good save and not
  // from the pause between two messages.
  game.Run(600);
  EXPECT_EQ(save(), "");
  game.TakeProblems();
}

TEST_F(Prompts, ManyItemsAreToldAtOnce) {
  for (const auto& [weapon, slot] : {std::pair{3, 1}, {2, 2}, {3, 3}}) DataManager::OnEquip(GetWeapon(weapon), slot);
  OpenHud();
  GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(1));
  game.Run(0.5);
  // One item is already on show, so these eight wait and come together. The Rare one is shown, as
  // it beats the Uncommon weapon in slot 2, and the other seven become "+7".
  for (const int weapon : {1, 2, 3, 1, 2, 1, 1, 2}) GameEvents::OnEnemyWeaponRewardReceived(GetWeapon(weapon));
  EXPECT_EQ(TextAt(LayerType::HUD, "Area/Prompts/Equipment/Received/Item/Glow/Others"), "");
  game.Run(3.2);
  EXPECT_EQ(Seen(), "offer item ") << "the only one worth wearing";
  EXPECT_EQ(TextAt(LayerType::HUD, "Area/Prompts/Equipment/Received/Item/Glow/Others"), "+7");
  game.Run(5);
  EXPECT_EQ(Seen(), "");
}

TEST_F(Prompts, WhatIsSeenInTheInventoryIsNotToldAgain) {
  OpenHud();
  const auto slots = Part(LayerType::HUD, "Area/Prompts")->GetInChildren<ISlotUnlockPrompts>();
  slots->QueueInventorySlotUnlockPrompt(1);
  game.Run(0.3);
  EXPECT_EQ(Seen(), "slot ");
  // Opening the inventory takes the prompt away at once, long before its five seconds are over.
  Layers().ShowInventoryLayer({});
  EXPECT_EQ(Seen(), "");
}

// Equipment becomes tools for digging.
#include "engine/screen/slider.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/equipment/loadout_prefs_manager.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"
#include "ui/lists/virtual_grid_scroll.h"

using namespace game;

namespace {

// With an empty forge configuration a tool needs 9 points. The tests show what items are worth: 1
// for one without a rarity, 3 for Uncommon, 9 for Rare and 27 for Epic.
struct Forging : ScreenGame {
  Forging()
      : ScreenGame(R"({
          "ForgeConfigSO": {}, "MapConfigData": {"Maps": [{"MapId": 1}]}, "InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}]},
          "WeaponConfigs": [{"Id": 1}, {"Id": 2, "Rarity": "Rare"}, {"Id": 3, "Rarity": "Epic"}], "ArmorConfigs": [{"Id": 1, "Rarity": "Uncommon"}]})") {
    // A bare player without the usual first equipment, so that the tests can count on places and
    // numbers in the list. The cache still describes the former player and has to go with him.
    DataManager::PlayerData = PlayerData{};
    DataManager::InvalidateOwnedEquipmentCache();
  }
  // Everything is owned before the forge opens. The list shows weapons and armour in the order in
  // which they were given, and the tests rely on that for their places.
  void Open(std::initializer_list<int> weapons, int armors = 0) {
    for (const int id : weapons) DataManager::TryOwnWeapon(id, "test");
    for (int i = 0; i < armors; ++i) DataManager::TryOwnArmor(1, "test");
    OpenScreens();
    Layers().ShowForgeLayer();
    game.Run(0.6);
  }
  // A touch picks an item, and a second touch on the same one gives it back.
  void TouchItem(int place, Finger::Place from = Finger::Place::current()) {
    Tap(Part(LayerType::Forge, "Panel/Items")->Get<VirtualGrid>()->TryGetItemRectByIndex(place)->Owner(), from);
    game.Run(0.4);
  }
  static std::string Points() { return TextAt(LayerType::Forge, "Panel/Furnace/Progress/Label"); }
  static std::string Tools() { return TextAt(LayerType::Forge, "Panel/Furnace/Row/Tool/Count"); }
  static size_t Owned() { return DataManager::GetOwnedEquipments().size(); }
};

}  // namespace

TEST_F(Forging, PickedItemsBecomeTools) {
  Open({1, 1, 2}, 2);
  // Places 3 and 4 are the two Uncommon armours, 3 points each: 6 of 9, so melting does nothing
  // yet.
  TouchItem(3);
  TouchItem(4);
  EXPECT_EQ(Points() + " " + Tools(), "6/9 0");
  Tap(Part(LayerType::Forge, "Panel/Melt"));
  EXPECT_EQ(Owned(), 5u) << "too little for one";
  // Giving back 4 and 3 brings the points to 0, and the Rare weapon at place 2 adds 9, exactly one
  // tool.
  for (const int item : {4, 3, 2}) TouchItem(item);  // two are given back
  EXPECT_EQ(Points() + " " + Tools(), "9/9 1");
  // One more point makes 10, of which 9 are used, so the forge asks before it melts. After the No
  // the item is given back by the next tap.
  TouchItem(0);
  Tap(Part(LayerType::Forge, "Panel/Melt"));
  Touch(LayerType::Confirmation, "Panel/Buttons/No");  // a point would be lost
  Tap(Part(LayerType::Forge, "Panel/Items")->Get<VirtualGrid>()->TryGetItemRectByIndex(0)->Owner());
  Tap(Part(LayerType::Forge, "Panel/Melt"));  // at once, while the bar still moves
  game.Run(0.5);
  // Melting has to win over the movement of the bar, which would otherwise end at the old value.
  EXPECT_EQ(Part(LayerType::Forge, "Panel/Furnace/Progress")->Get<Slider>()->Value(), 0);
  EXPECT_EQ(Owned(), 4u);
  EXPECT_EQ(DataManager::GetDiggingShovelCount(), 1);
  EXPECT_EQ(Points() + " " + Tools(), "0/9 0");

  // Another screen lies over the forge while a weapon is gained. When it closes, the list shows
  // the 4 items left and the new one.
  Layers().ShowStatInfoLayer();
  DataManager::TryOwnWeapon(1, "test");
  Layers().HideLayer(LayerType::PlayerStatInfo);
  EXPECT_EQ(Part(LayerType::Forge, "Panel/Items")->Get<VirtualGrid>()->DataCount(), 5) << "also what came meanwhile";
}

TEST_F(Forging, WhatIsRareOrNeededIsKeptFromTheFire) {
  Open({1, 3});
  TouchItem(1);
  Touch(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_EQ(Points(), "0/9");
  // The question about the Epic weapon comes again after a No. Once it is picked, the last other
  // weapon is refused, because melting both would leave none. Giving the Epic one back needs no
  // question.
  TouchItem(1);
  Touch(LayerType::Confirmation, "Panel/Buttons/Yes");
  EXPECT_EQ(Points(), "27/9");
  TouchItem(0);
  EXPECT_EQ(TakeMessage(), "Keep at least one weapon.");
  EXPECT_EQ(Points(), "27/9");
  TouchItem(1);
  EXPECT_EQ(Points(), "0/9");

  // With the Epic weapon worn, the plain one is no longer the last and may be picked, though it is
  // alone in the list.
  DataManager::OnEquip(DataManager::GetOwnedEquipments()[1]->InstanceID, 1);
  Layers().HideLayer(LayerType::Forge);
  Layers().ShowForgeLayer();
  game.Run(0.6);
  EXPECT_EQ(Part(LayerType::Forge, "Panel/Items")->Get<VirtualGrid>()->DataCount(), 1) << "what is worn is not there";
  TouchItem(0);
  EXPECT_EQ(Points(), "1/9") << "the other one is still worn";
}

TEST_F(Forging, WhatAnotherLoadoutNeedsIsMeltedOnlyAfterAQuestion) {
  Open({1, 2, 1});
  const auto item = [](size_t place) { return DataManager::GetOwnedEquipments()[place]->InstanceID; };
  // The first weapon belongs to set 0 and the second to set 1, which is the active one. The forge
  // hides the second, so its places 0 and 1 are the first and the third weapon. Only the first
  // raises a question, and that names the set that needs it.
  DataManager::OnEquip(item(0), 1);
  LoadoutPrefsManager::ApplyLoadout(1);
  DataManager::OnEquip(item(1), 1);
  Layers().ShowForgeLayer();
  game.Run(0.6);
  TouchItem(0);
  EXPECT_THAT(TextAt(LayerType::Confirmation, "Panel/Content"),
              testing::HasSubstr(LoadoutPrefsManager::GetLoadout(0)->Name));
  Touch(LayerType::Confirmation, "Panel/Buttons/No");
  EXPECT_EQ(Points(), "0/9");
  TouchItem(1);
  EXPECT_EQ(Points(), "1/9") << "nobody needs that one";
}

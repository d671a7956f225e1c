/*
 * Checks that loading a save gives the hero its stats and then asks the loadout for weapon, armor,
 * pets and relics in that order. A recording loadout takes the place of the real one and keeps the
 * requests as one string.
 */
#include "player/player_loader.h"

#include "engine/base/register.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/player/hero_fixture.h"

using namespace game;

namespace {

// Notes what it is asked to put on, in its order.
class Wardrobe : public PlayerWeaponLoadoutController {
 public:
  // The base class is not called, so nothing is really equipped and the string shows the bare
  // requests.
  void EquipWeapon(const WeaponEquipData& weapon) override { worn += Format("weapon {0}, ", weapon.WeaponConfig->Id); }
  void EquipArmor(const ArmorEquipData& armor) override { worn += Format("armor {0}, ", armor.ArmorConfig->Id); }
  void EquipPet(int petId, int slotId) override { worn += Format("pet {0} in {1}, ", petId, slotId); }
  void ApplyAllRelicModifiers(const SavedList<Saved<RelicData>>& relics) override {
    worn += Format("{0} relics", relics.size());
  }
  std::string worn;
};

}  // namespace
COMPONENT(Wardrobe)

TEST_F(HeroTest, WearsWhatTheSaveSays) {
  MakeConfig(R"({"WeaponConfigs": [{"Id": 111}], "ArmorConfigs": [{"Id": 5}]})");
  PlayerData saved;
  saved.PlayerStats = {PlayerStat{.StatType = StatType::MaxHealth, .Value = 250}};
  saved.SlotEquipments = {SlotEquipment{.EquipmentId = 111, .SlotID = 1},
                          SlotEquipment{.EquipmentId = 5, .SlotID = 201}};
  // Of these just slot 2 leads to a pet: the id 0 in slot 1 stands for none, and the entry for
  // slot 4 is left out too.
  saved.PetSaveData->PetSlots = {PetSlotData{.SlotID = 4, .PetID = 8}, PetSlotData{.SlotID = 2, .PetID = 7},
                                 PetSlotData{.SlotID = 1, .PetID = 0}};
  saved.RelicSaveData->RelicDatas = {RelicData{}, RelicData{}};
  DataManager::PlayerData = saved;

  const auto player = MakeHero<PlayerLoader, PlayerHealth>();
  const auto wardrobe = player->Owner().Add<Wardrobe>();
  // Must happen before LoadPlayer, which sends its requests to the player's loadout.
  player->Loadout = wardrobe;
  player->PlayerLoader->OnChecked();
  player->PlayerLoader->LoadPlayer();
  EXPECT_EQ(player->Health->GetCurrentHealth(), 250);
  EXPECT_EQ(wardrobe->worn, "weapon 111, armor 5, pet 7 in 2, 2 relics");
}

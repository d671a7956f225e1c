/*
 * Mounts weapons by id on a hero's loadout and takes them off again, with one record of what was
 * mounted shared by both.
 */
#include "devtools/yards/weapon_equipment_test.h"

#include "engine/base/register.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

COMPONENT(game::WeaponEquipmentTest)

namespace game {

void WeaponEquipmentTest::FindLoadout() {
  // Looks only while none is set, so an assigned loadout wins.
  if (const auto hero = LoadoutController ? nullptr : PlayerInstance::Instance()) LoadoutController = hero->Loadout;
}

void WeaponEquipmentTest::EquipSlot(int weaponId, WeaponMountMode mode) {
  FindLoadout();
  if (weaponId > 0) mounted_.Mount(LoadoutController, weaponId, mode);
}

void WeaponEquipmentTest::UnequipAllWeapons() {
  FindLoadout();
  mounted_.TakeOff(LoadoutController);
  mounted_.Forget();
}

}  // namespace game

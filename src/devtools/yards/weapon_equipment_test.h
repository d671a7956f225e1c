// Nine weapons, each with an operation that puts it into the hero's hands and one that lets it float.
#pragma once
#include "devtools/yards/equipment_center.h"

namespace game {

// Each operation for a slot is one instance of the Equip template, and all of them end in
// EquipSlot, which settles on a loadout and hands the id to mounted_. UnequipAllWeapons works from
// that same record.
class WeaponEquipmentTest final : public Component {
 public:
  void UnequipAllWeapons();

 private:
  // Slot and mode are fixed at compile time, so each pair becomes a method without arguments that
  // can be listed by name. The id itself is read at the call: with 12 in SecondSlotWeaponId, its
  // main version calls EquipSlot(12, MainEquipped), and after a change to 15 it mounts 15.
  template <int WeaponEquipmentTest::*slot, WeaponMountMode mode>
  void Equip() {
    EquipSlot(this->*slot, mode);
  }
  // An id of 0 or less mounts nothing, so slots left at their default are empty.
  void EquipSlot(int weaponId, WeaponMountMode mode);
  // Keeps what it finds in LoadoutController, so later calls use the same one.
  void FindLoadout();

  int FirstSlotWeaponId = 0, SecondSlotWeaponId = 0, ThirdSlotWeaponId = 0, FourthSlotWeaponId = 0,
      FifthSlotWeaponId = 0, SixthSlotWeaponId = 0, SeventhSlotWeaponId = 0, EighthSlotWeaponId = 0,
      NinthSlotWeaponId = 0;
  Ref<PlayerWeaponLoadoutController> LoadoutController;  // none: that of the player's own character
  DESCRIBE(WeaponEquipmentTest, FirstSlotWeaponId, SecondSlotWeaponId, ThirdSlotWeaponId, FourthSlotWeaponId,
           FifthSlotWeaponId, SixthSlotWeaponId, SeventhSlotWeaponId, EighthSlotWeaponId, NinthSlotWeaponId,
           LoadoutController)

 public:
  // Written out by hand, since each entry is a template instance and needs a name of its own.
  // Name, slot and mode must be changed together: nothing checks that they agree.
  static constexpr auto Methods() {
    using T = WeaponEquipmentTest;
    constexpr auto Main = WeaponMountMode::MainEquipped, Floating = WeaponMountMode::FloatingEquipped;
    return MakeMembers(Method{"UnequipAllWeapons", &T::UnequipAllWeapons},
                       Method{"EquipFirstWeaponAsMain", &T::Equip<&T::FirstSlotWeaponId, Main>},
                       Method{"EquipSecondWeaponAsMain", &T::Equip<&T::SecondSlotWeaponId, Main>},
                       Method{"EquipThirdWeaponAsMain", &T::Equip<&T::ThirdSlotWeaponId, Main>},
                       Method{"EquipFourthWeaponAsMain", &T::Equip<&T::FourthSlotWeaponId, Main>},
                       Method{"EquipFifthWeaponAsMain", &T::Equip<&T::FifthSlotWeaponId, Main>},
                       Method{"EquipSixthWeaponAsMain", &T::Equip<&T::SixthSlotWeaponId, Main>},
                       Method{"EquipSeventhWeaponAsMain", &T::Equip<&T::SeventhSlotWeaponId, Main>},
                       Method{"EquipEighthWeaponAsMain", &T::Equip<&T::EighthSlotWeaponId, Main>},
                       Method{"EquipNinthWeaponAsMain", &T::Equip<&T::NinthSlotWeaponId, Main>},
                       Method{"EquipFirstWeaponAsFloating", &T::Equip<&T::FirstSlotWeaponId, Floating>},
                       Method{"EquipSecondWeaponAsFloating", &T::Equip<&T::SecondSlotWeaponId, Floating>},
                       Method{"EquipThirdWeaponAsFloating", &T::Equip<&T::ThirdSlotWeaponId, Floating>},
                       Method{"EquipFourthWeaponAsFloating", &T::Equip<&T::FourthSlotWeaponId, Floating>},
                       Method{"EquipFifthWeaponAsFloating", &T::Equip<&T::FifthSlotWeaponId, Floating>},
                       Method{"EquipSixthWeaponAsFloating", &T::Equip<&T::SixthSlotWeaponId, Floating>},
                       Method{"EquipSeventhWeaponAsFloating", &T::Equip<&T::SeventhSlotWeaponId, Floating>},
                       Method{"EquipEighthWeaponAsFloating", &T::Equip<&T::EighthSlotWeaponId, Floating>},
                       Method{"EquipNinthWeaponAsFloating", &T::Equip<&T::NinthSlotWeaponId, Floating>});
  }

 private:
  MountedWeapons mounted_;
};

}  // namespace game

/*
 * Checks that saved equipment is put on only where the configuration knows the item, and that its
 * slot decides how it is worn.
 */
#include "player/dressing.h"

#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "save/records/equipment.h"
#include "tests/support/stepped_engine.h"
#include "tests/support/test_config.h"

using namespace game;

namespace {

// Writes down what it is told to wear instead of wearing it, so order, slot and level can be
// compared as one text.
struct Mannequin : PlayerWeaponLoadoutController {
  std::string worn;
  void EquipWeapon(const WeaponEquipData& weapon) override {
    worn += Format("{0}{1}({2}) ", weapon.MountMode == WeaponMountMode::MainEquipped ? "held " : "floating ",
                   weapon.WeaponConfig->Id, weapon.SlotLevel);
  }
  void EquipArmor(const ArmorEquipData& armor) override {
    worn += Format("armor {0}({1}) ", armor.ArmorConfig->Id, armor.SlotLevel);
  }
};

}  // namespace

TEST(Dressing, ACharacterWearsWhatTheConfigurationHas) {
  SteppedEngine engine;
  MakeConfig(R"({"WeaponConfigs": [{"Id": 111}, {"Id": 212}], "ArmorConfigs": [{"Id": 111}]})");
  Mannequin mannequin;
  const auto in = [](int slot, int item, int level) {
    return SlotEquipment{.EquipmentInsId = "x", .EquipmentId = item, .SlotID = slot, .Level = level};
  };
  // Slot 1 is held and slot 2 floats. Item 999 is configured nowhere, and 212 in slot 202 is known
  // as a weapon but not as armor, so both are left out.
  InfinityHelper::LoadWeapons({in(1, 111, 5), in(2, 212, 1), in(3, 999, 1), in(201, 111, 3), in(202, 212, 1)},
                              mannequin);
  EXPECT_EQ(mannequin.worn, "held 111(5) floating 212(1) armor 111(3) ");
}

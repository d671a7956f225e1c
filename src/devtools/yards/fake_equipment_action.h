// For developers: buttons that give equipment and stones, to try screens without playing for them. Wire them in a
// template: {"target": "#Cheats", "call": "FakeEquipmentAction.EarnAllWeapon"}.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class FakeEquipmentAction : public Component {
 public:
  void EarnEquipmentClick();
  void EarnArmor();
  void EarnUpgradeStone();
  void EarnAllWeapon();
  void EarnAllArmor();

 private:
  int weaponID = 0, armorID = 0, UpgradeStone = 0;  // nothing is given for 0
  DESCRIBE(FakeEquipmentAction, weaponID, armorID, UpgradeStone)
  CALLABLE(FakeEquipmentAction, EarnEquipmentClick, EarnArmor, EarnUpgradeStone, EarnAllWeapon, EarnAllArmor)
};

}  // namespace game

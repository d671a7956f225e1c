// Makes the records of new items and slots.
// Nothing in the game calls CreateArmor yet.
#pragma once
#include <string>

#include "save/records/equipment.h"

namespace game {

class EquipmentInstanceFactory {
 public:
  static std::string CreateInstanceId();  // 8 hexadecimal digits
  static OwnedWeapon CreateWeapon(int equipmentId);
  static OwnedArmor CreateArmor(int equipmentId);
  static SlotEquipment CreateSlot(int slotId);  // empty, of level 1
};

}  // namespace game

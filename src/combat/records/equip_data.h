// What a character is asked to put on.
#pragma once
#include <string>

#include "config/records/attacks.h"
#include "config/records/equipment.h"

namespace game {

struct WeaponEquipData {
  std::string WeaponInstanceId;
  const game::WeaponConfig* WeaponConfig = nullptr;  // of the ConfigHolder
  WeaponMountMode MountMode = WeaponMountMode::MainEquipped;
  int SlotLevel = 0;
};

struct ArmorEquipData {
  std::string ArmorInstanceId;
  const game::ArmorConfig* ArmorConfig = nullptr;
  int SlotLevel = 0;
};

}  // namespace game

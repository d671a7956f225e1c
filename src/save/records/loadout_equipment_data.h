#pragma once
#include <string>

#include "engine/base/describe.h"

namespace game {

// One item of a saved loadout, and its slot.
struct LoadoutEquipmentData {
  int SlotID = 0;
  int EquipmentId = 0;
  std::string InstanceID;
  DESCRIBE(LoadoutEquipmentData, SlotID, EquipmentId, InstanceID)
  bool operator==(const LoadoutEquipmentData&) const = default;
};

}  // namespace game

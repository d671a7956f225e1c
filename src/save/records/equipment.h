// What the player owns, what the slots hold, and the stats bought so far.
#pragma once
#include "config/records/equipment_kinds.h"
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "kinds/stat_type.h"

namespace game {

struct OwnedWeapon {
  int EquipmentId = 0;   // of its WeaponConfig
  SavedText InstanceID;  // names this very item
  DESCRIBE(OwnedWeapon, EquipmentId, InstanceID)
};

struct OwnedArmor {
  int EquipmentId = 0;  // of its ArmorConfig
  SavedText InstanceID;
  DESCRIBE(OwnedArmor, EquipmentId, InstanceID)
};

struct SlotEquipment {
  SavedText EquipmentInsId;  // of the item in the slot; nothing in an empty one
  int EquipmentId = 0;       // above 0 only while the slot holds something
  int SlotID = 0;
  int Level = 0;  // below 2 counts as 1
  DESCRIBE(SlotEquipment, EquipmentInsId, EquipmentId, SlotID, Level)
};

struct PlayerStat {
  game::StatType StatType{};
  float Value = 0;
  DESCRIBE(PlayerStat, StatType, Value)
};

// An owned weapon or armour, as the screens see it. Never saved.
struct OwnedEquipmentData {
  int EquipmentId = 0;
  game::EquipmentType EquipmentType = game::EquipmentType::None;
  std::string InstanceID;
};

}  // namespace game

// How equipment slots are numbered: the held weapon 0 to 99, floating weapons from 100, armour from 200, accessories
// from 300. The slots that the game uses stand in the configuration (InventorySlotConfigSO).
// Nothing in the game calls GetArmorSlotId, GetAccessorySlotId, EnumerateDefaultSlotIds and GetDisplayName yet.
#pragma once
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"

namespace game {

class EquipmentSlotCatalog {
 public:
  static constexpr bool IsMainWeaponSlot(int slotId) { return IsIn(slotId, MainWeapon); }
  static constexpr bool IsSupportWeaponSlot(int slotId) { return IsIn(slotId, SupportWeapon); }
  static constexpr bool IsWeaponSlot(int slotId) { return IsMainWeaponSlot(slotId) || IsSupportWeaponSlot(slotId); }
  static constexpr bool IsArmorSlot(int slotId) { return IsIn(slotId, Armor); }
  static constexpr bool IsAccessorySlot(int slotId) { return IsIn(slotId, Accessory); }
  static bool IsCompatible(int slotId, EquipmentType type);  // every kind but armour and accessories counts as a weapon

  static constexpr int GetSupportWeaponSlotId(int index) { return SupportWeapon + index; }
  static constexpr int GetArmorSlotId(int index) { return Armor + index; }
  static constexpr int GetAccessorySlotId(int index) { return Accessory + index; }
  // -1 for a slot of another kind.
  static constexpr int GetSupportIndex(int slotId) { return IsSupportWeaponSlot(slotId) ? slotId - SupportWeapon : -1; }
  static constexpr int GetArmorIndex(int slotId) { return IsArmorSlot(slotId) ? slotId - Armor : -1; }
  static constexpr int GetAccessoryIndex(int slotId) { return IsAccessorySlot(slotId) ? slotId - Accessory : -1; }

  static int GetDefaultSlotId(EquipmentType type);
  static std::vector<int> EnumerateDefaultSlotIds(int supportSlotCount);
  static std::string GetDisplayName(int slotId);  // for developers: "Armor_5"

 private:
  enum First { MainWeapon = 0, SupportWeapon = 100, Armor = 200, Accessory = 300 };
  static constexpr bool IsIn(int slotId, First first) { return slotId >= first && slotId < first + 100; }
};

}  // namespace game

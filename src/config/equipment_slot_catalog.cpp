/*
 * Matches kinds of equipment to slots, and lists and names those slots. It all rests on the ranges
 * of a hundred that the class declares, where weapons alone have two.
 */
#include "config/equipment_slot_catalog.h"

#include "engine/base/format.h"

namespace game {

bool EquipmentSlotCatalog::IsCompatible(int slotId, EquipmentType type) {
  if (type == EquipmentType::Accessory) return IsAccessorySlot(slotId);
  if (type == EquipmentType::Armor) return IsArmorSlot(slotId);
  return IsWeaponSlot(slotId);
}

int EquipmentSlotCatalog::GetDefaultSlotId(EquipmentType type) {
  if (type == EquipmentType::Accessory) return Accessory;
  return type == EquipmentType::Armor ? Armor : MainWeapon;
}

// Two support slots give 0, 100, 101, 200, 300; a count of zero or less gives 0, 200, 300.
std::vector<int> EquipmentSlotCatalog::EnumerateDefaultSlotIds(int supportSlotCount) {
  std::vector<int> slots = {MainWeapon};
  for (int i = 0; i < supportSlotCount; ++i) slots.push_back(GetSupportWeaponSlotId(i));
  slots.insert(slots.end(), {Armor, Accessory});
  return slots;
}

// Apart from the main weapon, names carry the index within the range, not the slot ID. An ID
// outside all ranges, such as 450, gives "Slot_450".
std::string EquipmentSlotCatalog::GetDisplayName(int slotId) {
  if (IsMainWeaponSlot(slotId)) return engine::Format("MainWeapon_{0}", slotId);
  if (IsSupportWeaponSlot(slotId)) return engine::Format("SupportWeapon_{0}", GetSupportIndex(slotId));
  if (IsArmorSlot(slotId)) return engine::Format("Armor_{0}", GetArmorIndex(slotId));
  if (IsAccessorySlot(slotId)) return engine::Format("Accessory_{0}", GetAccessoryIndex(slotId));
  return engine::Format("Slot_{0}", slotId);
}

}  // namespace game

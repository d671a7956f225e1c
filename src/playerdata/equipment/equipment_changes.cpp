/*
 * Alters slots at once and collects what left and what entered, so that the events can be sent
 * later in one go. The collected items are copies, which is why Tell can still name an item that
 * has since been removed from the owned lists. Tell does not empty the lists, so a second call
 * would send the same events again.
 */
#include "playerdata/equipment/equipment_changes.h"

#include "combat/records/equip_data.h"
#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"
#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr int SlotInHand = 1;

// Also of an item that is no longer owned.
EquipmentType KindOf(const SlotEquipment& slot) {
  if (const OwnedItem item = DataManager::GetOwnedEquipment(slot.EquipmentInsId)) return item->EquipmentType;
  return EquipmentSlotCatalog::IsArmorSlot(slot.SlotID) ? EquipmentType::Armor : EquipmentType::Weapon;
}

}  // namespace

void EquipmentChanges::TakeOff(SlotEquipment& slot) {
  if (slot.EquipmentInsId.empty()) return;
  // Recorded before the slot is cleared, because both the record and KindOf read the slot's id.
  left_.push_back({slot.EquipmentId, KindOf(slot), slot.EquipmentInsId});
  slot.EquipmentInsId = {};
  slot.EquipmentId = 0;
}

void EquipmentChanges::TakeOff(std::span<const std::string> instanceIds) {
  for (const auto& slot : DataManager::PlayerData->SlotEquipments)
    if (slot && Contains(instanceIds, slot->EquipmentInsId)) TakeOff(*slot);
}

void EquipmentChanges::PutOn(SlotEquipment& slot, const OwnedEquipmentData& item) {
  slot.EquipmentInsId = item.InstanceID;
  slot.EquipmentId = item.EquipmentId;
  // The level is taken as it is now; a later change of the slot does not reach the event.
  entered_.push_back({item, slot.SlotID, slot.Level});
}

void EquipmentChanges::Tell() const {
  for (const OwnedEquipmentData& item : left_) {
    if (item.EquipmentType == EquipmentType::Armor) {
      GameEvents::OnArmorUnEquip(item.InstanceID);
    } else {
      GameEvents::OnWeaponUnEquip(item.EquipmentId, item.InstanceID);
    }
  }
  for (const auto& [item, slotId, slotLevel] : entered_) {
    if (item.EquipmentType == EquipmentType::Armor) {
      const ArmorConfig* armor = Config().GetArmorConfig(item.EquipmentId);
      GameEvents::OnArmorEquiped({item.InstanceID, armor, slotLevel});
    } else {
      const WeaponConfig* weapon = Config().GetWeaponConfig(item.EquipmentId);
      // A weapon in slot 1 is reported as MainEquipped, one in any other slot as FloatingEquipped.
      const auto mount = slotId == SlotInHand ? WeaponMountMode::MainEquipped : WeaponMountMode::FloatingEquipped;
      GameEvents::OnWeaponEquiped({item.InstanceID, weapon, mount, slotLevel});
    }
  }
}

}  // namespace game

/*
 * Decides which slots exist, whether the player has reached them, and what fits in them. Lookups
 * by slot id use the filtered rows from Accepted, and every unlock question ends in
 * MeetsUnlockRequirement. CanEquipToSlot joins these checks with the armor type restriction.
 */
#include "config/assets/slot_assets.h"

#include <set>

#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"
#include "config/records/equipment.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {

const InventorySlotConfigSO::Slots& InventorySlotConfigSO::Accepted() const {
  // Filtered once and then kept, so rows changed after the first call are not seen.
  if (accepted_) return *accepted_;
  Slots& slots = accepted_.emplace();
  std::set<int> known;
  // The kind is tested before the insert, so a row of the wrong kind does not use up its id. Of
  // two rows for the same slot, the first stays.
  for (const WeaponSlotConfigData& slot : weaponSlotConfigs)
    if (EquipmentSlotCatalog::IsWeaponSlot(slot.SlotId) && known.insert(slot.SlotId).second)
      slots.weapons.push_back(slot);
  for (const ArmorSlotConfigData& slot : armorSlotConfigs)
    if (EquipmentSlotCatalog::IsArmorSlot(slot.SlotId) && known.insert(slot.SlotId).second)
      slots.armors.push_back(slot);
  return slots;
}

bool InventorySlotConfigSO::MeetsUnlockRequirement(int levelOpen, const PlayerData* playerData) const {
  // With neither a given nor a present player, the answer is false even for stage 1.
  const PlayerData* player = playerData ? playerData : DataManager::PlayerData.get();
  return player && player->MapStage >= levelOpen;
}

bool InventorySlotConfigSO::IsSlotUnlocked(const WeaponSlotConfigData* slot, const PlayerData* playerData) const {
  // A null slot is treated as opening at stage 1.
  return MeetsUnlockRequirement(slot ? slot->LevelOpen : 1, playerData);
}
bool InventorySlotConfigSO::IsSlotUnlocked(const ArmorSlotConfigData* slot, const PlayerData* playerData) const {
  return MeetsUnlockRequirement(slot ? slot->LevelOpen : 1, playerData);
}
bool InventorySlotConfigSO::IsSlotUnlocked(int slotId, const PlayerData* playerData) const {
  const Slots& slots = Accepted();
  if (const auto* weapon = slots.weaponById.Find(slots.weapons, slotId)) return IsSlotUnlocked(weapon, playerData);
  if (const auto* armor = slots.armorById.Find(slots.armors, slotId)) return IsSlotUnlocked(armor, playerData);
  return true;
}

static bool IsAllowed(const ArmorSlotConfigData& slot, int armorId) {
  if (!slot.HasArmorTypeRestriction) return true;
  // An armor id without a config is refused here, though an unrestricted slot never asks for it.
  const ArmorConfig* armor = Config().GetArmorConfig(armorId);
  return armor && armor->ArmorType == slot.AllowedArmorType;
}

bool InventorySlotConfigSO::CanEquipToSlot(int slotId, const OwnedEquipmentData* item,
                                           const PlayerData* playerData) const {
  if (!item || !EquipmentSlotCatalog::IsCompatible(slotId, item->EquipmentType)) return false;
  if (!IsSlotUnlocked(slotId, playerData)) return false;
  if (item->EquipmentType != EquipmentType::Armor) return true;
  const ArmorSlotConfigData* slot = Accepted().armorById.Find(Accepted().armors, slotId);
  // A compatible slot without an accepted row has no type restriction.
  return !slot || IsAllowed(*slot, item->EquipmentId);
}

}  // namespace game

/*
 * Chooses the sign for an equipment slot. The catalog settles weapon slots first; the others go by
 * their row in the armor slot config.
 */
#include "ui/items/slot_signs.h"

#include <algorithm>

#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"

namespace game {

Ref<Sprite> SlotSigns::Of(int slotId) const {
  if (EquipmentSlotCatalog::IsWeaponSlot(slotId)) return Weapon;
  const InventorySlotConfigSO* const rules = Config().InventorySlotConfigSO.Get();
  if (!rules) return {};
  const auto& rows = rules->GetArmorSlotConfigs();
  const auto row = std::ranges::find(rows, slotId, &ArmorSlotConfigData::SlotId);
  if (row == rows.end()) return {};
  // An unrestricted slot shows the chestplate as well.
  if (!row->HasArmorTypeRestriction || row->AllowedArmorType == ArmorType::Chestplate) return Chestplate;
  return row->AllowedArmorType == ArmorType::Helmet ? Helmet : nullptr;
}

}  // namespace game
